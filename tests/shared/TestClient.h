// A game that is nothing but its link to a server.
#pragma once

#include "net/RemoteDatabaseX.h"
#include "storage/LngManager.h"
#include "tests/shared/TestPlatform.h"

class TestClient {
  TestFolder own_;

 public:
  // The server is known by its key, in XML. Without a folder the player's files go with the client.
  TestClient(int port, std::string serverKey, RemoteDatabaseX::Settings settings = {},
             const std::filesystem::path& folder = {})
      : platform(testOptions(folder.empty() ? own_.path : folder)),
        r(network, lng, prepared(std::move(settings), port, std::move(serverKey)),
          [this] { return account; }) {
    platform.play<Root>().make<Steps>(r);
  }

  // Until the session stands.
  void begin() {
    r.init();
    hand.advance(1);
    ASSERT_TRUE(r.sessionStarted) << r.maintenanceMsg << platform.errors();
  }
  // The names of the services whose answers have come, in order; with "!" if they were refused.
  std::string answers;
  void hear(const Service& service) {
    r.answer(service, [this, name = service.name](const BSONObject& a, Handled) {
      answers += std::string(name) + (a["request"] == "success" ? " " : "! ");
    });
  }

  RemoteDatabaseX::Account account{"u1", "Ann", "secret", "b1", 7};
  GamePlatform platform;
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
  static RemoteDatabaseX::Settings prepared(RemoteDatabaseX::Settings settings, int port,
                                            std::string serverKey) {
    settings.gatewayPort = port;
    settings.serverKey = std::move(serverKey);
    settings.allowRLog = settings.allowDebug = settings.showResponse = true;
    return settings;
  }
};
