// Wars of brotherhoods, and members who avenge each other, as requests tell of them.
#include "server/BroWars.h"

#include "combat/Army.h"
#include "combat/Offer.h"
#include "core/BattleReports.h"
#include "core/BroWar.h"
#include "server/Brotherhoods.h"
#include "server/Call.h"
#include "server/Examples.h"
#include "server/MadeOpponents.h"
#include "tests/shared/TestServer.h"

namespace {

// These are the keys of the brotherhoods. What players read is the name, such as "Lanterns", and
// that is what opponentOf() gives.
constexpr const char *kGatekeepers = "gatekeepers", *kLanterns = "lanterns", *kCranes = "cranes",
                     *kWeavers = "weavers";

// The requests go straight to the services of a running test server, without a game. server.type()
// moves the clock, and record() lets the wars go on before it shows one, so a test moves the time
// first and asks afterwards.
struct BroWarsTest : testing::Test {
  TestServer server;

  // Alba and Bo are the Gatekeepers, Dora and Finn the Lanterns, Hana is the Cranes, and grown the Weavers.
  BroWarsTest() {
    // The players must exist before their brotherhoods do. "grown" is not armed with the others
    // and keeps the army of his example.
    server.with([&](Realm& realm) {
      settleExamples(realm);
      brotherhoods::settleExamples(realm);
      brotherhoods::found(realm, {.name = "Weavers", .icon = "bro4", .nation = "FR", .desc = ""}, kWeavers);
      brotherhoods::change(realm, kWeavers)["wasSought"] = true;
      brotherhoods::join(realm, kWeavers, realm.players.find("grown"));
      for (const char* name : {"Alba", "Bo", "Dora", "Finn", "Hana"}) arm(realm, name);
    });
  }
  // Gives everybody the same plain army and 500 medals, so that the battles are even and a change
  // of medals can be told from the number alone.
  static void arm(Realm& realm, const char* name) {
    Field player = realm.store.change(record::player, realm.players.find(name));
    player["buildings"]["barrackLv"] = 3;
    player["battles"]["gloryMedals"] = 500;
    // Everything is emptied first, so the 160 heavy infantry set below are all that he has.
    for (auto [type, unit] : player["units"]) unit["own"] = 0;
    // The first entry spells out std::pair, from which the type of the other, bare ones follows.
    for (auto [what, number] : {std::pair("own", 160), {"unitPhase", 1}, {"atk", 10}, {"health", 276}})
      player["units"]["heavyInfantry"][what] = number;
  }
  std::string uuid(const std::string& name) {
    return server.with([&](Realm& realm) { return realm.players.find(name); });
  }
  // Calls a service as the named player would: completes the body, makes the session his current
  // one, and runs the service on the realm.
  BSONObject ask(const std::string& name, const Service& service, BSONObject body = BSONObject::obj()) {
    Field told = body;
    // Some services take their parameters in an object of their own within the body; then the
    // syncKey goes in there too, otherwise into the body itself.
    if (!service.parameters.empty()) told = body[service.parameters];
    // New for each call, so no two requests share one, even if they are otherwise equal.
    told.AddField("syncKey", newGuid());
    return server.with([&](Realm& realm) {
      Session session{.id = "s"};
      std::string who = realm.players.find(name);
      // The account gets the same session id as the call, so each request comes from the session
      // that is valid at that moment.
      realm.store.change(record::account, who)["session"] = session.id;
      Call call{.realm = realm, .body = body, .session = session, .address = "", .uuid = who};
      return realm.services.at(service.name)(call);
    });
  }
  // Seeks a war for the whole brotherhood, while find() below offers the members of the other side
  // to one player.
  BSONObject search(const std::string& name) { return ask(name, service::getRandomBrotherhoodMatch); }
  BSONObject find(const std::string& name) { return ask(name, service::getRandomBrotherhoodMemberMatch); }
  // "broWar" is an attack in the war; "target" is used for revenge on one player.
  BSONObject attack(const std::string& name, const std::string& whom, std::string_view mode = "broWar") {
    return ask(name, service::normalBattle, {{"mode", mode}, {"defenderID", whom}});
  }
  // After whatever was due has happened.
  BSONObject record(const char* ubid) {
    return server.with([&](Realm& realm) {
      // Without this the record would be shown as it was before the clock was moved.
      brotherhoods::goOn(realm);
      return brotherhoods::shown(realm, ubid);
    });
  }
  std::string opponentOf(const char* ubid) { return record(ubid)["oppBro"]["brotherhoodName"].text(); }
  BSONObject player(const std::string& name) {
    return server.with(
        [&](Realm& realm) { return BSONObject(realm.store.read(record::player, realm.players.find(name))); });
  }
  // Reports lie in the account record and not in the player's, each under its urid.
  BSONObject reports(const std::string& name) {
    return server.with([&](Realm& realm) {
      return BSONObject(realm.store.read(record::account, realm.players.find(name))["reports"]);
    });
  }
};

TEST_F(BroWarsTest, WhoSearchesMeetsWhoSearchesToo) {
  // Bo is a member who may not start a war, and Cleo is in no brotherhood; both get the same
  // answer.
  for (const char* nobody : {"Bo", "Cleo"})
    EXPECT_EQ(search(nobody)["failReason"], "BroNotAllowed") << nobody;
  // Nobody else is searching yet, so she waits without an opponent. The search from Dora then
  // starts the war for both sides at once.
  EXPECT_EQ(search("Alba")["brotherhood"]["warStatus"], broWar::matching);
  EXPECT_EQ(opponentOf(kGatekeepers), "");
  BSONObject begun = search("Dora")["brotherhood"];
  EXPECT_EQ(begun["warStatus"], broWar::atWar);
  EXPECT_EQ(begun["oppBro"]["members"][uuid("Bo")]["memberName"], "Bo");
  EXPECT_EQ(begun["members"][uuid("Finn")]["chanceLeft"], 3);
  // Attacks end 600,000 milliseconds, which is ten minutes, before the war does.
  EXPECT_EQ(begun["warUntil"].GetNumber() - broWar::attacksUntil(begun), 600'000);
  // The two others are already at war with each other, so a third can't be given to either and
  // waits for a fourth.
  EXPECT_EQ(search("Hana")["brotherhood"]["warStatus"], broWar::matching) << "a third one waits";
  search("grown");
  EXPECT_EQ(opponentOf(kGatekeepers), "Lanterns");
  EXPECT_EQ(opponentOf(kLanterns), "Gatekeepers");
  EXPECT_EQ(opponentOf(kCranes), "Weavers");
  EXPECT_EQ(opponentOf(kWeavers), "Cranes");
  EXPECT_EQ(search("Alba")["failReason"], "BroManageWait") << "one war at a time";
}

TEST_F(BroWarsTest, AnAttackTakesOneOfThree) {
  const std::string alba = uuid("Alba"), bo = uuid("Bo"), finn = uuid("Finn"), hana = uuid("Hana");
  EXPECT_EQ(find("Alba")["failReason"], "BroWarClosed") << "there is no war";
  search("Alba");
  search("Dora");
  // The war alone is not enough: he has to be offered by find() first, and an offer to one player
  // doesn't serve another.
  EXPECT_EQ(attack("Alba", finn)["failReason"], "notOffered");
  BSONObject found = find("Alba")["oppPlayers"];
  EXPECT_EQ(found.Count(), 3) << "Dora, Finn and until when";
  // The whole answer is searched as text, so a name would be found at any depth.
  for (const char* secret : {"password", "permKey", "memKey", "treasury", "gem"})
    EXPECT_EQ(found.Print().find(secret), std::string::npos) << secret;
  EXPECT_EQ(attack("Alba", hana)["failReason"], "notOffered");
  EXPECT_EQ(attack("Bo", finn)["failReason"], "notOffered") << "to her, not to him";
  find("Bo");

  BSONObject answer = attack("Alba", finn), report = answer["battleFinale"], after = answer["brotherhood"];
  EXPECT_EQ(report["oppUBID"], kLanterns);
  // The chance is spent as soon as the attack is made, and only by the one who attacks, but the
  // points wait until the battle is over.
  EXPECT_EQ(after["members"][alba]["chanceLeft"], 2);
  EXPECT_EQ(after["members"][bo]["chanceLeft"], 3);
  EXPECT_EQ(after["proPoints"], 0) << "nobody knows yet how it ends";
  server.type("time +10s");
  after = record(kGatekeepers);
  EXPECT_EQ(after["proPoints"], report["attackerHonorInc"].GetNumber());
  EXPECT_EQ(after["members"][alba]["warPoints"], after["proPoints"]);
  EXPECT_EQ(record(kLanterns)["oppBro"]["proPoints"], after["proPoints"]);
  // The 500 are those that arm() gave him.
  EXPECT_EQ(player("Finn")["battles"]["gloryMedals"], 500 + report["defenderHonorInc"].GetNumber());
  EXPECT_EQ(reports("Finn")[report["urid"].text()]["mode"], "broWar");
  // Two more attacks on the same opponent need no new offer. They use up the chances, and the
  // fourth attack is refused.
  for (int left : {1, 0}) EXPECT_EQ(attack("Alba", finn)["brotherhood"]["members"][alba]["chanceLeft"], left);
  EXPECT_EQ(attack("Alba", finn)["failReason"], "BroWarNoChance");

  // With the 10 seconds from before this makes 86,340, one minute short of a day. The next 60
  // seconds reach 86,400, when attacks are closed, though the war itself has ten minutes left.
  server.type("time +86330s");
  find("Bo");
  EXPECT_EQ(attack("Bo", finn)["request"], "success") << "the last moment";
  server.type("time +60s");
  EXPECT_EQ(attack("Bo", finn)["failReason"], "BroWarClosed");
  EXPECT_EQ(record(kGatekeepers)["warStatus"], broWar::atWar);
}

TEST_F(BroWarsTest, TheEndPaysTheTreasury) {
  // Results are 1 for won, 2 for lost and 3 for a draw. Points may be negative, and 0 wins against
  // -8. A victory brings 10,000, a draw half of it, and only a victory brings civilizationRes.
  const struct {
    int ours, theirs, result, money, civRes;
  } cases[] = {{10, -4, 1, 10'000, 400}, {-8, 0, 2, 0, 0}, {0, 0, 3, 5000, 0}};
  // The same two meet three times on one server, so reports pile up and the last one is meant, and
  // the treasury is compared with what it held before this war.
  for (const auto& one : cases) {
    SCOPED_TRACE(one.result);
    search("Alba");
    search("Dora");
    BSONObject before = record(kGatekeepers);
    server.with([&](Realm& realm) {
      // The points are set and not fought for, so that each result comes about for certain.
      brotherhoods::change(realm, kGatekeepers)["proPoints"] = one.ours;
      brotherhoods::change(realm, kLanterns)["proPoints"] = one.theirs;
    });
    server.type("time +24h");
    EXPECT_EQ(record(kGatekeepers)["warStatus"], broWar::atWar);
    // Stopped and started in the last ten minutes, to show that a war outlives the server's
    // restart and still ends.
    server.stop();
    server.start();
    server.type("time +10m");
    BSONObject after = record(kGatekeepers), report = after["warReports"][after["warReports"].Count() - 1];
    EXPECT_EQ(after["warStatus"], broWar::peace);
    EXPECT_FALSE(after["oppBro"]);
    EXPECT_EQ(report["warResult"], one.result);
    EXPECT_EQ(report["proBro"]["proPoints"], one.ours);
    EXPECT_EQ(report["oppBro"]["brotherhoodName"], "Lanterns");
    // The time on the report is the planned end of the war, not the moment at which somebody
    // looked.
    EXPECT_EQ(report["timeStamp"], before["warUntil"]);
    EXPECT_EQ(after["money"], before["money"].GetNumber() + one.money);
    EXPECT_EQ(after["material"], before["material"].GetNumber() + one.money);
    EXPECT_EQ(after["civilizationRes"], before["civilizationRes"].GetNumber() + one.civRes);
    BSONObject theirs = record(kLanterns)["warReports"];
    // The other side has the opposite result: 3 - 1 is 2 and 3 - 2 is 1. A draw is 3 for both.
    EXPECT_EQ(theirs[theirs.Count() - 1]["warResult"], one.result == 3 ? 3 : 3 - one.result);
  }
}

TEST_F(BroWarsTest, WhoComesDuringAWarHasNoPartInIt) {
  search("Alba");
  search("Dora");
  const std::string cleo = uuid("Cleo");
  server.with([&](Realm& realm) { brotherhoods::join(realm, kLanterns, realm.players.find("Cleo")); });
  // The mark keeps him out in both directions: he gets no opponents, and he isn't offered to the
  // other side.
  EXPECT_EQ(record(kLanterns)["members"][cleo]["warBlock"], true);
  EXPECT_EQ(find("Cleo")["failReason"], "BroWarNoChance");
  EXPECT_FALSE(find("Alba")["oppPlayers"].HasField(cleo));
  // Past the end of the war, which comes ten minutes after the day, so the mark is gone.
  server.type("time +25h");
  EXPECT_FALSE(record(kLanterns)["members"][cleo].HasField("warBlock"));
}

TEST_F(BroWarsTest, WhoIsAloneGetsAnOpponentThatAttacksToo) {
  const std::string grown = uuid("grown");
  search("grown");
  // Who searches alone waits a full minute: at 59 seconds there is no opponent yet, at 60 there is
  // one.
  server.type("time +59s");
  EXPECT_EQ(opponentOf(kWeavers), "");
  server.type("time +1s");
  BSONObject begun = record(kWeavers), theirs = begun["oppBro"]["members"];
  ASSERT_EQ(theirs.Count(), 1);
  const std::string id = FieldView(theirs)[0].key();
  // The id must not tell that this opponent was made, nor may the record show what only the server
  // needs for him.
  EXPECT_FALSE(isMadeOpponent(id));
  EXPECT_EQ(theirs[id]["gloryMedals"], 1240);
  for (const char* hidden : {"units", "after", "player", "attacks", "money"})
    EXPECT_EQ(begun["oppBro"].Print().find(hidden), std::string::npos) << hidden;
  // The store keeps the made side under "war", as is read further down, but what members are shown
  // leaves it out.
  EXPECT_FALSE(begun.HasField("war"));
  BSONObject found = find("grown")["oppPlayers"][id];
  EXPECT_EQ(found["playerInfo"]["username"], theirs[id]["memberName"].text());
  EXPECT_EQ(found["playerInfo"]["brotherhoodName"], begun["oppBro"]["brotherhoodName"].text());

  BSONObject report = attack("grown", id)["battleFinale"];
  EXPECT_EQ(report["defenderName"], theirs[id]["memberName"].text());
  // Asked anew after the battle: his losses stay with him, so what he has now is what he had less
  // what the report says he lost.
  Value left = find("grown")["oppPlayers"][id]["units"]["heavyInfantry"]["own"].GetNumber();
  EXPECT_EQ(left, found["units"]["heavyInfantry"]["own"].GetNumber() -
                      report["defenderUnitsLost"]["heavyInfantry"].GetNumber());

  server.type("time +24h");
  // Called for its effect: the attacks that fell due during the day are made now, before the
  // reports are read.
  record(kWeavers);
  BSONObject attacks = reports("grown");
  server.with([&](Realm& realm) {
    FieldView made = realm.store.read(record::brotherhood, kWeavers)["war"]["made"];
    EXPECT_EQ(made["members"][id]["chanceLeft"], 0) << "three times, or until he has lost everybody";
  });
  // He has three chances but may run out of soldiers sooner, so one to three reports are right.
  ASSERT_GE(attacks.Count(), 1);
  ASSERT_LE(attacks.Count(), 3);
  Value points = 0, last = 0;
  for (FieldView one : attacks) {
    EXPECT_EQ(one["mode"], "broWar");
    EXPECT_EQ(one["attackerName"], theirs[id]["memberName"].text());
    EXPECT_GE(one["validTimestamp"], last) << "in their order";
    last = one["validTimestamp"].GetNumber();
    // Summed up to compare with the points of his side, which come from these attacks and nothing
    // else.
    points += one["attackerHonorInc"].GetNumber();
  }
  EXPECT_EQ(record(kWeavers)["oppBro"]["proPoints"], points);
  // The ten minutes after the last attacks end the war, and then a new search is allowed.
  server.type("time +10m");
  EXPECT_EQ(record(kWeavers)["warReports"].Count(), 1);
  EXPECT_EQ(search("grown")["brotherhood"]["warStatus"], broWar::matching);
}

TEST_F(BroWarsTest, WhoHasNobodyMeetsSomebodyAndIsNotAttacked) {
  // He is left without soldiers, so his army can't serve as the measure for an opponent.
  server.with([&](Realm& realm) {
    Field units = realm.store.change(record::player, realm.players.find("grown"))["units"];
    for (std::string_view type : kUnitTypes) units[type]["own"] = 0;
  });
  search("grown");
  server.type("time +1m");
  BSONObject theirs = record(kWeavers)["oppBro"]["members"];
  ASSERT_EQ(theirs.Count(), 1);
  const std::string id = FieldView(theirs)[0].key();
  // Each call asks find() again, so it gives the worth of the opponent's army at that moment.
  auto worth = [&] { return calcArmyValue(find("grown")["oppPlayers"][id]["units"]); };
  const Value least = server.with([&](Realm& realm) {
    return leastWorth(realm, realm.store.read(record::player, realm.players.find("grown")));
  });
  // A tenth below the least worth is tolerated, here and after the battle.
  EXPECT_GT(worth(), least * 9 / 10);

  // Whatever he loses, somebody is left to defend him.
  server.with([&](Realm& realm) {
    Field made = brotherhoods::change(realm, kWeavers)["war"]["made"]["members"][id]["player"];
    for (std::string_view type : kUnitTypes) made["units"][type]["own"] = 0;
    // A single soldier is left so that the battle can be fought and surely won; afterwards the
    // army must be back at its worth.
    made["units"]["heavyInfantry"]["own"] = 1;
    arm(realm, "grown");
  });
  EXPECT_GT(attack("grown", id)["battleFinale"]["stars"], 0);
  EXPECT_GT(worth(), least * 9 / 10);

  // Emptied again, since he was armed for his own attack. A whole day then passes without a report
  // of an attack on him.
  server.with([&](Realm& realm) {
    Field units = realm.store.change(record::player, realm.players.find("grown"))["units"];
    for (std::string_view type : kUnitTypes) units[type]["own"] = 0;
  });
  server.type("time +24h");
  record(kWeavers);
  EXPECT_EQ(reports("grown").Count(), 0);
}

TEST_F(BroWarsTest, WhoRobsAMemberIsAvengedOnce) {
  // This files a report with Alba, the one who was attacked, and its key serves as the urid for
  // all that follows.
  server.type("fight grown Alba");
  const std::string grown = uuid("grown"), urid = FieldView(reports("Alba"))[0].key();
  auto post = [&](const char* who, const std::string& report) {
    return ask(who, service::brotherhoodWantedRequest, {{"wantedItem", BSONObject{{"urid", report}}}});
  };
  // Asks for the robber as a target in the name of the brotherhood; only after that can he be
  // attacked in the mode "target".
  auto revenge = [&](const char* who) {
    return ask(who, service::getTargetMatch,
               {{"targetUUID", grown}, {"urid", urid}, {"isRevenge", true}, {"isBroRevenge", true}});
  };
  EXPECT_EQ(post("Bo", urid)["request"], "failed") << "it is her report";
  EXPECT_EQ(post("Alba", "another")["request"], "failed");
  server.with([&](Realm& realm) {  // as a changed game tells it
    // This report is put into the player record, while those that the server files lie in the
    // account record, so asking for revenge with it fails.
    fileDefenseReport(realm.store.change(record::player, realm.players.find("Alba"))["battles"],
                      BSONObject{{"urid", "invented"},
                                 {"mode", "normal"},
                                 {"attackerPlayerInfo", BSONObject{{"uuid", grown}}},
                                 {"attackerName", std::string(100'000, 'x')}});
  });
  EXPECT_EQ(post("Alba", "invented")["request"], "failed") << "all members would get it";
  EXPECT_EQ(revenge("Bo")["request"], "failed") << "nobody has asked for it";
  // Asking twice for the same report leaves one entry in the list.
  for (int n = 0; n < 2; ++n) EXPECT_EQ(post("Alba", urid)["brotherhood"]["wantedList"].Count(), 1);
  EXPECT_EQ(revenge("Dora")["request"], "failed") << "not her brotherhood";
  // Both get the offer while the entry is still open. The attacks below depend on it, hence
  // ASSERT.
  for (const char* who : {"Alba", "Bo"})
    ASSERT_EQ(revenge(who)["targetPlayer"]["isPlayerAttackable"], true) << who;

  BSONObject answer = attack("Bo", grown, "target"), entry = answer["brotherhood"]["wantedList"][0];
  EXPECT_EQ(answer["battleFinale"]["isBroRevenge"], true);
  EXPECT_EQ(answer["battleFinale"]["attackerPlayerInfo"]["brotherhoodName"], "Gatekeepers");
  EXPECT_EQ(entry["broRevenged"], true);
  EXPECT_EQ(entry["revenger"], "Bo");
  EXPECT_EQ(entry["attackerName"], "grown");
  // She still has her offer, but the entry was marked by the first attack. That refuses both her
  // attack and a new request.
  EXPECT_EQ(attack("Alba", grown, "target")["failReason"], "BroRevengeTaken");
  EXPECT_EQ(revenge("Alba")["failReason"], "BroRevengeTaken");
}

}  // namespace
