// A port whose connections stay open. After a restart it has the same number: those who play were told of it
// when their sessions began.
#pragma once

#include "server/Port.h"
#include "server/Realm.h"

class OpenLine : public Port {
 public:
  // The line is found by its name in `Realm::lines`.
  OpenLine(Realm& realm, asio::io_context& io, const std::string& name, const std::string& address, Idle idle,
           OnFrame onFrame)
      : Port(io, address, freeNumber(address, toInt(realm.store.read(kRecord)[name].GetNumber())), idle,
             std::move(onFrame)) {
    realm.lines[name] = this;
    realm.store.change(kRecord)[name] = number();
  }

 private:
  static constexpr std::string_view kRecord = "lines";
};
