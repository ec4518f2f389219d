// A game server of a few lines, which behaves or misbehaves as a test tells it.
#pragma once

#include "net/Frames.h"

class Peer {
 public:
  explicit Peer(int port = 0);
  ~Peer();
  int port() const;

  struct Request {
    BSONObject naked, secret;
  };
  // Those that it has dealt with since the last call, once there are so many.
  std::vector<Request> requests(size_t atLeast = 0);

  // What it does with the next request; later ones get a proper reply. It sends these bytes and closes the
  // connection, or keeps it and sends nothing.
  using Reaction = std::function<std::optional<std::string>(const Request&)>;
  void next(Reaction reaction);
  void say(std::string_view bytes);  // over the connection that it has kept
  std::string proper(const Request& request) const;

  // What proper replies tell. To be set while no request is on its way.
  static const std::string kPublicKey;
  std::string publicKey = kPublicKey;
  BSONObject clear = BSONObject::obj();  // more members of each clear part
  BSONObject trust{{"svrkey", 5}, {"fileKey", "FILEKEYFILEKEYFI"}, {"citiesHashMD5", "abc"}};
  std::map<std::string, std::string> files;
  std::function<BSONObject(FieldView request)> answer = [](FieldView) {
    return BSONObject{{"request", "success"}};
  };

 private:
  struct Sockets;
  BSONObject naked(std::string_view stage, BSONObject more = BSONObject::obj()) const;
  std::unique_ptr<Sockets> sockets_;
};
