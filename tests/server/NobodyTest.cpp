// What one player's record can do to all others: nothing. And what waits for who is away has an end.
#include "combat/Offer.h"
#include "core/Path.h"
#include "server/Arenas.h"
#include "server/BroWars.h"
#include "server/Brotherhoods.h"
#include "server/Call.h"
#include "server/Examples.h"
#include "server/Ladder.h"
#include "server/Mail.h"
#include "server/Nation.h"
#include "server/Offers.h"
#include "tests/server/Caller.h"
#include "tests/shared/TestServer.h"

namespace {

// The star stands for the arena's ID, which is given along with the path when the record is
// changed.
constexpr std::string_view kArena = "arenas/*/arena";

// Cleo is whom grown finds first when he looks for an opponent.
struct NobodyTest : testing::Test {
  // Declared before grown, who needs its port.
  TestServer server;
  Caller grown{server.options.port};
  std::string cleo;

  // The examples have to be settled before their IDs can be looked up, and grown needs his ID,
  // name and password before he begins.
  NobodyTest() {
    server.with([&](Realm& realm) {
      settleExamples(realm);
      brotherhoods::settleExamples(realm);
      cleo = realm.players.find("Cleo");
      grown.uuid = realm.players.find("grown");
    });
    grown.name = grown.password = "grown";
    grown.begin();
  }
  // A new syncKey makes each call a request of its own. It belongs inside the service's parameters
  // where there are such, otherwise beside the other fields. told points into fields, so the key
  // must be added before fields is moved away.
  BSONObject serve(const Service& service, BSONObject fields = BSONObject::obj()) {
    Field told = fields;
    if (!service.parameters.empty()) {
      fields.AddField(service.parameters, DataTree::obj());
      told = fields[service.parameters];
    }
    told.AddField("syncKey", newGuid());
    return grown.serve(service, std::move(fields)).secret;
  }
  // As the game tells it: with the times of its last answer and of this moment.
  BSONObject beat(const Service& service, BSONObject playerData = BSONObject::obj()) {
    // Asked for anew each time, because the tests move the server's clock by hours.
    const Value now = server.with([](Realm& realm) { return realm.time.now(); });
    playerData["serverTime"] = now;
    playerData["lastServerTime"] = now;
    return serve(service, {{"playerData", playerData}});
  }
  BSONObject signIn() {
    EXPECT_EQ(serve(service::login, {{"username", "grown"}, {"password", "grown"}})["request"], "success");
    return beat(service::heartbeatInit);
  }
  std::string file(const char* record) const {
    return server.options.data / "players" / cleo / (std::string(record) + ".json");
  }
  // Only errors that contain her ID count. The log must be cleared first by whoever wants to know
  // about a single start.
  int linesAboutCleo() const {
    return static_cast<int>(std::ranges::count_if(server.log.lines(), [&](const Log::Line& line) {
      return line.level == Log::error && line.text.find(cleo) != std::string::npos;
    }));
  }

