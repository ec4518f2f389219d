// The game's own link and the real server, from the first stage of a session to the loaded tables.
#include "storage/FileIO.h"
#include "tests/shared/TestClient.h"
#include "tests/shared/TestServer.h"

namespace {

struct SessionThreads : testing::Test {
  SessionThreads() {
    // Each test gets its own copy of the tables, so that it can change them without touching the
    // shared ones. The server is stopped while its options change, and the key is read from the
    // one that clients will meet.
    std::filesystem::copy(server.options.tables, tables, std::filesystem::copy_options::recursive);
    server.stop();
    server.options.tables = tables;
    server.start();
    serverKey = server.with([](Realm& realm) { return realm.key.xml(); });
  }

  // A start of the game on this device: what it fetches, and whether it then has its tables.
  std::string load(TestClient& client) {
    FileIO fio(client.platform.files, client.platform.log);
    std::string fetched;
    bool loaded = false;
    client.platform.game().start([&]() -> Routine {
      client.r.init();
      // The key and the checksums of the files come with the session, so nothing can be loaded
      // before it has started.
      co_await until([&] { return client.r.sessionStarted; });
      fio.key = client.r.fileKey;
      fio.md5 = client.r.fileMD5;
      fio.fetch = [&](std::string_view name) {
        fetched += std::string(name) + " ";
        return client.r.fetch(std::string(name), fio.folder);
      };
      auto files = co_await fio.load();
      loaded = files && files->citiesHash.Count() > 1000;
    });
    // The routine writes to locals of this method, so it must have ended before load returns.
    client.hand.waitUntil([&] { return client.platform.routines.count() == 0; });
    return fetched + (loaded ? "loaded" : "broken");
  }

  // Comes first, because the two paths below are built from it.
  TestFolder folder;
  std::filesystem::path tables = folder / "tables", device = folder / "device";
  TestServer server;
  std::string serverKey;
};

TEST_F(SessionThreads, BringsTheTablesThatTheDeviceLacks) {
  // Each start is a new client on the same device folder, so what one has fetched is there for the
  // next.
  auto start = [&] {
    TestClient client(server.options.port, serverKey, {}, device);
    return load(client);
  };
  EXPECT_EQ(start(), "citiesHash countriesArray countriesHash countryCityMap countryCapitalMap loaded");
  EXPECT_EQ(start(), "loaded");

  server.stop();
  // Another content means another checksum, so only this table is fetched again. The stream closes
  // at the end of the statement, before the server starts and reads the file.
  std::ofstream(tables / "cities/countriesArray.json") << R"(["Atlantis"])";
  server.start();
  EXPECT_EQ(start(), "countriesArray loaded");

  auto spoil = [&] { std::ofstream(device / "citiesHash.bytes") << "spoilt"; };
  spoil();
  EXPECT_EQ(start(), "citiesHash loaded");
  spoil();
  // Without this service the spoilt file can't be replaced: it is still asked for, but the tables
  // don't load.
  server.with([](Realm& realm) { realm.services.erase(service::getFile.name); });
  EXPECT_EQ(start(), "citiesHash broken");
}

// The server is killed while it has a request, once at each
// place of the road, and comes back after ten seconds.
TEST_F(SessionThreads, OutlastsTheServer) {
  std::string uuid = server.with([](Realm& realm) {
    return realm.players.make(
        {.name = "Ann", .password = "secret", .permKey = "KEYOFTHEFILESABC", .memKey = 7});
  });
  for (int answered = 0; answered < 8; ++answered) {
    SCOPED_TRACE(answered);
    TestClient client(server.options.port, serverKey);
    client.account.uuid = uuid;
    for (auto& service : {service::getKeys, service::getRank, service::getMissionRanks}) client.hear(service);
    client.r.init();
    for (auto& service : {service::getKeys, service::getRank, service::getMissionRanks})
      client.r.request(service);
    // Each round lets the game run one step longer before the server falls silent, from 0 to 7
    // steps, so the end comes at another point of the exchange.
    client.hand.advance(answered * Platform::step);

    server.type("silent on");
    client.hand.pass(0.1);
    server.stop();
    client.hand.advance(10);
    // Nobody types "silent off": the restarted server has to answer again, and each answer must
    // come once, in the order of the requests.
    server.start();
    client.hand.advance(5);
    std::erase(client.answers, '!');  // what it said doesn't matter here
    EXPECT_EQ(client.answers, "getKeys getRank getMissionRanks ");
    EXPECT_EQ(client.r.aeskey, "KEYOFTHEFILESABC");
    EXPECT_TRUE(client.r.globalStatus());
  }
}

// The server has done what was asked, but dies before it can say so: it is asked again.
TEST_F(SessionThreads, ALostAnswerMakesNoSecondPlayer) {
  TestClient client(server.options.port, serverKey);
  client.begin();
  std::string answers, password;
  for (const Service& service : {service::registerAccount, service::autoRegister, service::bindAccount}) {
    client.r.answer(service, [&, name = service.name](const BSONObject& a, Handled) {
      // A failure would leave an exclamation mark. None is expected, so a request repeated after
      // the restart has to succeed too, not fail because its name is taken.
      answers.append(name).append(a["request"] == "success" ? " " : "! ");
      FieldView playerInfo = a["player"]["playerInfo"];
      if (playerInfo) client.account.uuid = playerInfo["uuid"].str();
      password = playerInfo ? playerInfo["password"].str() : a["password"].str();
    });
    server.type("lose on");
    client.r.request(service, {{"username", service == service::bindAccount ? "Bob" : "Ann"},
                               {"password", "secret"},
                               {"nation", "FR"}});
    client.hand.advance(1);
    server.stop();
    server.start();
    client.hand.advance(5);
    EXPECT_TRUE(server.with([&](Realm& realm) {
      return realm.players.hasPassword(client.account.uuid, password);
    })) << service.name;
  }
  EXPECT_EQ(answers, "register autoRegister bindAccount ");
  EXPECT_EQ(server.with([](Realm& realm) { return realm.store.read(record::names).Count(); }), 2);
}

TEST_F(SessionThreads, EndsWhenTheServerIsClosedOrRefuses) {
  for (const char* what : {"closed", "refuse"}) {
    server.type(std::string(what) + " on");
    TestClient client(server.options.port, serverKey);
    client.r.init();
    client.hand.advance(1);
    EXPECT_FALSE(client.r.globalStatus()) << what;
    // Compares text, since == on two char pointers would compare addresses. A refusal asks for an
    // upgrade, while a closed server just ends the session.
    EXPECT_EQ(client.r.session.needUpgrade, what == std::string("refuse"));
    server.type(std::string(what) + " off");
  }
}

}  // namespace
