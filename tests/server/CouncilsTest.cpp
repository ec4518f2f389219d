// What councils grow from, and what the server refuses.
#include "server/Councils.h"

#include "core/Path.h"
#include "server/Brotherhoods.h"
#include "server/Call.h"
#include "server/Examples.h"
#include "tests/shared/TestServer.h"

namespace {

// Each test gets a server of its own. The helpers turn a council into a short string, so that one
// comparison covers who is in it, in which order, and that nobody else is.
struct CouncilsTest : testing::Test {
  TestServer server;

  // The player must be settled before find() can give an id. He is the first to join, which makes
  // him president. The name serves as ubid too, and the 1000 is all that the brotherhood can
  // donate to a council.
  void found(Realm& realm, const std::string& ubid, const std::string& nation, const std::string& president) {
    settleExample(realm, president);
    brotherhoods::found(realm, {.name = ubid, .icon = "bro1", .nation = nation, .desc = ""}, ubid);
    brotherhoods::join(realm, ubid, realm.players.find(president));
    brotherhoods::change(realm, ubid)["civilizationRes"] = 1000;
  }
  // In the order of the council, with a space after each, the last one too: "b6 guardUS ".
  static std::string seats(FieldView council) {
    std::string all;
    for (FieldView seat : council["current"]["brotherhoods"]) all += seat["ubid"].text() + ' ';
    return all;
  }
  static std::string enacted(FieldView council) {
    std::string all;
    // Only policies in force are listed, by what follows the six letters of "policy": "policy3"
    // becomes "3 ".
    for (FieldView policy : council["current"]["policies"])
      if (policy["status"] == 1) all += policy.key().substr(6) + ' ';
    return all;
  }
  // The reason why not; "success" if it was done.
  static std::string ask(Realm& realm, const std::string& player, const Service& service, BSONObject body) {
    // Counts on through all tests of the program, so no request is taken for a repetition of an
    // earlier one.
    static int keys = 0;
    body["syncKey"] = "key" + std::to_string(++keys);
    std::string uuid = realm.players.find(player);
    Session session{.id = player};
    // The account has to know the session that the call names, and the player's name serves as
    // both.
    realm.store.change(record::account, uuid)["session"] = player;
    Call call{.realm = realm, .body = body, .session = session, .address = "", .uuid = uuid};
    BSONObject answer = realm.services.at(service.name)(call);
    // An answer with a reason and a success at once would give both joined, which equals neither
    // expectation.
    return answer["failReason"].text() + (answer["request"] == "success" ? "success" : "");
  }
};

// The scores are 10 to 50 for b1 to b5 of France and 60 for b6 of the United States. Four seats go
// by score, so b1 gets none, and the guard follows. A nation without any candidate has its guard
// alone.
TEST_F(CouncilsTest, SeatsGoToTheBestOfEachNationAndThenToItsGuard) {
  server.with([&](Realm& realm) {
    EXPECT_EQ(seats(councils::shown(realm, "FR")), "") << "there was no election yet";
    EXPECT_TRUE(councils::shown(realm, "").IsNull());
    Value first = councils::shown(realm, "FR")["nextElection"].GetNumber();
    // The first election is a day after a council is first asked for; the margin is for the time
    // that passes meanwhile.
    EXPECT_LE(std::abs(first - realm.time.now() - kDay), 10'000);
    BSONObject points = BSONObject::obj();
    for (int n = 1; n <= 6; ++n) {
      std::string ubid = "b" + std::to_string(n);
      brotherhoods::found(realm, {.name = ubid, .icon = "bro1", .nation = n == 6 ? "US" : "FR", .desc = ""},
                          ubid);
      points[ubid] = BSONObject{{"score", 10 * n}};
    }
    // None of these may win a seat by its points: the guard stays last in spite of 1000, "gone" is
    // no brotherhood that exists, and "lazy" has no points.
    points["guardFR"] = BSONObject{{"score", 1000}};
    points["gone"] = BSONObject{{"score", 1000}};
    points["lazy"] = BSONObject{{"score", 0}};
    councils::elect(realm, first, points);
    EXPECT_EQ(seats(councils::shown(realm, "FR")), "b5 b4 b3 b2 guardFR ");
    EXPECT_EQ(seats(councils::shown(realm, "US")), "b6 guardUS ");
    EXPECT_EQ(seats(councils::shown(realm, "JP")), "guardJP ");
  });
}

// Nobody needs to look each day: a council that is asked for after some days has made up for them.
TEST_F(CouncilsTest, AGuardThatLeadsEnactsAPolicyEachDay) {
  // Asking for the first time is what sets the date of the first election, so this must come
  // before the clock is moved.
  server.with([&](Realm& realm) { councils::shown(realm, "JP"); });
  server.type("time +1d");
  server.with([&](Realm& realm) { EXPECT_EQ(enacted(councils::shown(realm, "JP")), "1 "); });
  server.type("time +3d");
  server.with([&](Realm& realm) {
    BSONObject council = councils::shown(realm, "JP");
    EXPECT_EQ(enacted(council), "1 2 3 4 ");
    // Policy 4 is in force too, but it is a mission and does not replace the buff.
    EXPECT_EQ(council["current"]["policies"]["activeBuffPolicy"], "policy3");
    EXPECT_EQ(council["current"]["brotherhoods"][0]["buff"], 400);
    EXPECT_EQ(council["current"]["policies"]["policy4"]["funcNum"], 1);
  });
  // The first term began on day 1 and the second on day 8. It is day 11 now, so the guard has
  // again had four days and reached policy 4, and one term is in the history.
  server.type("time +7d");
  server.with([&](Realm& realm) {
    BSONObject council = councils::shown(realm, "JP");
    EXPECT_EQ(enacted(council), "1 2 3 4 ") << "the next term began anew";
    EXPECT_EQ(council["current"]["policies"]["policy4"]["funcNum"], 2) << "but this is the next run";
    EXPECT_EQ(council["history"].Count(), 1);
  });
}

// Whoever had a seat, somebody can act.
TEST_F(CouncilsTest, ASeatFallsToTheNextOneAndAtLastToTheGuard) {
  auto nation = [](Realm& realm, const std::string& ubid) {
    return realm.store.read(record::brotherhood, ubid)["brotherhoodNation"].text();
  };
  server.with([&](Realm& realm) {
    found(realm, "first", "FR", "Alba");  // of France, and so is Bo; Cleo is of another nation
    found(realm, "second", "FR", "Bo");
    settleExample(realm, "Cleo");
    brotherhoods::join(realm, "first", realm.players.find("Cleo"));
    councils::shown(realm, "FR");
    // Held at once instead of after a day, so that the points can be given here.
    councils::elect(realm, realm.time.now(), BSONObject(R"({"first":{"score":2},"second":{"score":1}})"));
    EXPECT_EQ(seats(councils::shown(realm, "FR")), "first second guardFR ");
    EXPECT_EQ(ask(realm, "Alba", service::donateCivToCouncil, {{"count", 10}}), "success");
  });
  server.type("time +3d");
  server.with([&](Realm& realm) {
    // Cleo is the only one left and becomes president. The brotherhood takes her nation and so
    // loses its seat in France, and "second" moves up to rank 1.
    brotherhoods::leave(realm, realm.players.find("Alba"));
    EXPECT_NE(nation(realm, "first"), "FR") << "it is of its new president's nation";
    BSONObject council = councils::shown(realm, "FR");
    EXPECT_EQ(seats(council), "second guardFR ");
    EXPECT_EQ(council["current"]["brotherhoods"][0]["rank"], 1);
    EXPECT_EQ(council["current"]["civPoints"], 10) << "what was given stays";
    // Three days have passed, but players led all the time and enacted nothing. Only a guard acts
    // by itself.
    EXPECT_EQ(enacted(council), "");

    // Bo was the only member of "second", so nobody but the guard is left to lead.
    brotherhoods::leave(realm, realm.players.find("Bo"));
    council = councils::shown(realm, "FR");
    EXPECT_EQ(seats(council), "guardFR ");
    // Not "1 2 3 4 ": the days under other leaders are not made up for.
    EXPECT_EQ(enacted(council), "1 ") << "it begins on the day on which it leads";
  });
  server.type("time +1d");
  server.with([&](Realm& realm) { EXPECT_EQ(enacted(councils::shown(realm, "FR")), "1 2 "); });
}

// Points count only while a mission runs in the nation of the player who earns them. Sending them
// at another time is still answered with success.
TEST_F(CouncilsTest, AMissionRunsInItsOwnNation) {
  auto earn = [&](Realm& realm, const char* player, Value points) {
    BSONObject told{{"playerMission", 1}, {"nationMission", 1}, {"points", points}, {"syncKey", newGuid()}};
    EXPECT_EQ(ask(realm, player, service::uploadMissionPoints, {{"missionPoints", told}}), "success");
  };
  // The players come first and then the nations with their scores: "Alba FR5 ". The ask() of the
  // fixture would give only the reason, so the service is called here.
  auto ranks = [](Realm& realm, const std::string& player) {
    Session session{.id = player};
    Call call{.realm = realm,
              .body = BSONObject::obj(),
              .session = session,
              .address = "",
              .uuid = realm.players.find(player)};
    BSONObject answer = realm.services.at(service::getMissionRanks.name)(call);
    std::string all;
    for (FieldView one : answer["missionPlayerRank"]) all += one["username"].text() + ' ';
    for (FieldView one : answer["missionNationRank"])
      all += one["nation"].text() + one["score"].Print() + ' ';
    return all;
  };
  server.with([&](Realm& realm) {
    for (const char* player : {"Alba", "Dora"})
      settleExample(realm, player);  // of France and the United States
    // Policy 4 is the mission in which players compete, policy 14 the one in which nations do.
    for (int mission : {4, 14}) councils::enact(realm, "FR", mission);
    earn(realm, "Alba", 5);
    earn(realm, "Dora", 9);
    EXPECT_EQ(ranks(realm, "Alba"), "Alba FR5 ");
    // Dora's 9 points count nowhere, since no mission runs in her nation. She sees no players of
    // her own, but the ranks of nations are the same for everybody.
    EXPECT_EQ(ranks(realm, "Dora"), "FR5 ");
  });
  server.type("time +1d");
  // One second more, to be past the end and not right on it.
  server.type("time +1s");
  server.with([&](Realm& realm) {
    councils::enact(realm, "US", 14);
    earn(realm, "Dora", 9);
    // The missions of France are over, so these 9 change nothing: France stays at 5. The list of
    // players is empty again, and Alba has her prize by letter.
    earn(realm, "Alba", 9);
    EXPECT_EQ(ranks(realm, "Alba"), "US9 FR5 ") << "the last result of each";
    FieldView letter =
        realm.store.read(record::player, realm.players.find("Alba"))["interact"]["messages"][0];
    EXPECT_EQ(letter["msgType"], "SoloMission");
    const BSONObject council = councils::shown(realm, "FR")["current"];
    EXPECT_EQ(council["policies"]["nationMission"]["1"], "FR");
    EXPECT_EQ(council["policies"]["nationMission"]["funcNum"], 1);
  });
}

// Only Alba plays. The letters of other nations go with her requests, those of one with each.
TEST_F(CouncilsTest, EveryPrizeOfAMissionIsSentOnce) {
  const std::map<std::string, const char*> best{
      {"DE", "Emil"}, {"FR", "Alba"}, {"JP", "Cleo"}, {"US", "Dora"}};
  auto ask = [&] {
    server.with([](Realm& realm) {
      Session session{.id = "s"};
      const std::string alba = realm.players.find("Alba");
      Call call{.realm = realm, .body = {}, .session = session, .address = "", .uuid = alba};
      EXPECT_EQ(realm.services.at(service::getMissionRanks.name)(call)["request"], "success");
    });
  };
  // The map is sorted by nation, so the string is too, whatever the order of sending. A letter
  // sent twice would show as a nation named twice.
  auto letters = [&] {
    std::string all;
    server.with([&](Realm& realm) {
      for (const auto& [nation, player] : best)
        for (FieldView letter : realm.store.read(record::account, realm.players.find(player))["messages"])
          if (letter["msgType"] == "SoloMission") all += nation + ' ';
    });
    return all;
  };
  // Writes the runs into the store directly: one for each mission and nation, with an hour to go
  // and 5 points for its player. Japan has the most points among the nations.
  server.with([&](Realm& realm) {
    Field missions = realm.store.change("missions");
    for (const auto& [nation, player] : best) {
      settleExample(realm, player);
      const BSONObject points{{realm.players.find(player), 5}};
      for (const char* mission : {"policy4", "policy14"})
        putAt(missions, std::string("runs.#.") + mission,
              BSONObject{{"run", 1}, {"until", realm.time.now() + kHour}, {"points", points}}, nation);
      putAt(missions, "nations.#", nation == "JP" ? 9 : 5, nation);
    }
  });
  ask();
  EXPECT_EQ(letters(), "");
  server.type("time +3d");
  ask();
  // One request sends the letter of Alba's own nation and that of one other. Germany is the first
  // of those.
  EXPECT_EQ(letters(), "DE FR ");
  server.with([&](Realm& realm) {
    for (const auto& [nation, player] : best)
      EXPECT_EQ(councils::shown(realm, nation)["current"]["policies"]["nationMission"]["1"], "JP")
          << nation << ": those of nations end together";
  });
  // Japan and the United States follow with one request each. The last round expects the same
  // again, because nothing is left to send.
  for (const char* sent : {"DE FR JP ", "DE FR JP US ", "DE FR JP US "}) {
    // After a restart only what is stored is known, so the server must have written down which
    // prizes were sent.
    server.stop();
    server.start();
    server.type("time +1d");
    ask();
    EXPECT_EQ(letters(), sent);
  }
}

// A mission would run for a day, but the election cuts it short.
TEST_F(CouncilsTest, AnElectionEndsAMission) {
  auto timeLeft = [&](const char* nation) {
    return server.with([&](Realm& realm) {
      return councils::shown(realm, nation)["current"]["policies"]["policy14"]["funcEnd"].GetNumber() -
             realm.time.now();
    });
  };
  server.with([&](Realm& realm) { councils::shown(realm, "FR"); });  // the first election is in a day
  server.type("time +20h");
  server.type("mission 14");
  // The election is 24 hours after the council was first asked for and 20 have passed, so 4 are
  // left.
  EXPECT_NEAR(static_cast<double>(timeLeft("FR")), 4 * kHour, 60'000);
  // An hour past the election. The mission of the United States must have ended with it, even
  // though their council is asked for only now.
  server.type("time +5h");
  EXPECT_LT(timeLeft("US"), 0) << "there nobody has asked before the election";
  server.type("mission 14");
  // With the next election further off than a day, the mission has its full length.
  EXPECT_NEAR(static_cast<double>(timeLeft("US")), 24 * kHour, 60'000);
}

TEST_F(CouncilsTest, WhatIsRefused) {
  server.with([&](Realm& realm) {
    found(realm, "first", "FR", "grown");
    found(realm, "second", "FR", "Emil");
    councils::shown(realm, "FR");
    // As an example player Emil is of Germany. A brotherhood goes by the nation of its president,
    // so without this "second" could lose its seat in the French council.
    realm.store.change(record::player, realm.players.find("Emil"))["playerInfo"]["nation"] = "FR";
    // With the higher score "first" leads, so of these two presidents only "grown" may enact.
    councils::elect(realm, realm.time.now(), BSONObject(R"({"first":{"score":2},"second":{"score":1}})"));
    auto donate = [&](const char* player, Value count) {
      return ask(realm, player, service::donateCivToCouncil, {{"count", count}});
    };
    auto enact = [&](const char* player, const char* policy) {
      return ask(realm, player, service::councilActivatePolicy, {{"policyID", policy}});
    };
    // The steps build on each other: respect must be paid before a policy can be enacted, and
    // policy 1 must come before policy 2.
    EXPECT_EQ(enact("grown", "policy1"), "TryLater") << "nobody has paid respect";
    EXPECT_EQ(ask(realm, "grown", service::payRespectToCouncil, {{"count", 1}}), "success");
    EXPECT_EQ(ask(realm, "grown", service::payRespectToCouncil, {{"count", 1}}), "TryLater") << "too early";
    EXPECT_EQ(enact("Emil", "policy1"), "PolicyLeaderHint");
    EXPECT_EQ(enact("grown", "policy2"), "TryLater") << "not its turn";
    EXPECT_EQ(enact("grown", "policy99"), "TryLater");
    EXPECT_EQ(enact("grown", "policy1"), "success");
    EXPECT_EQ(enact("grown", "policy1"), "TryLater") << "it is in force";
    // found() gave each brotherhood 1000. One more than that and a negative count are refused, and
    // the exact sum goes through, so both refusals took nothing.
    EXPECT_EQ(donate("Emil", 1001), "TryLater") << "the treasury holds less";
    EXPECT_EQ(donate("Emil", -5), "TryLater");
    EXPECT_EQ(donate("Emil", 1000), "success");
    settleExample(realm, "Cleo");
    // Cleo is in no brotherhood, and there is no treasury from which she could give.
    EXPECT_EQ(donate("Cleo", 5), "BroNotAllowed");
    EXPECT_EQ(councils::shown(realm, "FR")["current"]["civPoints"], 1000);
  });
  server.type("time +8h");
  server.with([&](Realm& realm) {
    EXPECT_EQ(ask(realm, "grown", service::payRespectToCouncil, {{"count", 1}}), "success");
    // Two and not three: the second try, made too early, was not counted. Eight hours later the
    // same player may pay respect again.
    EXPECT_EQ(councils::shown(realm, "FR")["current"]["respect"], 2);
  });
}

}  // namespace
