// How an arena is played: the rules of places and fights, and that nothing depends on how often it is looked at.
#include "engine/Log.h"
#include "server/ArenaView.h"
#include "server/Arenas.h"
#include "server/Realm.h"
#include "server/Versions.h"
#include "tests/shared/TestServer.h"

namespace {

// A land of a rally point and two places, 600 apart, on which nobody stands but those whom a test sends.
struct RTSArenaTest : testing::Test {
  ArenaRules rules{.gameSettings = BSONObject(R"({
        "RTSLocations": {"rally1": {"x": 0, "y": 0}, "mine": {"x": 600, "y": 0, "buffType": "money"},
                         "Throne": {"x": 600, "y": 600, "buffType": "honor"}},
        "RTSControl": {"resBuffBase": 300, "honorBuffBase": 600},
        "RTSPositions": {"king": {"money": 10}, "marshal": {"atk": 10}},
        "pvpControl": {"battleRounds": 20, "extraRoundMin": 5, "s1Rate": 20, "s2Rate": 30, "s3Rate": 45}})"),
                   .row = BSONObject(R"({"arenaType": "World", "everyHours": 8, "openHours": 8})")};
  RTSArena arena;
  // Declared after arena and rules because members are constructed in that order and it is built
  // from both. It keeps working on this arena object when a test assigns a new value to it.
  ArenaGame game{arena, rules};

  RTSArenaTest() { game.begin("test", 24 * kHour); }

  void add(const std::string& player, const std::string& ubid = "") {
    BSONObject units = BSONObject::obj();
    units["cavalry"] = BSONObject(
        R"({"unitPhase": 1, "atk": 13, "health": 365, "atkSpeed": 50, "atkAccuracy": 50, "armor": 0})");
    arena.fighters[player] = {
        .player = {{"playerInfo", BSONObject{{"username", player}, {"nation", "FR"}, {"ubid", ubid}}},
                   {"units", units}}};
  }
  static Troops riders(Value own) {
    Troops troops{};
    troops["cavalry"] = own;
    return troops;
  }
  // Deploys only if refuse gives no reason, so an empty answer means that the march was accepted.
  std::string send(const std::string& player, const std::string& from, const std::string& to, Value own,
                   const std::string& channel = "normal") {
    ArenaGame::Deploy deploy{player, from, to, channel, riders(own)};
    std::string why(game.refuse(deploy));
    if (why.empty()) game.deploy(deploy);
    return why;
  }
  // His riders stand at the place, after a march.
  void settle(const std::string& player, const std::string& place, Value own) {
    // The way from the camp takes no time, or the second send would be refused with noTroops. Two
    // minutes then cover the one minute to the mine.
    EXPECT_EQ(send(player, "camp", "rally1", own), "");
    EXPECT_EQ(send(player, "rally1", place, own), "");
    wait(2 * kMinute);
  }
  void wait(int64_t time) { game.playOn(arena.time + time); }
  // Riders owed back to the player: survivors of a lost fight or of a round that is over, not
  // those who still stand or march.
  Value home(const std::string& player) { return arena.dues[player].troops["cavalry"]; }
};

