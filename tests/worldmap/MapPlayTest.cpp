// Players press their way over the real-time map, two or three games at once against one server.
#include "battle/BattleRules.h"
#include "battle/Campaign.h"
#include "core/Goods.h"
#include "core/Parcels.h"
#include "core/Sync.h"
#include "server/Call.h"
#include "server/MapLine.h"
#include "server/RTSArena.h"
#include "tests/worldmap/Marcher.h"
#include "ui/PlayerLine.h"

// Declared out here because the same line inside the unnamed namespace would make a different
// class. The tests use it as a template argument and need no more than its name.
class RTSRankUI;

namespace {

const std::string kRally = "rally2", kKano = "9f81d968-9cac-b282-68d4-9c7cbc5df3df",
                  kKinshasa = "d6acfb60-6cf8-aed5-b798-db6d732b8466", kThrone = "Throne";

struct MapPlayTest : testing::Test {
  // The server and the folders outlive the games, which are made inside the tests. A game that is
  // killed can therefore be made again on the same folder and go on from what it had saved there.
  TestServer server;
  TestFolder devices[3];

  // To a moment of the four hours for two of which a nation's arena is open.
  void goTo(int64_t inPeriod) {
    int64_t now = server.with([](Realm& realm) { return realm.time.now(); }) % (4 * kHour);
    // The clock goes forward, if need be into the next period: from 3 h to 1 h it is (4 + 1 - 3) %
    // 4 = 2 h. The added period keeps the difference from falling below zero. Dividing by 1000
    // drops a part of a second, so whoever needs to be past a limit has to ask for a second more.
    server.type("time +" + std::to_string((4 * kHour + inPeriod - now) % (4 * kHour) / 1000) + "s");
  }

  // Sends troops to a place that nobody holds.
  static void takes(Marcher& player, const std::string& place,
                    const std::map<std::string, std::string>& troops) {
    // His own game has to hear first that nobody holds the place. A failed ASSERT leaves this
    // helper alone, and the test that called it goes on.
    ASSERT_TRUE(player.soon([&] { return player.place(place).holder() == MapPlace::Side::nobody; }));
    player.pressPlace(place);
    player.press("RTSLocationMenus/Attack");
    player.press("RTSLocationDeploy/Deploy");
    player.send(troops);
  }

