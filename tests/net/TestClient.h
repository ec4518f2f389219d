// A game that is nothing but its link to a server.
#pragma once

#include "net/RemoteDatabaseX.h"
#include "storage/LngManager.h"
#include "tests/net/FixedFrames.h"
#include "tests/net/Peer.h"
#include "tests/shared/TestPlatform.h"

// Joins a RemoteDatabaseX to a test platform whose every step updates it, so answers arrive only
// while the test moves the clock.
class TestClient {
 public:
  explicit TestClient(int port, RemoteDatabaseX::Settings settings = {})
      : r(network, lng, prepared(std::move(settings), port), [] {
          return RemoteDatabaseX::Account{"u1", "Ann", "secret", "b1", 7};
        }) {
    platform.game.make<Steps>(r);
  }

  // Until the session stands.
  void begin() {
    r.init();
    hand.advance(1);
    // A failed ASSERT leaves only begin(), not the test that called it.
    ASSERT_TRUE(r.sessionStarted) << r.maintenanceMsg << platform.errors();
  }
  // The names of the services whose answers have come, in order.
  std::string answers;
  // Adds "name " for a success and "name! " for anything else, so one comparison covers both order
  // and outcome.
  void hear(const Service& service) {
    r.answer(service, [this, name = service.name](const BSONObject& a, Handled) {
      answers += std::string(name) + (a["request"] == "success" ? " " : "! ");
    });
  }

  // The order matters: r is built from network and lng, and these from the platform.
  TestPlatform platform;
  Hand hand{platform};
  LngManager lng{platform.files, platform.log, "EN"};
  Network network{platform};
  RemoteDatabaseX r;

 private:
  struct Steps : Node {
    Steps(Parent parent, RemoteDatabaseX& link) : Node(parent), r(link) {}
    void onStep() override { r.update(); }
    RemoteDatabaseX& r;
  };
  static RemoteDatabaseX::Settings prepared(RemoteDatabaseX::Settings settings, int port) {
    // Overrides whatever port the settings hold, while a server key of the test's own is kept.
    settings.gatewayPort = port;
    if (settings.serverKey.empty()) settings.serverKey = readWhole("frames/key.xml");
    settings.allowRLog = settings.allowDebug = settings.showResponse = true;
    return settings;
  }
};
