// Whom the server offers, and what it refuses. The requests come as from devices in use.
#include "combat/Army.h"
#include "combat/Offer.h"
#include "server/Brotherhoods.h"
#include "server/Call.h"
#include "server/Examples.h"
#include "server/MadeOpponents.h"
#include "server/Nation.h"
#include "server/Offers.h"
#include "tests/shared/TestServer.h"

namespace {

// Calls the services inside the realm, without a connection. The examples grown, Cleo and Alba are
// settled when a test first names them, and what find and attack do stays in the records for the
// calls that follow.
struct MatchesTest : testing::Test {
  TestServer server;

  // Nearly all helpers come through here, so an example is settled many times in one test. The
  // tests count on this leaving alone what they have changed in the record meanwhile.
  std::string uuid(const std::string& name) {
    return server.with([&](Realm& realm) {
      settleExample(realm, name);
      return realm.players.find(name);
    });
  }
  // The session's ID is written to the account before the call, so that the request comes from the
  // session the account knows. Who asks is told by the call's uuid, not by the body.
  BSONObject ask(const std::string& name, const Service& service, const BSONObject& body = {}) {
    std::string who = uuid(name);
    return server.with([&](Realm& realm) {
      Session session{.id = "s"};
      realm.store.change(record::account, who)["session"] = session.id;
      Call call{.realm = realm, .body = body, .session = session, .address = "", .uuid = who};
      return realm.services.at(service.name)(call);
    });
  }
  // The players among those whom he is offered, and how many others there are.
  std::set<std::string> find(const std::string& name, const BSONObject& body = {}) {
    BSONObject answer = ask(name, service::getRandomMatch, body);
    std::set<std::string> players;
    made.clear();
    for (auto [id, player] : FieldView(answer)["oppPlayers"])
      if (isMadeOpponent(id))
        made.push_back({id, player});
      else if (id != "validUntil")
        players.insert(player["playerInfo"]["username"].text());
    return players;
  }
  // A battle is known by its syncKey. The same player with the same key gets his old answer again,
  // so a test that wants a second battle must give another key. The attackerID is wrong on
  // purpose.
  BSONObject attack(const std::string& name, const std::string& whom, const std::string& key = "k",
                    std::string_view mode = "normal") {
    return ask(name, service::normalBattle,
               {{"mode", mode}, {"defenderID", whom}, {"attackerID", "somebody else"}, {"syncKey", key}});
  }
  // Returns a copy, which a test can compare with a later state. The name doesn't hide the
  // namespace: before :: C++ looks only for namespaces, types and templates, so record::player
  // still means the constant.
  BSONObject record(std::string_view kind, const std::string& name) {
    std::string who = uuid(name);
    return server.with([&](Realm& realm) { return BSONObject(realm.store.read(kind, who)); });
  }
  // A twin of the player, who is as strong and so finds the same ones.
  void addTwin(const std::string& name, const std::string& of) {
    std::string original = uuid(of);
    server.with([&](Realm& realm) {
      std::string twin = realm.players.make({.name = name, .password = "x", .permKey = "", .memKey = 1});
      realm.store.change(record::player, twin).Set(realm.store.read(record::player, original));
      // Set has brought the original's username along, so the twin's own name must be written
      // after it.
      realm.store.change(record::player, twin)["playerInfo"]["username"] = name;
    });
  }
  // Filled by find and emptied at its next call, which also ends references into it.
  std::vector<std::pair<std::string, BSONObject>> made;
};

using Names = std::set<std::string>;

TEST_F(MatchesTest, NobodyIsOfferedToTwoAtOnce) {
  // One player and four made opponents: five are offered, and made ones fill the places for which
  // no player is found.
  EXPECT_EQ(find("grown"), Names{"Cleo"});
  EXPECT_EQ(made.size(), 4U);
  addTwin("Twin", "grown");
  EXPECT_EQ(find("Twin"), Names{"grown"}) << "Cleo is held, and nobody finds himself";
  EXPECT_EQ(find("grown"), (Names{"Cleo", "Twin"})) << "the answer that named her may be lost";
}

TEST_F(MatchesTest, MadeOpponentsAreNoEasyPrey) {
  const std::string grown = uuid("grown");
  // One soldier and none at all: an army worth next to nothing must not bring opponents worth
  // nothing, so leastWorth sets a floor.
  for (Value soldiers : {1, 0}) {
    Value least = 0;
    server.with([&](Realm& realm) {
      Field player = realm.store.change(record::player, grown);
      for (std::string_view type : kUnitTypes) player["units"][type]["own"] = 0;
      player["units"]["heavyInfantry"]["own"] = soldiers;
      least = leastWorth(realm, player);
    });
    EXPECT_GT(least, 1000);
    // A winRate of 0 asks for the weakest opponents, which is where the floor counts.
    find("grown", {{"winRate", 0}});
    EXPECT_EQ(made.size(), 5U);
    // An army consists of whole soldiers and can fall a little short of the worth aimed at, so a
    // tenth is allowed: for a floor of 2000 it must be worth more than 1800.
    for (const auto& [id, opponent] : made)
      EXPECT_GT(calcArmyValue(opponent["units"]), least * 9 / 10) << "whole soldiers";
  }
  // Who has no barrack yet meets recruits.
  server.with([&](Realm& realm) {
    Field player = realm.store.change(record::player, grown);
    player["buildings"]["barrackLv"] = 0;
    player["units"] = realm.tables["newPlayer"]["units"];
  });
  find("grown");
  for (const auto& [id, opponent] : made) EXPECT_GT(calcArmyValue(opponent["units"]), 0);
}

TEST_F(MatchesTest, NobodyIsOfferedHisOwnBrotherhood) {
  addTwin("Twin", "grown");
  server.with([](Realm& realm) {
    brotherhoods::found(realm, {.name = "Wall", .icon = "bro1", .nation = "FR", .desc = ""}, "wall");
    for (const char* name : {"grown", "Twin"}) brotherhoods::join(realm, "wall", realm.players.find(name));
  });
  // Grown would fit, as the test before the last shows, but shares the brotherhood. Cleo is free,
  // since grown hasn't searched here.
  EXPECT_EQ(find("Twin"), Names{"Cleo"});
  server.with([](Realm& realm) { brotherhoods::leave(realm, realm.players.find("grown")); });
  EXPECT_EQ(find("Twin"), (Names{"Cleo", "grown"}));
}

TEST_F(MatchesTest, WhoIsReleasedOrShieldedOrHeldForLong) {
  const std::string cleo = uuid("Cleo");
  addTwin("Twin", "grown");
  // Releases whom the twin has found before it returns. Otherwise his own hold on Cleo would keep
  // grown from finding her in the next step.
  auto twinFinds = [&] {
    Names found = find("Twin");
    ask("Twin", service::unlockPlayers, {{"playerUnlockList", BSONObject::arr({cleo, uuid("grown")})}});
    return found.contains("Cleo");
  };
  find("grown");
  EXPECT_FALSE(twinFinds());
  ask("grown", service::unlockPlayers, {{"playerUnlockList", BSONObject::arr({cleo})}});
  EXPECT_TRUE(twinFinds());
  find("grown");
  server.type("time +11m");
  EXPECT_TRUE(twinFinds()) << "nobody is held for more than ten minutes";
  EXPECT_EQ(ask("Cleo", service::protectStart, {{"addHours", 2}})["protected"], true);
  EXPECT_FALSE(twinFinds());
  // The shield was for two hours and ends with them, so no more than that has to pass.
  server.type("time +2h");
  EXPECT_TRUE(twinFinds());
}

TEST_F(MatchesTest, OnlyWhoWasOfferedCanBeAttacked) {
  const std::string cleo = uuid("Cleo"), alba = uuid("Alba");
  EXPECT_EQ(attack("grown", cleo)["request"], "failed") << "a stranger";
  find("grown");
  // Alba exists but wasn't in the answer, so that search gives no right to attack her.
  EXPECT_EQ(attack("grown", alba)["request"], "failed") << "not him";
  // An offer holds for one mode only: the search was for normal battles, and target needs
  // getTargetMatch.
  EXPECT_EQ(attack("grown", cleo, "k", "target")["request"], "failed") << "not in this way";
  // An offer holds for ten minutes, which are 600 seconds; this is one second more.
  server.type("time +601s");
  EXPECT_EQ(attack("grown", cleo)["request"], "failed") << "too late";
  find("grown");
  ask("Cleo", service::protectStart, {{"addHours", 2}});
  // The key "k" has come with four refused attacks already. A refusal doesn't use it up, so this
  // one is fought.
  BSONObject answer = attack("grown", cleo), report = answer["battleFinale"];
  EXPECT_EQ(report["attackerName"], "grown") << "whoever the request names";
  EXPECT_EQ(report["ignoreShield"], true) << "she got it after she was found";
  EXPECT_EQ(attack("grown", cleo), answer) << "the answer was lost";
  const BSONObject told = record(record::account, "Cleo")["reports"];
  EXPECT_TRUE(told.HasField(report["urid"].text()));
  EXPECT_FALSE(told[0].HasField("syncKey")) << "it is as long as his game likes";
  // The offer was spent on the battle. Only the old key still gets an answer.
  EXPECT_EQ(attack("grown", cleo, "another")["request"], "failed");
  // The attack was sent twice with one key, yet each side's medals change just once, by what the
  // report says.
  EXPECT_EQ(record(record::player, "grown")["battles"]["gloryMedals"],
            1240 + report["attackerHonorInc"].GetNumber());
  EXPECT_EQ(record(record::player, "Cleo")["battles"]["gloryMedals"],
            1200 + report["defenderHonorInc"].GetNumber());
}

TEST_F(MatchesTest, AnArmyOfThePastIsNobodys) {
  const std::string cleo = uuid("Cleo");
  const std::string battle = server.with([](Realm& realm) { return realm.tables["Campaigns"][0].key(); });
  // No search comes first: a campaign needs no offer. Its opponent comes from battleID, and the
  // defenderID must have no effect, so Cleo gets no report.
  BSONObject answer = ask("grown", service::normalBattle,
                          {{"mode", "campaign"},
                           {"defenderID", cleo},
                           {"defenderRaw", BSONObject{{"battleID", battle}}},
                           {"syncKey", "k"}});
  EXPECT_EQ(answer["battleFinale"]["battleID"], battle);
  EXPECT_EQ(record(record::account, "Cleo")["reports"].Count(), 0) << "whomever the request names";
}

TEST_F(MatchesTest, WhoIsAwayIsOfferedWithWhatIsLeft) {
  const std::string grown = uuid("grown"), cleo = uuid("Cleo");
  const BSONObject before = record(record::player, "Cleo");
  // What Cleo starts with, lowered below by what each report says she lost. If 12 of the 112 fall
  // in the first battle, the second must offer and fight 100.
  Value own = 112, money = 20'000;
  for (int n = 0; n < 3; ++n) {
    BSONObject offered = server.with([&](Realm& realm) {
      // Each battle spends its offer, so she is offered anew each time, and each attack has a key
      // of its own. standing counts in the losses which her own record doesn't show yet.
      offers::hold(realm, grown, battle::normal, cleo);
      return offeredPlayer(offers::standing(realm, cleo));
    });
    EXPECT_EQ(offered["units"]["lightInfantry"]["own"], own);
    EXPECT_EQ(offered["playerInfo"]["money"]["curPoints"], money);
    for (const char* secret : {"gem", "password", "permKey", "memKey", "timeSand", "location"})
      EXPECT_FALSE(offered["playerInfo"].HasField(secret)) << secret;
    BSONObject report = attack("grown", cleo, "k" + std::to_string(n))["battleFinale"];
    EXPECT_EQ(report["defenderUnits"]["lightInfantry"]["own"], own);
    own -= report["defenderUnitsLost"]["lightInfantry"].GetNumber();
    money -= report["oppLootMoney"].GetNumber();
  }
  EXPECT_LT(own, 112);
  EXPECT_EQ(record(record::player, "Cleo")["units"], before["units"]) << "her device takes it";
}

TEST_F(MatchesTest, LentTroopsThatHaveFallenDontFightAgain) {
  const std::string sides[] = {uuid("grown"), uuid("Cleo")};
  auto lent = [&](const std::string& who) {
    return server.with(
        [&](Realm& realm) { return offers::standing(realm, who)["units"]["broArmy"]["own"].GetNumber(); });
  };
  server.with([&](Realm& realm) {
    for (const std::string& who : sides) {
      Field units = realm.store.change(record::player, who)["units"];
      // The lent troops start as a copy of the lightInfantry, so that they have all its fields;
      // Merge then sets their type and number.
      units["broArmy"] = units["lightInfantry"];
      units["broArmy"].Merge(BSONObject{{"unitType", "lightInfantry"}, {"own", 40}});
    }
  });
  Value left[] = {40, 40};
  for (int n = 0; n < 3; ++n) {
    server.with([&](Realm& realm) { offers::hold(realm, sides[0], battle::normal, sides[1]); });
    BSONObject report = attack("grown", sides[1], "k" + std::to_string(n))["battleFinale"];
    // Side 0 attacks and side 1 defends, and the report tells their lent losses under different
    // names. If grown's 40 lose 10, standing must say 30 before the next battle.
    left[0] -= report["broUnitsLost"]["lightInfantry"].GetNumber();
    left[1] -= report["defenderBroUnitsLost"]["lightInfantry"].GetNumber();
    for (int side : {0, 1}) EXPECT_EQ(lent(sides[side]), left[side]) << side;
  }
  for (Value number : left) EXPECT_LT(number, 40);
}

TEST_F(MatchesTest, ANationAtWarIsRobbedOfMore) {
  const std::string grown = uuid("grown"), cleo = uuid("Cleo");
  // The key is also the syncKey. Were it the same in peace and at war, the second call would get
  // the first battle's answer. Cleo's soldiers are taken away each time, so nobody resists the
  // raid.
  auto share = [&](const std::string& key) {
    server.with([&](Realm& realm) {
      for (Field unit : realm.store.change(record::player, cleo)["units"]) unit["own"] = 0;
      offers::hold(realm, grown, battle::normal, cleo);
    });
    return attack("grown", cleo, key)["battleFinale"]["moneyLootReduce"].GetNumber();
  };
  EXPECT_EQ(share("in peace"), 30);
  server.with([&](Realm& realm) {
    auto nationOf = [&](const std::string& who) {
      return realm.store.read(record::player, who)["playerInfo"]["nation"].str();
    };
    std::string capital = realm.tables["cities/countryCapitalMap"][nationOf(grown)].str();
    worldWar(realm);
    // Cleo's nation now holds the capital of grown's nation, which is enough to count as war
    // between them.
    realm.store.change("worldWar")["cities"][capital]["ownerInfo3"]["brotherhoodNation"] = nationOf(cleo);
  });
  EXPECT_EQ(share("at war"), 40);
}

TEST_F(MatchesTest, OnlyOwnReportsCanBeAvenged) {
  const std::string grown = uuid("grown"), cleo = uuid("Cleo");
  find("grown");
  std::string urid = attack("grown", cleo)["battleFinale"]["urid"].text();
  auto revenge = [&](const char* who, const std::string& whom, const std::string& report) {
    return ask(who, service::getTargetMatch, {{"targetUUID", whom}, {"urid", report}, {"isRevenge", true}});
  };
  EXPECT_EQ(revenge("Alba", grown, urid)["request"], "failed") << "not her report";
  EXPECT_EQ(revenge("Cleo", uuid("Alba"), urid)["request"], "failed") << "not who attacked her";
  EXPECT_EQ(revenge("Cleo", grown, "another")["request"], "failed");
  // The right player, attacker and report together. This also offers grown in the mode target,
  // which the attack below needs.
  EXPECT_EQ(revenge("Cleo", grown, urid)["targetPlayer"]["isPlayerAttackable"], true);
  // Grown has used the key "k" as well, but keys count for each player apart, so this is a new
  // battle. A revenge can't be avenged in turn.
  BSONObject report = attack("Cleo", grown, "k", "target")["battleFinale"];
  EXPECT_EQ(report["defenderName"], "grown");
  EXPECT_FALSE(report["canRevenge"].b());
  ask("grown", service::protectStart, {{"addHours", 1}});
  EXPECT_EQ(revenge("Cleo", grown, urid)["targetPlayer"]["isPlayerAttackable"], false);
}

TEST_F(MatchesTest, MadeOpponentsFitWhoSearches) {
  BSONObject grown = record(record::player, "grown");
  auto worth = static_cast<double>(calcArmyValue(grown["units"]));
  // How strong the opponents may be, as shares of grown's worth. With an army worth 100,000 and a
  // winRate of 100 they lie between 70,000 and 130,000, and the checks leave 2000 more on either
  // side. The first tuple gives the type that the bare braces after it take.
  for (auto [winRate, least, most] : {std::tuple(0, 0.2, 0.3), {50, 0.2, 0.8}, {100, 0.7, 1.3}}) {
    SCOPED_TRACE(winRate);
    find("grown", {{"winRate", winRate}});
    ASSERT_GE(made.size(), 3U);
    for (const auto& [id, one] : made) {
      double theirs = static_cast<double>(calcArmyValue(one["units"])) / worth;
      EXPECT_GT(theirs, least - 0.02);
      EXPECT_LT(theirs, most + 0.02);
      EXPECT_LE(std::abs(one["battles"]["gloryMedals"].GetNumber() - 1240), 100);
      EXPECT_FALSE(one["playerInfo"]["username"].text().empty());
      EXPECT_EQ(one["units"]["airForce"]["own"], 0) << "grown has none";
    }
  }
  // What comes back as the opponent's army is of no interest.
  const auto& [id, one] = made[0];
  BSONObject report = attack("grown", id)["battleFinale"];
  EXPECT_EQ(report["defenderUnits"]["lightInfantry"]["own"], one["units"]["lightInfantry"]["own"]);
  EXPECT_TRUE(report["bazinga"].b());
}

TEST_F(MatchesTest, AShieldIsStartedOnceInADay) {
  auto start = [&](int hours) { return ask("Cleo", service::protectStart, {{"addHours", hours}}); };
  BSONObject first = start(2);
  Value until = first["protectUntil"].GetNumber();
  // The next shield is due a day after the start of this one, not after its end: with two hours of
  // shield, 22 hours are left.
  EXPECT_EQ(first["shieldNextAvaiable"].GetNumber() - until, 22 * 3'600'000);
  // Asking again while the day lasts is no failure, but neither does it lengthen the shield.
  EXPECT_EQ(start(5)["protectUntil"], until);
  for (int hours : {0, -3, 100'000}) EXPECT_EQ(start(hours)["request"], "failed") << hours;
  server.type("time +1d");
  EXPECT_GT(start(5)["protectUntil"].GetNumber(), until);
  EXPECT_EQ(ask("Cleo", service::protectOver)["protected"], false);
}

}  // namespace