  // From now on only those who play here are on the map. One of them has to have troops there.
  void sendMadePlayersAway(const std::string& uaid = "world1") {
    server.with([&](Realm& realm) {
      // This is a copy of the record in another form. Nothing of what follows counts until it is
      // written back and saved at the end.
      RTSArena arena = readArena(realm.store.read("arenas/*/arena", uaid));
      ASSERT_TRUE(arena.hasRealTroops());
      // The fighters have to be thinned out first, since from here on a made player is whoever is
      // not among them. An empty holder isn't among them either, so a place that nobody holds is
      // reset in the same way, which does no harm.
      std::erase_if(arena.fighters, [](const auto& fighter) { return fighter.second.isMade; });
      auto isMade = [&](const std::string& player) { return !arena.fighters.contains(player); };
      std::erase_if(arena.marches, [&](const auto& march) { return isMade(march.second.player); });
      for (auto& [id, place] : arena.places) {
        for (auto* forces : {&place.standing, &place.attackers})
          std::erase_if(*forces, [&](const RTSArena::Force& force) { return isMade(force.player); });
        // The place begins anew except for what it still has to give and the troops of real
        // players, who may stand where a made player was the holder. The forces were thinned out
        // just above, so no made troops come back with them.
        if (isMade(place.holder)) place = {.resLeft = place.resLeft, .standing = place.standing};
      }
      arena.places[kKano].resLeft = 30'000;  // as when the round began
      arena.seed = 1;                        // the next fights always end in the same way
      arena.draws = 0;
      // The arena is changed here past its usual commands, so both counts have to be raised by
      // hand.
      ++arena.kept;
      ++arena.version;
      realm.store.change("arenas/*/arena", uaid).Set(arenaRecord(arena));
      realm.store.save();
    });
  }
};

TEST_F(MapPlayTest, WhoHasJoinedEntersForNothing) {
  Marcher grown(server, devices[0], grownLogsIn);
  auto openList = [&] {
    grown.press("Menu/BtnBattle");
    grown.press("CtlBattleEntranceUI/ArenaList");
  };
  openList();
  const std::string world = "RTSArenaList/" + grown.text("WorldArena");
  // The row is looked up by its text at each call, and the button is the one that shares a parent
  // with it. The list may have been built anew in between.
  auto enterWorld = [&] { grown.hand.press(*grown.below<Button>(*grown.hand.seek(world)->parent())); };
  enterWorld();
  ASSERT_TRUE(grown.hand.waitFor("RTSJoinConfirmUI"));
  for (const char* seen : {"4,000", "400", "40"})
    EXPECT_NE(grown.hand.screen().find(seen), std::string::npos) << grown.hand.screen();
  const Value points = grown.at("playerInfo.civilizationRes.curPoints");
  // Written into his own game alone. One more level turns 4,000 into 4,500 while the window is
  // open, so it has to follow the data and not what it read when it was opened. The level is put
  // back before he joins.
  grown.i.d.db["buildings"]["barrackLv"].IncNumber(1);  // it is finished while he looks
  grown.hand.advance(0.1);
  EXPECT_TRUE(grown.hand.sees("RTSJoinConfirmUI/4,500"));
  grown.i.d.db["buildings"]["barrackLv"].IncNumber(-1);
  grown.press("RTSJoinConfirmUI/Join");
  ASSERT_TRUE(grown.isIn("world1")) << grown.hand.screen();
  EXPECT_EQ(grown.at("playerInfo.civilizationRes.curPoints"), points - 400);

  grown.press("RTSQuit");
  openList();
  // The press has to wait until the row offers to enter. Before that the same button could still
  // be the one for joining.
  ASSERT_TRUE(grown.soon([&] { return grown.hand.sees("RTSArenaList/" + grown.text("BtnEnter")); }));
  enterWorld();
  ASSERT_TRUE(grown.isIn("world1")) << grown.hand.screen();
  // Compared with the points from before the first entry, so a second payment of 400 would show.
  EXPECT_EQ(grown.at("playerInfo.civilizationRes.curPoints"), points - 400);
}

// The map has a connection of its own, and on a bad line its messages come when others have long been answered.
TEST_F(MapPlayTest, WhatTheMapTellsLateUndoesNoPurchase) {
  Marcher grown(server, devices[0], grownLogsIn);
  ASSERT_TRUE(grown.enters());
  // Being on the map isn't enough. The server's end of the map's own line has to be open too, or
  // the message below would have nobody to go to.
  ASSERT_TRUE(grown.soon([&] {
    return server.with([](Realm& realm) { return MapLine::isOpen(realm, realm.players.find("grown")); });
  }));
  grown.settle();
  const Value gems = grown.i.goods.held(good::gem);
  auto version = [&] { return grown.i.worldMap.arena()["ctl"]["version"].GetNumber(); };
  // A version far ahead of the real ones. Once the game shows just this number, the late message
  // has been taken in and not merely sent.
  const Value next = version() + 1000;
  server.with([&](Realm& realm) {
    MapLine::tell(realm, realm.players.find("grown"),
                  {{"ServiceName", "PatchArena"},
                   {"request", "success"},
                   {"uaid", "world1"},
                   {"version", next},
                   {"serverTime", realm.time.now() - 20 * kSecond},
                   {"updates", DataTree::obj()}});
  });
  ASSERT_TRUE(grown.soon([&] { return version() == next; }));
  // He buys after the message with the old time has come. If that time were taken for the state of
  // his goods, the 10 gems would be back after the next exchange.
  ASSERT_TRUE(grown.i.goods.spend({{good::gem, 10}}, "test"));
  grown.hand.advance(5);
  grown.settle();
  EXPECT_EQ(grown.i.goods.held(good::gem), gems - 10);
  EXPECT_TRUE(grown.hand.sees("RTSQuit")) << "his data were fetched anew" << grown.hand.screen();
}

// What he owns can be pressed beside it, in the city.
TEST_F(MapPlayTest, APanelCoversAllThatLiesBehindIt) {
  Marcher grown(server, devices[0], grownLogsIn);
  auto whyNot = [&](const std::string& words) { return grown.hand.whyNot(*grown.hand.seek(words)); };
  auto& u = grown.hand.find<UIEngine>();
  u.open<RTSRankUI>();
  // whyNot gives an empty text for what can be pressed. The shop lies under the panel's veil,
  // while the resources beside it stay free.
  EXPECT_EQ(whyNot("Menu/" + grown.text("BtnShop")), "covered by Veil");
  EXPECT_EQ(whyNot("CtlResourcePopup"), "");

  ASSERT_TRUE(grown.enters());
  // Asked before the panel is opened, so that the cover found afterwards is the panel's doing.
  EXPECT_EQ(whyNot("RTSQuit"), "");
  u.open<RTSRankUI>();
  EXPECT_EQ(whyNot("RTSQuit"), "covered by Veil");
}

TEST_F(MapPlayTest, WhoIsKilledWhileHeJoinsHasPaidOnceAndIsIn) {
  // Held by a pointer so that the game can be ended in the middle of the test and begun again.
  auto grown = std::make_unique<Marcher>(server, devices[0], grownLogsIn);
  const Value points = grown->at("playerInfo.civilizationRes.curPoints");
  server.with([](Realm& realm) { realm.switches.lose = true; });
  // joinArena gives back a reason when it refuses, so false means that the request is on its way.
  // It has to be underway, and have a second to reach the server, before the game is ended.
  ASSERT_FALSE(grown->i.worldMap.joinArena("world1", "World"));
  ASSERT_TRUE(grown->soon([&] { return grown->i.parcels.isUnderway(service::joinRTSArena); }));
  grown->hand.advance(1);
  grown.reset();
  // The answers have to come through again before the new game starts, since it has to learn from
  // them that it has joined.
  server.with([](Realm& realm) { realm.switches.lose = false; });
  // Without a way to log in, the new game goes on with what the device has kept.
  grown = std::make_unique<Marcher>(server, devices[0]);
  ASSERT_TRUE(grown->soon([&] { return grown->i.worldMap.playerArenas.HasField("world1"); }));
  EXPECT_EQ(grown->at("playerInfo.civilizationRes.curPoints"), points - 400);
  EXPECT_FALSE(grown->hand.sees("RTSQuit")) << "he stays where he is";
  // The && keeps him from sending troops when he couldn't enter.
  EXPECT_TRUE(grown->enters() && grown->sends("camp", kRally, {{"lightInfantry", 1}}));
}

// The server alone counts the honour, and hears of the payment before it hears what it was for.
TEST_F(MapPlayTest, WhoIsKilledWhileHeJoinsForHonorHasPaidItOnce) {
  constexpr Value kPrice = 40;
  auto grown = std::make_unique<Marcher>(server, devices[0], grownLogsIn);
  // Reads the server's own record. The game takes the price off its own count at once, so the two
  // have to be compared to see whether a payment was counted twice or lost.
  auto honorOnServer = [&] {
    return server.with([](Realm& realm) {
      FieldView player = realm.store.read(record::player, realm.players.find("grown"));
      return player["battles"]["gloryMedals"].GetNumber();
    });
  };
  const Value honor = honorOnServer();
  // What he has paid is on his disk, and nothing of it has left.
  auto joinAndDie = [&](const char* uaid, const char* later = "time +1s") {
    grown->settle();
    const Value before = honorOnServer();
    // The server is stopped before he joins, so the payment can't leave. The game must already
    // show 40 less, and is then ended with the request still open. A failed ASSERT in here ends
    // this step and not the whole test.
    server.stop();
    ASSERT_FALSE(grown->i.worldMap.joinArena(uaid, "NationWar"));
    grown->hand.advance(1);
    ASSERT_EQ(grown->i.goods.held(good::honor), before - kPrice);
    grown.reset();
    server.start();
    // The clock moves before the new game reports, so that its payment arrives as an old one.
    server.type(later);
    grown = std::make_unique<Marcher>(server, devices[0]);
    ASSERT_TRUE(grown->soon([&] { return !grown->i.parcels.isUnderway(service::joinRTSArena); }));
    grown->settle();
    EXPECT_EQ(grown->i.goods.held(good::honor), honorOnServer());
  };
  joinAndDie("war1");
  EXPECT_TRUE(grown->i.worldMap.playerArenas.HasField("war1"));
  EXPECT_EQ(honorOnServer(), honor - kPrice);
  // The closed arena refuses him, so the 40 come back: from H - 40 he pays down to H - 80 and has
  // H - 40 again. The last round does the same two days later.
  joinAndDie("closed");
  EXPECT_EQ(honorOnServer(), honor - kPrice) << "he got back what he paid for nothing";
  joinAndDie("closed", "time +2d");
  EXPECT_EQ(honorOnServer(), honor - kPrice) << "also when his payment is nearly forgotten";
}

// Such a server takes nothing with the request. It knows what it is told by itself, and not the heartbeats' account of
// it.
struct PlainMapTest : MapPlayTest {
  PlainMapTest() {
    server.speakPlainly();
    server.with([](Realm& realm) {
      for (const Service* service : {&service::joinRTSArena, &service::rtsDeploy}) {
        auto& work = realm.services[service->name];
        // work refers to the very entry that is replaced here, so the former service has to be
        // copied into the new one. A reference would make it call itself without end.
        work = [real = work](Call& call) {
          // Both have to be taken before the real service runs, because they are put back after
          // it. The request still does its work in the arena, but leaves no trace in the player's
          // record, and of his account the syncKeys are as before.
          const BSONObject player = call.player(),
                           account = call.realm.store.read(record::account, call.uuid);
          BSONObject answer = real(call);
          call.changePlayer().Set(player);
          call.realm.store.change(record::account, call.uuid)["syncKeys"] = account["syncKeys"];
          return answer;
        };
      }
      for (const char* field : {"spentHonor", "syncKeys"}) hearNothingOf(realm, field);
    });
  }
};

TEST_F(PlainMapTest, HonorIsPaidOnce) {
  Marcher grown(server, devices[0], grownLogsIn);
  const Value honor = grown.i.goods.held(good::honor);
  ASSERT_TRUE(grown.joins("war1", "NationWar"));
  // A second exchange, in case the price is taken again only after the first one is answered.
  for (int n = 0; n < 2; ++n) grown.settle();
  EXPECT_EQ(grown.i.goods.held(good::honor), honor - 40);
}

TEST_F(PlainMapTest, TroopsWhoseMarchHadNoAnswerLeaveOnce) {
  auto grown = std::make_unique<Marcher>(server, devices[0], grownLogsIn);
  ASSERT_TRUE(grown->joins());
  grown->settle();
  // Counted after joining and before the march, so that the 50 are the whole difference.
  const Value archers = grown->camp();
  server.with([](Realm& realm) { realm.switches.lose = true; });
  ASSERT_TRUE(grown->sends("camp", kRally, {{"lightInfantry", 50}}));
  grown->hand.advance(1);
  grown.reset();
  server.with([](Realm& realm) { realm.switches.lose = false; });
  grown = std::make_unique<Marcher>(server, devices[0]);
  // The march is settled before anything is counted. Otherwise the 50 could be gone from the game
  // while the server still had to hear of them.
  ASSERT_TRUE(grown->soon([&] { return !grown->i.parcels.isUnderway(service::rtsDeploy); }));
  grown->settle();
  EXPECT_EQ(grown->camp(), archers - 50);
  // The server's record is asked as well, because the game alone could show the right number while
  // the two disagree.
  const Value known = server.with([](Realm& realm) {
    FieldView player = realm.store.read(record::player, realm.players.find("grown"));
    return player["units"]["lightInfantry"]["own"].GetNumber();
  });
  EXPECT_EQ(known, archers - 50);
}

TEST_F(MapPlayTest, AnArmyThatFightsStaysInTheCamp) {
  Marcher grown(server, devices[0], grownLogsIn);
  ASSERT_TRUE(grown.joins() && grown.sends("camp", kRally, {{"lightInfantry", 5}}));
  // What leaves the camp as lightInfantry stands on the map under the name his nation gives it,
  // for him Crossbowman.
  ASSERT_TRUE(grown.soon([&] { return grown.troopsAt(kRally) == 5; }));
  BattleRules& battle = grown.i.battle;
  ASSERT_FALSE(battle.search.begin(attack::campaign));
  // The attack needs an enemy, so the search has to have found one first.
  ASSERT_TRUE(grown.soon([&] { return battle.search.mode(); }));
  ASSERT_FALSE(battle.attacks.attack());
  WorldMapRules::Deployment march{
      .sourceCity = "camp", .targetCity = kRally, .units = {{"lightInfantry", 5}}};
  EXPECT_EQ(grown.i.worldMap.deploy(march).key, "BattleNeedWait");
  // Those at the rally left the camp before the battle began, so the refusal above must not reach
  // them.
  EXPECT_TRUE(grown.sends(kRally.c_str(), kKano, {{"Crossbowman", 5}})) << "those are not in the battle";
  server.type("time +10s");
  ASSERT_TRUE(grown.soon([&] { return !battle.attacks.whyNotMarch(); }));
  // The very march that was refused is taken once the battle is over, so nothing but the battle
  // stood in its way.
  EXPECT_FALSE(grown.i.worldMap.deploy(march));
}

TEST_F(MapPlayTest, TheArenasFollowWhileHeLooks) {
  Marcher grown(server, devices[0], grownLogsIn);
  auto answer = [&](std::function<BSONObject(Call&)> how) {
    // Puts the given answer in the service's place and hands back the former one, with which the
    // test later restores it.
    return server.with(
        [&](Realm& realm) { return std::exchange(realm.services[service::initRTSData.name], how); });
  };
  goTo(kHour);
  auto usual = answer([](Call&) { return failed("TryLater"); });
  const std::string loading = "CtlBattleEntranceUI/" + grown.text("DownloadingData");
  grown.press("Menu/BtnBattle");
  grown.hand.advance(1);
  EXPECT_TRUE(grown.hand.sees(loading));
  answer(usual);
  // Long enough for the game to ask again by itself. Nothing is pressed in between, so the list
  // must come from that.
  grown.hand.advance(32);
  EXPECT_FALSE(grown.hand.sees(loading)) << "a refusal isn't the last word";

  grown.press("CtlBattleEntranceUI/ArenaList");
  const std::string row = "RTSArenaList/" + grown.text("NationArena") + " (" + grown.text("FR") + ")";
  // Looked up anew at each use, since the rows may be replaced while the list follows the server.
  auto join = [&]() -> Button& { return *grown.below<Button>(*grown.hand.find<Text>(row).parent()); };
  ASSERT_TRUE(grown.hand.waitFor(row)) << grown.hand.screen();
  grown.hand.press(join());
  ASSERT_TRUE(grown.hand.waitFor("RTSJoinConfirmUI"));
  EXPECT_EQ(grown.hand.whyNot(grown.hand.find<Button>("RTSJoinConfirmUI/Join")), "");
  // One second past the two hours. The confirmation is still open from when the arena was, so the
  // press on Join has to be refused and not let him in.
  goTo(2 * kHour + 1000);
  grown.hand.advance(32);
  grown.press("RTSJoinConfirmUI/Join");
  EXPECT_TRUE(grown.toasts("arenaClosed")) << grown.hand.screen();
  grown.hand.key(Key::escape);
  ASSERT_TRUE(grown.hand.waitFor(row)) << grown.hand.screen();
  EXPECT_FALSE(join().shown()) << "it tells when it opens again";
}

// It costs nothing, and is open for two of every four hours.
TEST_F(MapPlayTest, ANationsArenaCloses) {
  Marcher grown(server, devices[0], grownLogsIn);
  goTo(kHour);
  ASSERT_TRUE(grown.joins("nationFR", "Nation")) << grown.hand.screen();
  // A window of the place is left open, to see that it goes away with the map when the arena
  // closes.
  grown.pressPlace(kKano);
  grown.press("RTSLocationMenus/BtnInfo");
  goTo(2 * kHour + 1000);
  EXPECT_TRUE(grown.soon([&] { return grown.hand.sees(grown.text("arenaClosed")); }));
  EXPECT_TRUE(grown.soon([&] { return grown.hand.sees("Menu/" + grown.text("BtnBattle")); }));
  EXPECT_FALSE(grown.hand.sees("RTSLocationInfo"));
  grown.press("Menu/BtnBattle");
  grown.press("CtlBattleEntranceUI/ArenaList");
  ASSERT_TRUE(grown.soon([&] { return grown.i.worldMap.countdownArenas.HasField("FR"); }));
  const Value opens = grown.i.worldMap.countdownArenas["FR"].GetNumber();
  // At two hours of the four the next opening is 4 - 2 = 2 hours away. A minute either way allows
  // for the time the test itself has taken.
  EXPECT_NEAR(static_cast<double>(opens - grown.i.d.serverTime), 2 * kHour, 60'000);
}

// A march, a place that pays, an attack on it, and the end of the round.
TEST_F(MapPlayTest, APlaceIsHeldUntilSomebodyStrongerComes) {
  Marcher grown(server, devices[0], grownLogsIn), cleo(server, devices[1], logsIn("Cleo"));
  ASSERT_TRUE(grown.joins() && cleo.joins());
  grown.pressPlace(kRally);
  grown.press("RTSLocationMenus/Deploy");
  grown.send({{"Crossbowman", "100"}, {"Spearman", "80"}});
  ASSERT_TRUE(
      grown.soon([&] { return grown.troopsAt(kRally) == 100 && grown.troopsAt(kRally, "Spearman") == 80; }));
  // He had 150 and 120 in the camp, so 50 and 40 are left after 100 and 80 have gone. Their sum of
  // 270 is what the losses are measured by at the end.
  EXPECT_EQ(grown.camp(), 50);
  EXPECT_EQ(grown.camp("heavyInfantry"), 40);
  sendMadePlayersAway();
  takes(grown, kKano, {{"Crossbowman", "100"}, {"Spearman", "80"}});
  ASSERT_TRUE(cleo.soon([&] { return cleo.place(kKano).city()["marchData"].Count() == 1; }));
  ASSERT_TRUE(grown.soon([&] { return grown.hand.sees("RTSLocationDeploy/grown"); }))
      << "his march is listed: " << grown.hand.screen();
  grown.closePopup();
  // The picture of troops at a place may be missing or merely hidden, and both mean that it isn't
  // marked.
  auto isMarked = [&](const std::string& id) {
    auto* troops = Marcher::below<Image>(*grown.hand.find<RTSMap>().location(id));
    return troops && troops->shown();
  };
  EXPECT_FALSE(isMarked(kRally)) << "all have left";
  server.type("time +70s");
  ASSERT_TRUE(grown.soon([&] { return grown.place(kKano).domeColour() == "green"; }));
  EXPECT_TRUE(isMarked(kKano));
  ASSERT_TRUE(cleo.soon([&] { return cleo.place(kKano).ownerInfo()["username"] == "grown"; }));
  EXPECT_EQ(grown.place(kKano).bonus(), "+100 /" + grown.text("Min"));

  const Value money = grown.at("playerInfo.money.curPoints");
  server.type("time +11m");
  // The place pays 100 a minute, so ten full minutes of the eleven are enough for 1000.
  EXPECT_TRUE(grown.soon([&] { return grown.at("playerInfo.money.curPoints") >= money + 1000; }));

  // She comes with many more.
  cleo.i.d.db["units"]["lightInfantry"]["own"] = 300;
  // The number was changed in her game alone. The server has to hear of it before it lets so many
  // march.
  cleo.i.sync.setUnits();
  ASSERT_TRUE(cleo.sends("camp", kRally, {{"lightInfantry", 300}}));
  // Her troops have another name on the map than in the camp, so the march below takes the name
  // from what stands at the rally.
  auto atRally = [&] { return getPlayerCityTroops(cleo.i.worldMap.arena(), kRally)["units"]; };
  ASSERT_TRUE(cleo.soon([&] { return atRally().Count() == 1; })) << cleo.hand.screen();
  cleo.pressPlace(kKano);
  cleo.press("RTSLocationMenus/Attack");
  cleo.press("RTSLocationDeploy/Deploy");
  cleo.send({{atRally()[0].key(), "300"}});
  ASSERT_TRUE(grown.soon([&] { return grown.place(kKano).city()["marchData"].Count() == 1; }));
  server.type("time +70s");
  for (Marcher* player : {&grown, &cleo})
    EXPECT_TRUE(player->soon([&] { return player->place(kKano).fighting() == MapPlace::Side::player; }));
  // sends does no more than press its way through. The refusal shows in what the game then says,
  // because troops in a fight can't leave.
  ASSERT_TRUE(grown.sends(kKano.c_str(), kRally, {{"Crossbowman", 10}}));
  EXPECT_TRUE(grown.soon([&] { return grown.hand.sees(grown.text("troopsFight")); }));
  server.type("time +30s");
  for (Marcher* player : {&grown, &cleo})
    EXPECT_TRUE(player->soon([&] { return player->place(kKano).ownerInfo()["username"] == "Cleo"; }));
  // Either kind may have survived, so one of the two has to be more than what stayed behind.
  EXPECT_TRUE(grown.soon([&] { return grown.camp() > 50 || grown.camp("heavyInfantry") > 40; }))
      << "who is left is home";
  EXPECT_LT(grown.camp() + grown.camp("heavyInfantry"), 270);

  const Value honor = cleo.at("battles.gloryMedals");
  server.type("time +8h");
  // She had sent all 300 from the camp, so what is there now has come back from the map.
  EXPECT_TRUE(cleo.soon([&] { return cleo.camp() > 100; })) << "the round is over";
  EXPECT_TRUE(cleo.soon([&] { return cleo.at("battles.gloryMedals") == honor + 1; }));
  EXPECT_TRUE(grown.soon([&] { return grown.place(kKano).ownerInfo()["username"] != "Cleo"; }));
}

// Of such a server he has to ask what others tell him.
TEST_F(MapPlayTest, TheMapIsPlayedWithAnyServer) {
  server.speakPlainly();
  Marcher grown(server, devices[0], grownLogsIn);
  grown.press("Menu/BtnBattle");
  grown.press("CtlBattleEntranceUI/ArenaList");
  const std::string world = "RTSArenaList/" + grown.text("WorldArena");
  ASSERT_TRUE(grown.hand.waitFor(world)) << grown.hand.screen();
  grown.hand.press(*grown.below<Button>(*grown.hand.seek(world)->parent()));
  // The 40 players have to be shown before he joins, though this server tells of them in its own
  // way.
  ASSERT_TRUE(grown.hand.waitFor("RTSJoinConfirmUI/" + grown.i.lng.getText("ArenaPlayers", {"40"})))
      << grown.hand.screen();
  EXPECT_FALSE(grown.hand.sees(grown.text("ArenaEmpty")));
  grown.press("RTSJoinConfirmUI/Join");
  ASSERT_TRUE(grown.isIn("world1")) << grown.hand.screen();

  grown.i.worldMap.hearsChanges = true;  // he doesn't ask: the answer alone brings his troops there
  grown.pressPlace(kRally);
  grown.press("RTSLocationMenus/Deploy");
  grown.send({{"Crossbowman", "100"}, {"Spearman", "80"}});
  ASSERT_TRUE(grown.soon([&] { return grown.troopsAt(kRally) == 100; })) << grown.hand.screen();
  // He asks again from here on. What follows is done by the server's clock and by other hands, and
  // no answer of his own would tell him.
  grown.i.worldMap.hearsChanges = false;
  EXPECT_EQ(grown.camp(), 50);
  sendMadePlayersAway();
  takes(grown, kKano, {{"Crossbowman", "100"}, {"Spearman", "80"}});
  // Read from his own part of the place, where his marches are kept.
  ASSERT_TRUE(grown.soon([&] { return grown.place(kKano).player()["marchData"].Count() == 1; }));
  EXPECT_EQ(grown.troopsAt(kRally), 0);
  grown.closePopup();
  server.type("time +70s");
  ASSERT_TRUE(grown.soon([&] { return grown.place(kKano).domeColour() == "green"; }));
  EXPECT_EQ(grown.troopsAt(kKano), 100);

  grown.press("RTSDrawerButton/Button");
  grown.press("RTSDrawerButton/Throne");
  ASSERT_TRUE(grown.hand.waitFor("RTSThroneUI/" + grown.text("kingTitle"))) << grown.hand.screen();
  EXPECT_FALSE(grown.hand.sees(grown.text("NoCandidates")));
  grown.closePopup();
  grown.press("RTSQuit");
  // The rank list is shown for a war of nations, so he has to leave the first arena and join
  // another.
  ASSERT_TRUE(grown.joins("war1", "NationWar"));
  grown.press("RTSDrawerButton/Button");
  grown.press("RTSDrawerButton/BtnRank");
  EXPECT_TRUE(grown.hand.waitFor("RTSRankUI::RTSNationWarItem/" + grown.text("JP"))) << grown.hand.screen();
}

TEST_F(MapPlayTest, BrothersArriveTogether) {
  Marcher alba(server, devices[0], logsIn("Alba")), bo(server, devices[1], logsIn("Bo")),
      cleo(server, devices[2], logsIn("Cleo"));
  const Value honor = alba.at("battles.gloryMedals");
  for (Marcher* player : {&alba, &bo, &cleo}) ASSERT_TRUE(player->joins("war1", "NationWar"));
  EXPECT_EQ(alba.at("battles.gloryMedals"), honor - 15);
  for (Marcher* player : {&alba, &bo}) {
    ASSERT_TRUE(player->sends("camp", kRally, {{"heavyInfantry", 50}}));
    ASSERT_TRUE(player->soon([&] { return player->i.worldMap.unitsAt(kRally).Count() == 1; }));
  }
  // Both brothers must have troops at the rally by now, for without real troops there the helper
  // stops before it changes anything.
  sendMadePlayersAway("war1");

  takes(alba, kKano, {{"Swordsman", "20"}});
  ASSERT_TRUE(alba.soon([&] { return alba.place(kKano).player()["marchData"].Count() == 1; }));
  alba.closePopup();
  server.type("time +70s");
  // The same place is a brother's for Bo and a stranger's for Cleo, and the menus below have to
  // offer defence to one and attack to the other.
  ASSERT_TRUE(bo.soon([&] { return bo.place(kKano).domeColour() == "blue"; }));
  ASSERT_TRUE(cleo.soon([&] { return cleo.place(kKano).holder() == MapPlace::Side::other; }));
  bo.pressPlace(kKano);
  EXPECT_TRUE(bo.hand.sees("RTSLocationMenus/" + bo.text("Defense")));
  cleo.pressPlace(kKano);
  EXPECT_TRUE(cleo.hand.sees("RTSLocationMenus/" + cleo.text("Attack")));

  // Each ten minutes a channel begins.
  const int64_t now = server.with([](Realm& realm) { return realm.time.now(); });
  // The division drops a part of a second and the added one makes up for it, so the clock ends
  // just past the channel's end. With 329.5 s to go it moves by 330.
  server.type("time +" + std::to_string((RTSArena::channelEnd(now) - now) / 1000 + 1) + "s");
  for (Marcher* player : {&alba, &bo})
    ASSERT_TRUE(player->soon([&] {
      // The new channel starts where the former one ended. It is counted from the time read before
      // the clock was moved, which is why now is kept.
      return player->place(kThrone).bro()["marchChannels"][0]["startTime"] == RTSArena::channelEnd(now);
    }));
  auto openWays = [&](Marcher& player) {
    player.pressPlace(kThrone);
    player.press("RTSLocationMenus/Attack");
  };
  for (Marcher* player : {&alba, &bo}) {
    openWays(*player);
    // The lower one is the brotherhood's.
    const std::string slots = player == &alba ? "\"5/5\"" : "\"4/5\"";
    ASSERT_TRUE(player->soon([&] { return player->hand.screen().find(slots) != std::string::npos; }));
    player->press("RTSLocationDeploy/Deploy");
    player->send({{"Swordsman", "20"}});
    ASSERT_TRUE(player->soon([&] { return player->place(kThrone).player()["marchData"].Count() == 1; }))
        << player->hand.screen();
    player->closePopup();
    // Bo sets out two minutes after Alba. Both are still in the same channel, so their marches
    // have to end at the same moment.
    server.type("time +2m");
  }
  auto end = [&](Marcher& player) {
    return player.place(kThrone).player()["marchData"][0]["channelMarchEnd"].GetNumber();
  };
  EXPECT_EQ(end(alba), end(bo));
  // About four minutes of the channel have passed, so eight more bring the clock past its ten.
  server.type("time +8m");
  ASSERT_TRUE(cleo.soon([&] { return cleo.place(kThrone).holder() == MapPlace::Side::other; }));
  EXPECT_TRUE(bo.soon([&] { return bo.place(kThrone).bro()["deployData"].Count() == 1; }))
      << "both are there";
}

TEST_F(MapPlayTest, WhoHoldsPlacesHasAPosition) {
  Marcher grown(server, devices[0], grownLogsIn), cleo(server, devices[1], logsIn("Cleo"));
  std::pair<Marcher*, std::string> holders[] = {{&grown, kKano}, {&cleo, kThrone}};
  for (auto& [player, place] : holders) {
    ASSERT_TRUE(player->joins());
    // Both get the same small army, so that all of it goes to the rally and from there to the
    // place to be held.
    player->i.d.db["units"]["heavyInfantry"]["own"] = 20;
    player->i.sync.setUnits();
    ASSERT_TRUE(player->sends("camp", kRally, {{"heavyInfantry", 20}}));
    ASSERT_TRUE(player->soon([&] { return player->i.worldMap.unitsAt(kRally).Count() == 1; }));
  }
  // This has to come after both have arrived at the rally, since their troops must be in the arena
  // when the others are taken out of it.
  sendMadePlayersAway();
  for (auto& [player, place] : holders) {
    ASSERT_TRUE(player->soon([&] { return player->place(place).holder() == MapPlace::Side::nobody; }));
    // The two have different names for the unit, so it is taken from what stands at the rally.
    ASSERT_TRUE(player->sends(kRally.c_str(), place, {{player->i.worldMap.unitsAt(kRally)[0].key(), 20}}));
    ASSERT_TRUE(player->soon([&] { return player->i.worldMap.unitsAt(kRally).Count() == 0; }))
        << player->hand.screen();
  }
  server.type("time +70s");
  for (auto& [player, place] : holders)
    ASSERT_TRUE(player->soon([&] { return player->place(place).holder() == MapPlace::Side::player; }));

  auto openThrones = [](Marcher& player) {
    player.press("RTSDrawerButton/Button");
    player.press("RTSDrawerButton/Throne");
  };
  openThrones(grown);
  openThrones(cleo);
  // The holder of a position stands beside its title.
  auto holderOf = [](Marcher& player, std::string_view position) {
    // The title is found first, and the line of the player beside it under the same parent. Its
    // first text is the name. While the page isn't there yet the result is empty, so a caller can
    // wait for it.
    Node* row = player.hand.seek("RTSThronesPage/" + player.text(position));
    auto* line = row ? player.below<PlayerLine>(*row->parent()) : nullptr;
    return line ? player.below<Text>(*line)->words() : "";
  };
  // Cleo holds the throne and is king, and he holds a lesser place and is marshal. Both games have
  // to tell it alike.
  EXPECT_TRUE(cleo.soon([&] { return holderOf(cleo, "marshalTitle") == "grown"; })) << cleo.hand.screen();
  EXPECT_EQ(holderOf(grown, "kingTitle"), "Cleo");
  grown.press("RTSThroneUI/OwnPositions");
  EXPECT_TRUE(grown.hand.waitFor(grown.text("AtkBonus") + " +10%")) << grown.hand.screen();
  EXPECT_TRUE(grown.hand.sees("RTSSelfPositionPage/" + grown.text("World"))) << "it is under that throne";

  // He leaves while nobody hears of it.
  server.type("hush map 2");
  ASSERT_TRUE(grown.sends(kKano.c_str(), kRally, {{grown.i.worldMap.unitsAt(kKano)[0].key(), 20}}));
  // A position without a holder is shown as two strokes. She has to find out although the news was
  // held back.
  EXPECT_TRUE(cleo.soon([&] { return holderOf(cleo, "marshalTitle") == "- -"; })) << cleo.hand.screen();
  auto isSame = [&] { return grown.i.worldMap.arena()["thrones"] == cleo.i.worldMap.arena()["thrones"]; };
  EXPECT_TRUE(grown.soon(isSame));
}

// Killed, cut off or without an answer at any moment.
TEST_F(MapPlayTest, TroopsAreAlwaysSomewhereOnce) {
  // What each of the two starts with in the camp. They are brothers and the made players are sent
  // away, so nobody fights and not one soldier may be lost or counted twice.
  constexpr Value kAll = 160;
  struct {
    WayIn how;
    std::unique_ptr<Marcher> game;
  } players[] = {{logsIn("Alba")}, {logsIn("Bo")}};
  auto start = [&](size_t n, bool isNew) {
    players[n].game = std::make_unique<Marcher>(server, devices[n], isNew ? players[n].how : nullptr);
    Marcher& player = *players[n].game;
    // An order left from before the end of the game has to be settled before he enters again, or
    // the next march would start from numbers that may still change.
    ASSERT_TRUE(player.soon([&] { return !player.i.parcels.isUnderway(service::rtsDeploy); }));
    ASSERT_TRUE(isNew ? player.joins("war1", "NationWar") : player.enters("war1"));
  };
  for (size_t n : {0, 1}) start(n, true);
  // One soldier on the map is enough to have real troops there before the others are sent away.
  ASSERT_TRUE(players[0].game->sends("camp", kRally, {{"heavyInfantry", 1}}));
  ASSERT_TRUE(Marcher::soon([&] { return players[0].game->troopsAt(kRally, "Swordsman") == 1; }));
  sendMadePlayersAway("war1");

  const std::vector<std::string> places{kRally, kKano, kKinshasa, kThrone};
  // The seed is fixed, so each run draws the same marches and the same troubles. A draw added or
  // left out below changes all that come after it.
  Random random(11);
  for (int march = 0; march < 24; ++march) {
    size_t n = static_cast<size_t>(random.below(2));
    Marcher& player = *players[n].game;
    const bool fromCamp = random.below(3) == 0;
    // From the camp they go to the rally. Otherwise both ends are drawn, so a march may lead to
    // where it began or start where he has nobody. Such an order may fail, which is why its result
    // isn't looked at.
    const std::string from = fromCamp ? "camp" : places[static_cast<size_t>(random.below(4))],
                      to = fromCamp ? kRally : places[static_cast<size_t>(random.below(4))];
    // 0 lets the march pass, 1 loses the answer and ends the game, 2 cuts the map's line, and 3
    // ends the game with the answers coming through.
    const int trouble = static_cast<int>(random.below(4));
    server.with([&](Realm& realm) { realm.switches.lose = trouble == 1; });
    if (trouble == 2) server.type("cut map");
    player.sends(from.c_str(), to, {{fromCamp ? "heavyInfantry" : "Swordsman", random.between(1, 20)}});
    // From 0 to 0.9 seconds, so that the trouble strikes at different moments of the exchange.
    player.hand.advance(static_cast<double>(random.below(10)) / 10);
    // Answers have to come again before a game is restarted, since its start waits for the open
    // order to be settled.
    server.with([](Realm& realm) { realm.switches.lose = false; });
    if (trouble == 1 || trouble == 3) {
      players[n].game.reset();
      start(n, false);
    }
    server.type("time +" + std::to_string(random.below(90)) + "s");
  }
  // Longer than a whole channel of ten minutes, so that even the marches to the throne have
  // arrived.
  server.type("time +20m");
  for (const auto& [how, game] : players) {
    auto found = [&, &player = *game] {
      Value all = player.camp("heavyInfantry");
      // In the camp they count as heavyInfantry and on the map as Swordsman, so both names are
      // needed for the sum.
      for (const std::string& place : places) all += player.troopsAt(place, "Swordsman");
      return all;
    };
    // The sum alone could be right for a moment while an order is still open, so the game also
    // must not be waiting for anything.
    EXPECT_TRUE(Marcher::soon([&] { return found() == kAll && !game->i.shell.waiting(); })) << found();
    // Some have to be out on the map. Otherwise a game in which no march had ever worked would
    // pass as well.
    EXPECT_LT(game->camp("heavyInfantry"), kAll);
  }
}

}  // namespace
