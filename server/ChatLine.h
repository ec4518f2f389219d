// Where players talk to each other: in the world, in their nation and in their brotherhood.
#pragma once

#include "server/OpenLine.h"

class ChatLine {
 public:
  ChatLine(Realm& realm, asio::io_context& io, const std::string& address, Port::Idle idle);

 private:
  using Group = std::pair<std::string, std::string>;  // the channel, and who talks in it
  struct Listener {
    std::weak_ptr<Connection> connection;
    bool subscribed = false;
  };

  void take(Connection& from, std::string_view body);
  bool isIn(const std::string& uuid, const Group& group);
  void publish(const Group& group, BSONObject message);

  Realm& realm_;
  std::map<Group, std::vector<Listener>> groups_;
  OpenLine line_;
};
