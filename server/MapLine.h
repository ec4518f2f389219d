// The server of the real-time map: for now it only knows who is there.
#pragma once

#include "server/OpenLine.h"

class MapLine {
 public:
  MapLine(Realm& realm, asio::io_context& io, const std::string& address, Port::Idle idle);

 private:
  void take(Connection& from, std::string_view body);

  Realm& realm_;
  OpenLine line_;
};
