// A connection that stays open: frames go to and fro until one side ends it. Ends with this object.
#pragma once

#include "net/Network.h"

class OpenConnection {
 public:
  // Reads a frame's body, on the network thread. A body for which it throws is logged and left out.
  using Decode = std::function<ResponseData(std::string_view body)>;

  OpenConnection(Network& network, const Address& to, Decode decode);
  ~OpenConnection();
  OpenConnection(const OpenConnection&) = delete;

  bool connected() const;
  const std::optional<std::string>& whyOver() const;  // nothing: it is not over

  // One frame after the other: not while one is being written. `isAsking` means that the server will say
  // something, for which tests wait.
  void send(std::string frame, bool isAsking);
  bool writing() const;  // also when a frame could not be written any more

  // The next message. Only when it was taken is another
  // one read, so a server that talks too fast has to wait.
  std::optional<ResponseData> take();

 private:
  struct Inbox;
  struct Wire;
  std::shared_ptr<Inbox> inbox_;
  std::shared_ptr<Wire> wire_;
  Network& network_;
};