TEST_F(RTSArenaTest, AFreePlaceIsHeldAndPays) {
  add("Ann");
  ASSERT_EQ(send("Ann", "camp", "rally1", 10), "");
  ASSERT_EQ(send("Ann", "rally1", "mine", 10), "");
  wait(kMinute - 1);
  EXPECT_EQ(arena.places["mine"].holder, "");
  wait(1);
  EXPECT_EQ(arena.places["mine"].holder, "Ann") << "600 units take a minute";
  wait(10 * kMinute);
  // Ten minutes at 100 make 1000, and two tenths on top make 1200. The place goes from 30,000 to
  // 29,000, so the bonus doesn't come out of its stock.
  game.settleIncome("Ann");
  EXPECT_EQ(arena.dues["Ann"].money, 1200) << "100 a minute, and a tenth for the king of each throne";
  EXPECT_EQ(arena.places["mine"].resLeft, 29'000);
  ASSERT_EQ(send("Ann", "mine", "rally1", 10), "");
  EXPECT_EQ(arena.places["mine"].holder, "") << "until the last ones leave";
}

TEST_F(RTSArenaTest, WhoIsNoFriendHasToFight) {
  add("Ann", "b");
  add("Bo", "b");
  add("Cleo");
  settle("Ann", "mine", 10);
  settle("Bo", "mine", 10);
  EXPECT_EQ(arena.places["mine"].fightEnd, 0) << "brothers";
  EXPECT_EQ(arena.places["mine"].standing.size(), 2U);

  ASSERT_EQ(send("Cleo", "camp", "rally1", 1000), "");
  ASSERT_EQ(send("Cleo", "rally1", "mine", 1000), "");
  // Cleo shares no ubid with them, so her arrival starts a fight against one force after the
  // other, in the order in which they came, and Ann can't withdraw from it.
  wait(kMinute);
  EXPECT_EQ(send("Ann", "mine", "rally1", 1), "troopsFight");
  wait(30 * kSecond);
  EXPECT_EQ(arena.places["mine"].holder, "Bo") << "the first one is beaten";
  wait(30 * kSecond);
  EXPECT_EQ(arena.places["mine"].holder, "Cleo");
  EXPECT_LT(home("Ann"), 10);
  EXPECT_LT(home("Bo"), 10);
  EXPECT_EQ(home("Cleo"), 0);

  wait(8 * kHour);
  EXPECT_EQ(arena.places["mine"].holder, "");
  EXPECT_GT(home("Cleo"), 900) << "the round is over";
  EXPECT_EQ(arena.dues["Cleo"].honor, 1);
}

// Bo's brothers were hers, until she left them.
TEST_F(RTSArenaTest, WhoStandsThereAndWaitsToAttackSendsEachRiderOnce) {
  for (const char* player : {"Ann", "Bo", "Cleo"}) add(player);
  RTSArena::Place& mine = arena.places["mine"];
  mine.holder = "Bo";
  // Set by hand, with Ann on both sides of a fight between others. She has 50 riders in each force
  // and sends 30, 40 and 30, so whichever force is drawn on first, one of the sends has to take
  // riders from both.
  mine.standing = {{"Bo", riders(50)}, {"Ann", riders(50)}};
  mine.attackers = {{"Cleo", riders(50)}, {"Ann", riders(50)}};
  mine.fightEnd = arena.time + kHour;
  Value left = 100;
  for (Value sent : {30, 40, 30}) {
    ASSERT_EQ(send("Ann", "mine", "rally1", sent), "");
    left -= sent;
    Value there = 0;
    for (const auto* forces : {&mine.standing, &mine.attackers})
      for (const RTSArena::Force& force : *forces)
        if (force.player == "Ann") there += Troops(force.troops)["cavalry"];
    EXPECT_EQ(there, left);
  }
}

TEST_F(RTSArenaTest, WhatIsRefused) {
  add("Ann", "b");
  add("Cleo");
  ASSERT_EQ(send("Ann", "camp", "rally1", 100), "");
  ASSERT_EQ(send("Cleo", "camp", "rally1", 100), "");
  const std::string channel = RTSArena::channelAt(arena.time);
  // None of these is accepted, so both players keep their 100 riders at rally1 and 101 stays one
  // too many. Cleo is turned away from the open channel because she has no ubid; Ann, who has one,
  // gets through on the same road below.
  struct {
    const char *player, *from, *to;
    Value own;
    std::string channel, why;
  } cases[] = {{"Ann", "camp", "mine", 5, "normal", "rallyFirst"},
               {"Ann", "rally1", "mine", 101, "normal", "noTroops"},
               {"Ann", "rally1", "mine", -5, "normal", "noTroops"},
               {"Ann", "rally1", "mine", 0, "normal", "noTroops"},
               {"Ann", "mine", "Throne", 5, "normal", "noTroops"},
               {"Ann", "rally1", "nowhere", 5, "normal", "noSuchPlace"},
               {"Ann", "rally1", "rally1", 5, "normal", "noSuchPlace"},
               {"Ann", "rally1", "mine", 5, channel, "channelClosed"},
               {"Ann", "rally1", "Throne", 5, "channel1", "channelClosed"},
               {"Cleo", "rally1", "Throne", 5, channel, "channelClosed"}};
  for (const auto& one : cases)
    EXPECT_EQ(send(one.player, one.from, one.to, one.own, one.channel), one.why) << one.from << " " << one.to;

  for (int n = 0; n < RTSArena::kChannelSlots; ++n) {
    EXPECT_EQ(send("Ann", "rally1", "Throne", 1, channel), "");
    wait(kSecond);
  }
  EXPECT_EQ(send("Ann", "rally1", "Throne", 1, channel), "channelFull");
  // Though they set out a second apart, they all arrive together at the channel's end, so none has
  // freed its slot before the last one is refused.
  for (const auto& [id, march] : arena.marches) EXPECT_EQ(march.end, RTSArena::channelEnd(arena.time));
}

// Brothers never fight, so after a day of marches all of their riders are somewhere.
TEST_F(RTSArenaTest, NobodyIsLostOrDoubled) {
  const std::vector<std::string> players{"Ann", "Bo", "Cleo"}, places{"rally1", "mine", "Throne"};
  Random random(7);
  auto any = [&](const auto& all) { return random.oneOf(all); };
  Value sent = 0;
  for (int march = 0; march < 3000; ++march) {
    // Every tenth march brings new riders from the camp, at most 300 times in all. The others only
    // move riders who are already counted, so they add nothing to sent.
    std::string player = any(players), from = march % 10 == 0 ? std::string(kCamp) : any(places);
    if (!arena.fighters.contains(player)) add(player, "b");
    Value own = random.between(1, 50);
    if (send(player, from, any(places), own) == "" && from == kCamp) sent += own;
    wait(random.between(0, kMinute));
    // The record must hold marches under way too, or riders would vanish here. The waits average
    // half a minute, so 3000 marches take about 25 hours and rounds of 8 hours end in between.
    if (march % 100 == 0) arena = readArena(arenaRecord(arena));
  }
  Value found = 0;
  for (const std::string& player : players) found += home(player);
  for (const auto& [id, march] : arena.marches) found += Troops(march.troops)["cavalry"];
  for (const auto& [id, place] : arena.places) {
    EXPECT_TRUE(place.attackers.empty());
    for (const RTSArena::Force& force : place.standing) found += Troops(force.troops)["cavalry"];
  }
  EXPECT_GT(sent, 1000);
  EXPECT_EQ(found, sent);
}

// --- With the server's own tables

struct WorldArenaTest : testing::Test {
  TestServer server;

  // Returns a copy, because the Arenas that the rules come from is gone when this returns.
  static ArenaRules rulesOf(Realm& realm) {
    Arenas arenas(realm);
    return arenas.visit("world1").rules;
  }
};

TEST_F(WorldArenaTest, TheSameSeedGivesTheSameRound) {
  server.with([](Realm& realm) {
    const ArenaRules rules = rulesOf(realm);
    RTSArena once{.seed = 5}, often{.seed = 5};
    const int64_t start = 24 * kHour, end = start + 2 * kHour;
    for (RTSArena* arena : {&once, &often}) ArenaGame(*arena, rules).begin("world1", start);
    ArenaGame(once, rules).playOn(end);
    int taken = 0;
    // Steps of 7 seconds stop 4 short of two hours (1028 times 7 is 7196), hence the last playOn
    // after the loop. Each step makes a new ArenaGame, so whatever the next one needs has to be in
    // the arena itself.
    for (int64_t time = start; time <= end; time += 7 * kSecond) {
      const auto before = often.places;
      ArenaGame(often, rules).playOn(time);
      // Counts a change of holder only where somebody held the place and a fight was on before the
      // step; taking a free place doesn't count.
      for (const auto& [id, place] : before)
        if (!place.holder.empty() && place.fightEnd != 0) taken += often.places[id].holder != place.holder;
      if (time % 13 == 0) often = readArena(arenaRecord(often));  // as after a restart
    }
    ArenaGame(often, rules).playOn(end);
    EXPECT_EQ(arenaRecord(once).Print(), arenaRecord(often).Print());
    auto held =
        std::ranges::count_if(once.places, [](const auto& place) { return !place.second.holder.empty(); });
    EXPECT_GT(held, 10);
    // Nobody was added here, so the game itself brings the 40.
    EXPECT_EQ(once.fighters.size(), 40U);
    EXPECT_GT(taken, 30) << "by force, in two hours";
  });
}

TEST_F(WorldArenaTest, AHandfulHoldsNoPlace) {
  server.with([](Realm& realm) {
    const ArenaRules rules = rulesOf(realm);
    RTSArena arena{.seed = 5};
    ArenaGame game(arena, rules);
    game.begin("world1", 24 * kHour);
    BSONObject units = rules.newUnits;
    units["cavalry"].Merge(rules.unitTable[findUnit("cavalry", 1)->name]);
    arena.fighters["Ann"] = {.player = {{"playerInfo", BSONObject{{"username", "Ann"}}}, {"units", units}}};
    Troops one{};
    one["cavalry"] = 1;
    int places = 0, held = 0;
    for (auto& [id, place] : arena.places) {
      if (isRally(id)) continue;
      place.holder = "Ann";
      place.standing = {{"Ann", one}};
      ++places;
    }
    game.playOn(arena.time + kHour);
    for (const auto& [id, place] : arena.places) held += place.holder == "Ann";
    EXPECT_GT(places, 25);
    // The division rounds down: of 26 places she may keep at most 5, since 26 / 4 is 6.
    EXPECT_LT(held, places / 4) << "after an hour";
  });
}

}  // namespace
