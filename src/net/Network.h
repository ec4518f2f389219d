// The one thread that touches sockets, shared by all links of a game. It gets whole messages to send and
// hands whole messages back to the main thread.
#pragma once

#include "engine/Platform.h"
#include "net/Address.h"
#include "net/Frames.h"

class Network {
 public:
  explicit Network(Platform& platform);
  ~Network();  // after all that uses it

  Platform& platform;

 private:
  friend class Exchange;
  friend class OpenConnection;
  struct Sockets;
  std::unique_ptr<Sockets> sockets_;
};

// One request and its reply, over a connection of its own. Ends with this object.
class Exchange {
 public:
  struct Request {
    Address to;
    bool ipv6 = false;  // if the host has such an address
    BSONObject naked;
    std::optional<BSONObject> secret;
    std::string sessionKey;
    bool isTrusted = false;  // the server is known by its key: it may send long frames
  };
  struct Outcome {
    std::optional<ResponseData> response;
    std::string whyNot;
    bool isInVain = false;  // it would be so again: the request or its answer is at fault
  };

  Exchange(Network& network, Request request);
  ~Exchange();
  Exchange(const Exchange&) = delete;

  std::optional<Outcome>& outcome();  // nothing: it is still on its way
  size_t moved() const;               // bytes so far, in both directions

 private:
  struct State;
  std::shared_ptr<State> state_;
  Network& network_;
};