  // Everything that is ever due for somebody else is due for Cleo tomorrow.
  void makeDues() {
    server.type("war Bern");
    server.with([&](Realm& realm) {
      brotherhoods::found(realm, {.name = "Weavers", .icon = "bro4", .nation = "FR", .desc = ""}, "weavers");
      // Grown is a member too, so that he meets her in the brotherhood, its war and its lists, and
      // not only as an opponent.
      for (const std::string& uuid : {cleo, grown.uuid}) brotherhoods::join(realm, "weavers", uuid);
      wars::search(realm, "weavers");
      for (const std::string& uuid : {cleo, grown.uuid}) ladder::match(realm, uuid);

      // Both have points in a mission that ends in an hour, so its rewards are due when a test
      // moves the clock by 25 hours.
      const BSONObject points{{cleo, 30}, {grown.uuid, 20}};
      putAt(realm.store.change("missions"), "runs.FR.policy4",
            BSONObject{{"run", 1}, {"until", realm.time.now() + kHour}, {"points", points}});

      for (Field city : realm.store.change("worldWar")["cities"]) {
        // Only the open cities get an owner and a battle in which she has scored.
        if (!city["isOpen"].b()) continue;
        city.RemoveField("guardComes");  // he could take it from them
        city["field"] = "weavers";
        city["battleHistory"].Add(DataTree::obj());
        city["battleScore"][cleo] = BSONObject{{"score", 5}, {"ubid", "weavers"}, {"data", DataTree::obj()}};
      }
      RTSArena arena{.id = "world1", .kept = 1};
      // The seven ships which ships() looks for later: they wait in an arena until they are
      // brought home.
      arena.dues[cleo].troops["navy"] = 7;
      realm.store.change(kArena, arena.id).Set(arenaRecord(arena));
    });
  }
  // The server makes an opponent for the Weavers, whose members are like theirs.
  void beginBroWar() {
    // Needs the search that makeDues has begun, so it must come after it. goOn is called by hand,
    // so the test doesn't wait for the server to do it.
    server.type("time +2m");
    server.with([](Realm& realm) { brotherhoods::goOn(realm); });
  }
  // What grown sees of others, after all of that has happened.
  std::string playOn() {
    // Gathers the answers of eight services as text, in which a test can look for her name. Each
    // must succeed, whatever has become of her record. The answers to the sign-in and the
    // heartbeat are not in it.
    std::string seen;
    EXPECT_EQ(signIn()["request"], "success");
    EXPECT_EQ(beat(service::heartbeat)["request"], "success");
    for (const Service* service : {&service::getRank, &service::getMissionRanks, &service::getRandomMatch,
                                   &service::getArenaMatch, &service::queryCitiesData, &service::initRTSData,
                                   &service::brotherhoodGetList, &service::brotherhoodWarStatusCheck}) {
      BSONObject answer = serve(*service);
      EXPECT_EQ(answer["request"], "success") << service->name << ": " << answer["failReason"];
      seen += answer.Print();
    }
    return seen;
  }
  // Ships that have come home, as her device is told and as the server knows it.
  std::pair<Value, Value> ships() {
    return server.with([&](Realm& realm) {
      // The device is told through spent units, where a gain is a negative number: an entry of -7
      // ships gives 7. The second number is what her record holds.
      Value told = 0;
      for (FieldView spent : realm.store.read(record::account, cleo)["syncKeys"])
        told -= spent["units"]["navy"]["own"].GetNumber();
      return std::pair(told, realm.store.read(record::player, cleo)["units"]["navy"]["own"].GetNumber());
    });
  }
};

TEST_F(NobodyTest, WhoCantBeReadIsNobodyForAllOthers) {
  makeDues();
  beginBroWar();
  server.stop();
  // The server is stopped before its data are copied, so the copy is of one moment. Each way of
  // harming starts from it and finds the same dues.
  const std::filesystem::path world = server.options.data, copy = world.parent_path() / "copy";
  std::filesystem::copy(world, copy, std::filesystem::copy_options::recursive);
  // The text lacks a comma and can't be parsed. The good record is put aside for later, and the
  // ".before" next to it is removed, so that no earlier state can be read in place of the broken
  // one.
  auto slip = [&](const char* record) {
    std::filesystem::remove(file(record) + ".before");
    std::filesystem::copy_file(file(record), file(record) + ".good");
    std::ofstream(file(record)) << "{\"playerInfo\": {\"gem\": 1\n \"money\": 2}}";
  };
  // Where mended is null, nothing can be brought back, and the test checks instead that she stays
  // away.
  struct Way {
    const char* what;
    std::function<void()> harm;
    const char* mended;  // the record in which there is a slip
  };
  const Way ways[] = {
      {"his folder is gone", [&] { std::filesystem::remove_all(world / "players" / cleo); }, nullptr},
      {"a slip in his data", [&] { slip("player"); }, "player"},
      {"a slip in his account", [&] { slip("account"); }, "account"},
  };
  for (const Way& way : ways) {
    SCOPED_TRACE(way.what);
    std::filesystem::remove_all(world);
    std::filesystem::copy(copy, world, std::filesystem::copy_options::recursive);
    way.harm();
    server.log.clear();
    server.start();
    server.type("time +25h");
    EXPECT_EQ(playOn().find("Cleo"), std::string::npos);
    // Many services come upon her record, and so do the dues, but the log must name her only once.
    EXPECT_EQ(linesAboutCleo(), 1);
    if (way.mended) {
      EXPECT_EQ(serve(service::login, {{"username", "Cleo"}, {"password", "palisade"}})["failReason"],
                "internalError")
          << "only she has to wait";
      std::filesystem::rename(file(way.mended) + ".good", file(way.mended));
      // The renamed file keeps its old time, which is before the slip. Setting it to now shows
      // that the file has changed.
      std::filesystem::last_write_time(file(way.mended), std::filesystem::file_time_type::clock::now());
      EXPECT_NE(playOn().find("Cleo"), std::string::npos) << "she is back at once";
      // She had 15 ships, and the seven that came home while she couldn't be read have waited for
      // her: 22, not lost and not given twice.
      EXPECT_EQ(ships(), (std::pair<Value, Value>(7, 15 + 7))) << "nobody else has had them";
    } else {
      EXPECT_EQ(serve(service::quitBrotherhood, {{"memberID", grown.uuid}})["request"], "success");
      // Grown leaves the brotherhood whose list still names her. Neither this nor the dues may
      // write a record for her, as that would make a folder with only half a player.
      EXPECT_FALSE(std::filesystem::exists(world / "players" / cleo)) << "nobody brings a part of it back";
    }
    server.stop();
  }
}

// A changed game has sent her troops as a text, and they were stored by an earlier version.
TEST_F(NobodyTest, WhoseTroopsAreNoneFightsNobody) {
  makeDues();
  server.with([&](Realm& realm) { realm.store.change(record::player, cleo)["units"] = "x"; });
  beginBroWar();
  server.type("time +25h");
  playOn();
  // Her 15 ships went with the troops that the text replaced. The seven from the arena are still
  // added, to units that are made anew for them.
  EXPECT_EQ(ships(), (std::pair<Value, Value>(7, 7)));
  std::set<std::string> letters;
  server.with([&](Realm& realm) {
    for (FieldView message : realm.store.read(record::account, cleo)["messages"])
      letters.insert(message["msgType"].text());
  });
  // One letter for each kind of reward that fell due: troops that can't fight don't cost her what
  // she has earned.
  for (const char* letter : {"SoloMission", "CityRankRewards", "CityOccupied", "BroCityRewards"})
    EXPECT_TRUE(letters.contains(letter)) << letter;
}

TEST_F(NobodyTest, WhatWaitsForWhoIsAwayHasAnEnd) {
  auto count = [&](const char* list) {
    return server.with([&](Realm& realm) { return realm.store.read(record::account, cleo)[list].Count(); });
  };
  server.with([&](Realm& realm) {
    // The gift comes first and is hidden, so it is the oldest when 320 letters follow. It carries
    // a reward and must outlast them.
    sendMessage(realm, cleo, {{"umid", "gift"}, {"hide", true}, {"rewards", BSONObject{{"gem", 5}}}});
    for (int n = 0; n < 320; ++n) sendMessage(realm, cleo, {{"umid", "letter" + std::to_string(n)}});
    for (int n = 0; n < 70; ++n) sendReport(realm, cleo, {{"mode", "arena"}});
    FieldView messages = realm.store.read(record::account, cleo)["messages"];
    EXPECT_TRUE(messages.HasField("gift"));
    EXPECT_TRUE(messages.HasField("letter319"));
    EXPECT_EQ(realm.store.read(record::player, cleo)["interact"]["messages"].Count(), 300);
  });
  // The 300 letters that a mailbox holds, and the gift besides. Of the 70 arena reports 20 are
  // kept.
  EXPECT_EQ(count("messages"), 301);
  EXPECT_EQ(count("reports"), 20);

  signIn();
  // Looking for her also gets her offered to grown. The attack below would otherwise fail for want
  // of an offer, not because of her reports.
  auto isFound = [&] { return serve(service::getRandomMatch)["oppPlayers"].HasField(cleo); };
  auto attack = [&] {
    return serve(service::normalBattle, {{"mode", "normal"}, {"defenderID", cleo}})["request"].text();
  };
  EXPECT_TRUE(isFound());
  server.with([&](Realm& realm) {
    // Unlike the arena's, these reports fill up what waits for her. From then on nobody finds her,
    // and an offer made earlier is worth nothing.
    for (int n = 0; n < 80; ++n) sendReport(realm, cleo, {{"mode", "broWar"}});
  });
  EXPECT_EQ(attack(), "failed") << "he was offered her before";
  EXPECT_FALSE(isFound());

  // Somebody has written that a mailbox holds less than nothing.
  server.with([&](Realm& realm) {
    BSONObject settings = realm.tables["gameSettings"];
    settings["messageTrim"] = -1;
    const auto file = server.options.tables / "gameSettings.json";
    // The old file is removed, so a new one is made and nothing is written into the old. The
    // stream closes at the end of its statement, so the settings are on the disk before the next
    // message is sent.
    std::filesystem::remove(file);
    std::ofstream(file) << settings;
    sendMessage(realm, cleo, {{"umid", "last"}});
    // A limit of -1 works like 0: the mailbox is emptied, and the call still comes to its end.
    EXPECT_EQ(realm.store.read(record::player, cleo)["interact"]["messages"].Count(), 0);
  });
}

TEST_F(NobodyTest, NobodyIsKeptFromSigningIn) {
  server.with([&](Realm& realm) {
    // 5 << 20 is 5,242,880 characters, in each of his two records. He must get in all the same.
    for (std::string_view record : {record::player, record::account})
      realm.store.change(record, grown.uuid)["invented"] = std::string(5 << 20, 'x');
  });
  EXPECT_EQ(signIn()["request"], "success");
  EXPECT_EQ(beat(service::heartbeat)["request"], "success");
}

// What a changed game tells: whatever is stored, others read numbers where they belong.
TEST_F(NobodyTest, NothingOfAnotherKindIsTaken) {
  signIn();
  const std::string huge(100'000, 'x');
  // Sections of the wrong kind stand beside good ones. A section must have the kind it has in the
  // record: the text for units and the list for buildings are dropped, while gem and scrolls from
  // the same heartbeat are stored.
  BSONObject playerData(
      R"({"units":"x","buildings":[1],"money":5,"gem":7,"scrolls":{"scroll5":{"lv1Count":1}}})");
  playerData["prestige"] = huge;
  auto stored = [&] {
    return server.with(
        [&](Realm& realm) { return BSONObject(realm.store.read(record::player, grown.uuid)); });
  };
  // Taken after signing in, so that the comparison shows only what the heartbeat did.
  const BSONObject before = stored();
  EXPECT_EQ(beat(service::heartbeat, playerData)["request"], "success");
  BSONObject after = stored();
  for (const char* section : {"units", "buildings"}) EXPECT_EQ(after[section], before[section]) << section;
  for (const char* field : {"money", "prestige"})
    EXPECT_EQ(after["playerInfo"][field], before["playerInfo"][field]) << field;
  EXPECT_EQ(after["playerInfo"]["gem"], 7);
  EXPECT_EQ(after["scrolls"]["scroll5"]["lv1Count"], 1);

  // The same inside a section that is itself of the right kind: the navy's text is dropped and its
  // old number stays, while the cavalry's 3 is taken.
  BSONObject units = before["units"];
  units["navy"]["own"] = "x";
  units["cavalry"]["own"] = 3;
  units["cavalry"]["star"] = huge;
  units["broArmy"] = BSONObject{{"unitType", huge}, {"own", 1}};
  beat(service::heartbeat, {{"units", units}});
  after = stored();
  EXPECT_EQ(after["units"]["navy"]["own"], before["units"]["navy"]["own"].GetNumber());
  EXPECT_EQ(after["units"]["cavalry"]["own"], 3);
  // One of the long texts alone has 100,000 characters, so a size below 10,000 proves that none of
  // them reaches other players. The limit for the report does the same.
  EXPECT_LT(offeredPlayer(after).Print().size(), 10'000U);
  // Gets Cleo offered to grown, without which the attack would be refused.
  serve(service::getRandomMatch);
  BSONObject report =
      serve(service::normalBattle, {{"mode", "normal"}, {"defenderID", cleo}})["battleFinale"];
  EXPECT_EQ(report["attackerUnits"]["cavalry"]["own"], 3);
  EXPECT_LT(report.Print().size(), 20'000U);
}

}  // namespace
