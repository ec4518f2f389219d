// The line on which players hear at once what happens on the real-time map.
#pragma once

#include "server/OpenLine.h"

class MapLine {
 public:
  MapLine(Realm& realm, asio::io_context& io, const std::string& address, Port::Idle idle);

  static bool isOpen(const Realm& realm, std::string_view player);
  static void tell(Realm& realm, std::string_view player, const BSONObject& message);

 private:
  void take(Connection& from, std::string_view body);
  void tick(std::chrono::seconds pause);

  Realm& realm_;
  OpenLine line_;
  asio::steady_timer second_;
};
