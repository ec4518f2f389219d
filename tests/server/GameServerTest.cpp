/*
 * Starts a server inside the test process and talks to it through Caller over the loopback port.
 * The fixture makes the player Ann in the Realm and opens a session for her, without proving her
 * password yet. A test then compares the naked and secret parts of the answers, or looks behind
 * them through server.with, the log lines and the files in the data folder. Options are changed
 * between stop and start; players and sessions have to outlive that, and callers go on with the
 * port they were given.
 */
#include "server/GameServer.h"

#include "server/Call.h"
#include "server/Port.h"
#include "storage/Packing.h"
#include "tests/server/Caller.h"
#include "tests/shared/Framed.h"
#include "tests/shared/TestServer.h"

namespace {

struct GameServerTest : testing::Test {
  TestServer server;
  Caller ann{server.options.port};

  GameServerTest() {
    ann.name = "Ann";
    ann.password = "correct horse";
    ann.uuid = make(ann.name, ann.password);
    ann.begin();
  }
  // Gives back the new player's uuid. permKey and memKey are fixed here so that kKeys can be
  // compared as a whole; a change has to be made in both places.
  std::string make(const std::string& name, const std::string& password) {
    return server.with([&](Realm& realm) {
      return realm.players.make(
          {.name = name, .password = password, .permKey = "KEYOFTHEFILESABC", .memKey = 7});
    });
  }
  std::string log() {
    std::string all;
    for (const auto& line : server.log.lines()) all += line.text + "\n";
    return all;
  }
};

const BSONObject kKeys(R"({"request":"success","permKey":"KEYOFTHEFILESABC","memKey":7})");
const BSONObject kStranger(R"({"request":"failed","failReason":"authenticationFailed"})");

TEST_F(GameServerTest, LeadsAClientToItsDataFiles) {
  Caller client(server.options.port);
  std::string address = "127.0.0.1@" + std::to_string(server.options.port);
  auto line = [&](const char* name) {
    return "127.0.0.1@" +
           std::to_string(server.with([&](Realm& realm) { return realm.lines.at(name)->number(); }));
  };
  BSONObject addresses{
      {"xioServerURI", address}, {"msgServerURI", line("chat")}, {"rtsServerURI", line("map")}};
  BSONObject gateway{{"c", "zol"}};
  gateway.Merge(addresses);
  EXPECT_EQ(client.ask({{"c", "zol"}, {"v", "1.0.0"}}).naked, gateway);
  ResponseData trust = client.begin();
  for (auto [name, one] : addresses) EXPECT_EQ(trust.naked[name], one);
  EXPECT_EQ(client.serve(service::secureTunnelTest).secret["request"], "success");

  std::string fileKey = trust.secret["fileKey"].text();
  for (const std::string name :
       {"citiesHash", "countriesArray", "countriesHash", "countryCityMap", "countryCapitalMap"}) {
    ResponseData reply = client.serve(service::getFile, {{"fileName", name}});
    EXPECT_EQ(reply.naked["fileName"], name);
    // The checksum is that of the bytes as they travel, so a client can check a file before
    // opening it. The next line undoes the packing from the outside in: first decrypt, then unzip.
    EXPECT_EQ(trust.secret[name + "MD5"], packing::md5(reply.file)) << name;
    std::string json = packing::unzip(packing::decrypt(reply.file, fileKey).value_or("")).value_or("");
    EXPECT_GT(BSONObject(json).Count(), 50) << name;
  }
  ResponseData unknown = client.serve(service::getFile, {{"fileName", "../settings"}});
  EXPECT_FALSE(unknown.naked.HasField("b"));
  EXPECT_EQ(unknown.secret["request"], "failed");
}

TEST_F(GameServerTest, SendsOthersToTheRouterThatStandsBeforeIt) {
  server.stop();
  server.options.knownAs = "example.org";
  server.start();
  for (auto [from, host] : {std::pair("127.0.0.1", "127.0.0.1@"), {"127.0.0.2", "example.org@"}}) {
    ann.from = from;
    BSONObject gateway = ann.ask({{"c", "zol"}, {"v", "1.0.0"}}).naked;
    for (const char* line : {"xioServerURI", "msgServerURI", "rtsServerURI"})
      EXPECT_TRUE(gateway[line].text().starts_with(host)) << gateway[line];
  }
}

TEST_F(GameServerTest, AnswersOnlyToThePlayerWhoProvedHisPassword) {
  EXPECT_EQ(ann.serve(service::bindAccount).secret, kStranger) << "no password was proved yet";

  struct Case {
    const char* what;
    Service service;
    BSONObject fields;
    BSONObject answer;
  };
  std::string bob = make("Bob", "other");
  // bindAccount fails for a caller it knows, too, but with this reason. Other tests use it as a
  // probe: it goes without a password, so anything but kStranger means that the session counts as
  // proved.
  BSONObject named(R"({"request":"failed","failReason":"alreadyBind"})");
  // The order matters, since the cases share Ann's one session. The first five have to fail while
  // nothing is proved, the sixth proves her password, and the seventh lives on that. The last two
  // show that a proved session neither opens another's account nor makes up for a wrong password.
  const Case cases[] = {
      {"a wrong password", service::getKeys, {{"password", "correct hors"}}, kStranger},
      {"no such player", service::getKeys, {{"uuid", "../Ann"}}, kStranger},
      {"another's password", service::getKeys, {{"uuid", bob}}, kStranger},
      {"another's name", service::feedback, {{"username", "Bob"}}, kStranger},
      {"another session", service::heartbeat, {{"sessionID", bob}}, kStranger},
      {"the right password", service::getKeys, BSONObject::obj(), kKeys},
      {"only the uuid, now that the session is his", service::bindAccount, BSONObject::obj(), named},
      {"only another's uuid", service::bindAccount, {{"uuid", bob}}, kStranger},
      {"a wrong password in a session that is his", service::getKeys, {{"password", ""}}, kStranger},
  };
  for (const Case& one : cases) EXPECT_EQ(ann.serve(one.service, one.fields).secret, one.answer) << one.what;
}

TEST_F(GameServerTest, SaysSoWhenItDoesNotServe) {
  int unavailable = 0;
  for (const Service* service : allServices()) {
    if (service->serviceClass.empty()) continue;  // a stage
    BSONObject answer = ann.serve(*service).secret;
    // Services that do answer are passed over, whatever they say. The count below keeps the test
    // from passing without a single check, so it fails once nothing is unavailable any more.
    if (answer["failReason"] != "serviceUnavailable") continue;
    ++unavailable;
    EXPECT_EQ(answer["request"], "failed");
    EXPECT_NE(log().find("  " + std::string(service->name) + "  failed: serviceUnavailable"),
              std::string::npos)
        << service->name;
  }
  EXPECT_GT(unavailable, 0);
  Service unheardOf{"makeMeRich", "ServiceMakeMeRich"};
  EXPECT_EQ(ann.serve(unheardOf).secret["failReason"], "serviceUnavailable");
}

TEST_F(GameServerTest, ARestartIsInvisible) {
  ASSERT_EQ(ann.serve(service::getKeys).secret, kKeys);
  Caller bob(server.options.port);
  // Bob stops after the first stage: he has a sessionID and a public key, but has not sent his own
  // key yet. He does that after the restart.
  ResponseData hands = bob.ask({{"c", "bluemoon"}, {"v", "1.0.0"}});
  ResponseData trust = ann.begin();
  ann.serve(service::getKeys);
  // The shift has to be stored with the rest: a clock that fell back to the real time would stand
  // some eight hours below `before`.
  server.type("time +8h");
  int64_t before = server.with([](Realm& realm) { return realm.time.now(); });

  server.stop();
  server.start();
  EXPECT_NE(ann.serve(service::bindAccount).secret, kStranger) << "the session is no longer his";
  EXPECT_EQ(ann.serve(service::getKeys).secret, kKeys);
  EXPECT_GE(server.with([](Realm& realm) { return realm.time.now(); }), before);

  // A session that had got no further than its first stage goes on, too.
  auto key = PublicKey::read(hands.naked["xmlPubicKey"].text());
  BSONObject request{
      {"c", "sandbird"}, {"i", hands.naked["sessionID"]}, {"v", "1.0.0"}, {"r", key->wrap(bob.key)}};
  EXPECT_EQ(bob.ask(request).secret, trust.secret);
  // The answer got lost: it comes again. Another key for the same session is somebody else's.
  request["r"] = key->wrap(bob.key);
  EXPECT_EQ(bob.ask(request).secret, trust.secret);
  request["r"] = key->wrap("SOMEBODYELSESKEY");
  EXPECT_EQ(bob.ask(request).naked["c"], "error");
}

TEST_F(GameServerTest, OnlyEditedFilesGetAnotherChecksum) {
  std::filesystem::path tables = server.options.data / "tables";
  std::filesystem::copy(server.options.tables, tables, std::filesystem::copy_options::recursive);
  server.stop();
  server.options.tables = tables;
  server.start();
  BSONObject before = ann.begin().secret;

  server.stop();
  std::ofstream(tables / "cities/countriesArray.json") << R"(["Atlantis"])";
  server.start();
  BSONObject after = ann.begin().secret;
  std::set<std::string> changed;
  // Looks at the whole secret part, so the fileKey must stay the same as well. The checksums are
  // taken over encrypted files and would change with it.
  for (auto [name, value] : before)
    if (after[name] != value) changed.insert(name);
  EXPECT_EQ(changed, std::set<std::string>{"countriesArrayMD5"});

  // The settings count at once. With a slip of the hand in them, the last good ones stay.
  BSONObject settings(
      R"({"lowestClientVersion":"1.0.1","lastestURL":"https://there","globalSettings":{"globalStatus":true}})");
  // There is no restart from here on, so the server has to notice the file by itself. 1.0.0 lies
  // below the lowest version 1.0.1 and is refused, 1.0.10 lies above it and is let in.
  std::ofstream(tables / "settings.json") << settings;
  BSONObject refused = ann.ask({{"c", "bluemoon"}, {"v", "1.0.0"}}).naked;
  EXPECT_FALSE(refused["versionAllow"].b(true));
  EXPECT_EQ(refused["lastestURL"], "https://there");
  EXPECT_TRUE(ann.ask({{"c", "bluemoon"}, {"v", "1.0.10"}}).naked["versionAllow"].b());
  std::ofstream(tables / "settings.json") << "{ \"globalSettings\": {}\n \"lastestURL\": \"\" }";
  EXPECT_EQ(ann.serve(service::secureTunnelTest).naked["globalSettings"], settings["globalSettings"]);
  EXPECT_NE(log().find("settings.json"), std::string::npos);
}

TEST_F(GameServerTest, AnAnswerLeavesOnlyWhenItsChangesAreStored) {
  server.with([](Realm& realm) {
    // Stands in for the real service. It changes the player first, so that a throw or an answer
    // that is too long comes when there is already a change to take back.
    realm.services[service::updateGem.name] = [](Call& call) {
      call.changePlayer()["gem"] = call.player()["gem"].GetNumber() + 1;
      if (call.body["fail"].b()) throw std::runtime_error("no");
      BSONObject answer = success();
      answer["text"] = std::string(static_cast<size_t>(call.body["size"].GetNumber()), 'x');
      return answer;
    };
  });
  auto gems = [&] {
    return server.with(
        [&](Realm& realm) { return realm.store.read(record::player, ann.uuid)["gem"].GetNumber(); });
  };
  auto disk = [&](bool works) {
    server.with([=](Realm& realm) {
      realm.files.allow = [=](std::string_view, const Files::Path&) { return works; };
    });
  };
  EXPECT_EQ(ann.serve(service::updateGem).secret["request"], "success");
  disk(false);
  // Without a stored change there is no answer either: serve throws, and the gem that would have
  // been the second is gone again.
  EXPECT_THROW(ann.serve(service::updateGem), std::runtime_error);
  disk(true);
  EXPECT_EQ(gems(), 1);
  EXPECT_EQ(ann.serve(service::updateGem, {{"fail", true}}).secret["failReason"], "internalError");
  EXPECT_EQ(ann.serve(service::updateGem, {{"size", kLargestText}}).secret["failReason"], "tooMuchData");
  EXPECT_EQ(gems(), 1);
  // Until now gems() asked the running store. After the restart it shows what the disk has kept of
  // the one success and the three failures.
  server.stop();
  server.start();
  EXPECT_EQ(gems(), 1);
}

TEST_F(GameServerTest, SessionsThatNobodyUsesAreForgotten) {
  Caller bob(server.options.port);
  bob.begin();
  auto aDayLater = [&] {
    server.type("time +1d");
    Caller(server.options.port).begin();
  };
  aDayLater();
  // The time command does not touch the dates of files, so these are made 31 days old by hand. Ann
  // then uses her session and keeps it; Bob does not, and his is gone after the next new day.
  for (const Caller& one : {ann, bob})
    std::filesystem::last_write_time(server.options.data / "sessions" / (one.session + ".json"),
                                     std::filesystem::file_time_type::clock::now() - std::chrono::days(31));
  ann.serve(service::getKeys);
  aDayLater();
  EXPECT_EQ(ann.serve(service::getKeys).secret, kKeys);
  EXPECT_EQ(bob.ask({{"c", "bluebird"}, {"i", bob.session}}, BSONObject::obj()).naked["c"], "error");
}

TEST_F(GameServerTest, PlaysOnAfterWhateverComes) {
  const std::string delimiter(8, '\x0f');
  const std::string ours =
      BSONObject{{"c", "bluebird"}, {"i", ann.session}, {"v", "1.0.0"}}.Print() + delimiter;
  auto secret = [&](const std::string& text) { return packing::encrypt(packing::zip(text), ann.key); };
  // Goes from the frame inwards: length, naked part, secret part. A length is four bytes, highest
  // first, so 7f ff ff ff announces 2,147,483,647 bytes. The last two cases carry Ann's session
  // and key to get as far as unzipping and parsing. A map is walked in the order of its keys, not
  // in the order written here, so no case may build on another.
  const std::map<std::string, std::string> hostile = {
      {"a length of -1", "\xff\xff\xff\xff"},
      {"a length of 2 GB", std::string("\x7f\xff\xff\xff", 4) + "x"},
      {"a length of 0", std::string(8, '\0')},
      {"no delimiter", framed("{\"c\":\"zol\"}........")},
      {"no JSON", framed("zol" + delimiter)},
      {"no stage", framed("{}" + delimiter)},
      {"an unknown stage", framed("{\"c\":\"moonbird\"}" + delimiter)},
      {"no session", framed("{\"c\":\"bluebird\"}" + delimiter + secret("{}"))},
      {"a session that is a path", framed("{\"c\":\"sandbird\",\"i\":\"../names\",\"r\":\"\"}" + delimiter)},
      {"no secret part", framed(ours)},
      {"a secret part under another key", framed(ours + packing::encrypt("{}", "SOMEBODYELSESKEY"))},
      {"128 MB in a small frame", framed(ours + secret(std::string(128 << 20, ' ')))},
      {"text nested too deeply", framed(ours + secret(std::string(100'000, '[')))},
  };
  for (const auto& [what, bytes] : hostile) {
    auto reply = ann.send(bytes);
    EXPECT_TRUE(!reply || nakedPart(*reply)["c"] == "error") << what;
  }
  EXPECT_EQ(ann.serve(service::getKeys).secret, kKeys);

  // No line tells a secret.
  for (const std::string& one : {ann.password, ann.session, ann.key, std::string("KEYOFTHEFILESABC")})
    EXPECT_EQ(log().find(one), std::string::npos) << log();
}

TEST_F(GameServerTest, CanBeClosedSilentAndForgetful) {
  server.type("closed on");
  EXPECT_FALSE(ann.serve(service::getKeys).naked["globalSettings"]["globalStatus"].b(true));
  server.type("closed off");
  EXPECT_TRUE(ann.serve(service::getKeys).naked["globalSettings"]["globalStatus"].b());

  server.type("refuse on");
  EXPECT_FALSE(ann.ask({{"c", "bluemoon"}, {"v", "9.0.0"}}).naked["versionAllow"].b(true));

  // Both give up the connection in the end, but only the forgetful server has done what was asked.
  Caller bob(server.options.port);
  // This takes a second player: Ann's session has been proved above, so bindAccount could no
  // longer show whether her request was carried out.
  bob.uuid = make("Bob", bob.password = "other");
  bob.name = "Bob";
  server.type("refuse off");
  bob.begin();
  server.stop();
  // The callers below wait for answers that do not come until the server hangs up. A short idle
  // time keeps that wait short.
  server.options.idle = std::chrono::milliseconds(50);
  server.start();
  server.type("silent on");
  EXPECT_THROW(bob.serve(service::getKeys), std::runtime_error);
  server.type("silent off");
  EXPECT_EQ(bob.serve(service::bindAccount).secret, kStranger);
  server.type("lose on");
  EXPECT_THROW(bob.serve(service::getKeys), std::runtime_error);
  server.type("lose off");
  EXPECT_NE(bob.serve(service::bindAccount).secret, kStranger);
}

}  // namespace
