// What players can do to a brotherhood by their requests, whatever their game allows.
#include "server/Brotherhoods.h"
#include "server/Call.h"
#include "tests/shared/TestServer.h"

namespace {

// Paula is president, Olaf and Oona are officers, Mia and Max plain members. Sven and Sara are in none.
struct BrotherhoodServer : testing::Test {
  TestServer server;
  // The order counts: they join in it, and EachRankMayDoItsShare goes through askers and targets
  // in it. Its expected strings must be written in the same order, "Po PO Pm PM" and not "PO Po".
  const std::string people = "PoOmMsS";
  const std::string ubid = "weavers";
  // From the letter of a player to the id that players.make() gave. Reading it with a letter that
  // is not in `people` adds an empty id instead of failing.
  std::map<char, std::string> ids;

  BrotherhoodServer() {
    server.with([&](Realm& realm) {
      brotherhoods::settleExamples(realm);
      brotherhoods::found(realm, {.name = "Weavers", .icon = "bro4", .nation = "FR", .desc = ""}, ubid);
      for (char who : people) {
        const std::string id = realm.players.make(
            {.name = std::string(2, who), .password = "secret word", .permKey = "K", .memKey = 1});
        ids[who] = id;
        realm.store.change(record::player, id)["playerInfo"].Merge(
            BSONObject{{"uuid", id}, {"maxPopulation", 100}});
        // The same id as in the Session that ask() makes, so that each of them can ask without
        // logging in.
        realm.store.change(record::account, id)["session"] = "s";
        if (who == 's' || who == 'S') continue;
        brotherhoods::join(realm, ubid, id);
        // Only after join(), since this writes into the entry that joining makes among the
        // members.
        if (who == 'o' || who == 'O') member(realm, who)["officer"] = 1;
      }
      // Sven has applied and Sara has not. That is why "Ps os Os" is expected for accepting, with
      // no pair that ends in S.
      brotherhoods::apply(realm, ubid, ids['s']);
      // The tests count on these amounts: four of item1 make a sale of five fail, ten infantrymen
      // are lent as 8 and 2, and 20'000 is where the sum of the gifts starts.
      Field record = brotherhoods::change(realm, ubid);
      record["wasSought"] = true;
      record["money"] = 20'000;
      record["timeSand"] = 2'000;
      record["items"] =
          BSONObject(R"({"item1": {"count": 4}, "item3": {"count": 5}, "item4": {"count": 5}})");
      record.Merge(BSONObject(R"({"lv": 2, "material": 7000, "scrolls": {"scroll19": {"lv1Count": 5}},
                                  "units": {"heavyInfantry": {"own": 10}}})"));
    });
  }
  // For writing within the server.with() that gave the realm. The entry belongs to the record of
  // the weavers.
  Field member(Realm& realm, char who) { return brotherhoods::change(realm, ubid)["members"][ids[who]]; }

  // Calls the service itself, with no connection in between. A service with named parameters reads
  // them from an object of that name in the body, so the key goes in there, and otherwise at the
  // top. The key is new for each call, so asking twice is two requests and not one that is
  // repeated.
  BSONObject ask(Realm& realm, const Service& service, char asker, BSONObject body) {
    Field told = body;
    if (!service.parameters.empty()) told = body[service.parameters];
    told.AddField("syncKey", newGuid());
    Session session{.id = "s"};
    Call call{.realm = realm, .body = body, .session = session, .address = "", .uuid = ids[asker]};
    return realm.services.at(service.name)(call);
  }
  // For a single request from outside. Who needs to look at the store or undo the request within
  // the same server.with() takes the other ask().
  BSONObject ask(const Service& service, char asker, const BSONObject& body) {
    return server.with([&](Realm& realm) { return ask(realm, service, asker, body); });
  }
  BSONObject record() {
    return server.with([&](Realm& realm) { return brotherhoods::shown(realm, ubid); });
  }
};

// Tries each service with every asker, and with every target if it has one, in peace and at war.
// Who is able is read from the stored record, by whether it differs afterwards, and not from the
// answer alone. The letters of those who changed something are then compared with the table.
TEST_F(BrotherhoodServer, EachRankMayDoItsShare) {
  const BSONObject boost(R"({"upgradeBuff": {"buffIndex": "1", "resNeeded": 0}})"),
      sale(
          R"({"sellInventoryItem": {"itemType": "item", "itemIndex": "item1", "itemLv": 1, "sellAmount": 1}})");
  const BSONObject recruits(R"({"trainCostData": {"heavyInfantryAmount": 1, "totalResourceCost": 0}})"),
      scroll(R"({"scrollActivateData": {"type": "scroll", "scrollIndex": "scroll19", "money": 0}})");
  // A pair is the asker and then the target: "Po" says that Paula can do it to Olaf. `target`
  // names the member of the body that gets the target's id; where it is empty, `body` is sent as
  // it is and one letter stands for the asker. An empty `inWar` says that nobody can do it at war.
  const struct {
    const Service& service;
    std::string_view target;
    BSONObject body;
    const char *inPeace, *inWar;  // who can do it; with a target, to whom
  } cases[] = {
      {service::promoteOfficer, "promoteID", {}, "Po PO Pm PM", ""},
      {service::demoteOfficer, "demoteID", {}, "Po PO", ""},
      {service::kickMember, "memberID", {}, "Po PO Pm PM om oM Om OM", ""},
      {service::quitBrotherhood, "memberID", {}, "PP oo OO mm MM", ""},
      {service::acceptMember, "applicantID", {}, "Ps os Os", "Ps os Os"},
      {service::declineMember, "", {{"applicantID", ids['s']}}, "P o O", "P o O"},
      {service::brotherhoodAnnounce, "", {{"announcement", "Weave!"}}, "P", "P"},
      {service::brotherhoodUpgradeBuff, "", boost, "P", "P"},
      {service::brotherhoodSellItem, "", sale, "P", "P"},
      {service::brotherhoodTrain, "", recruits, "P", "P"},
      {service::brotherhoodBarrackUpgrade, "", {{"upgradeData", DataTree::obj()}}, "P", "P"},
      {service::brotherhoodActivateScroll, "", scroll, "P", "P"},
      {service::brotherhoodBorrowUnits,
       "",
       {{"unitType", "heavyInfantry"}, {"amount", 10}},
       "P o O m M",
       "P o O m M"},
  };
  for (const auto& one : cases) {
    for (int warStatus : {0, 2}) {
      SCOPED_TRACE(std::string(one.service.name) + (warStatus ? " at war" : ""));
      std::string able = server.with([&](Realm& realm) {
        brotherhoods::change(realm, ubid)["warStatus"] = warStatus;
        // The undo() after each attempt goes back to what was saved, so the war status has to be
        // saved before the first one.
        realm.store.save();
        std::string all;
        for (char asker : people) {
          // Without a target the loop runs once, with a blank that stands for nobody.
          for (char target : one.target.empty() ? std::string(1, ' ') : people) {
            BSONObject body = BSONObject::obj();
            if (one.body) body = one.body;
            if (target != ' ') body[one.target] = ids[target];
            const BSONObject before = realm.store.read(record::brotherhood, ubid);
            bool isDone = ask(realm, one.service, asker, body)["request"] == "success";
            // Accepting who is a member already, and declining nobody, succeeds and changes nothing.
            bool hasChanged = before != realm.store.read(record::brotherhood, ubid);
            // A request that is refused must leave the record as it was. The reverse is allowed: a
            // success may change nothing.
            EXPECT_TRUE(isDone || !hasChanged) << asker << target;
            if (hasChanged)
              all += (all.empty() ? "" : " ") + std::string(1, asker) +
                     (target == ' ' ? "" : std::string(1, target));
            // Each attempt has to start from the same record. If Paula's acceptance of Sven
            // stayed, Olaf's would change nothing and "os" would be missing from the result.
            realm.store.undo();
          }
        }
        return all;
      });
      EXPECT_EQ(able, warStatus ? one.inWar : one.inPeace);
    }
  }
}

// Names are alike if they differ only in case, spaces or the width of their letters: "We avers"
// and the wide spelling both count as "Weavers". Names made mostly of signs must still be told
// apart from a free one. "Weaver" shows that a name which is merely the beginning of another is
// allowed.
TEST_F(BrotherhoodServer, ANewNameIsNotLikeAnothers) {
  server.with([](Realm& realm) {
    for (const char* name : {"＼(^o^)／", "＼TEAM／"})
      brotherhoods::found(realm, {.name = name, .icon = "bro4", .nation = "FR", .desc = ""});
  });
  // The first entry spells out std::pair because the type of the list is deduced from it; the bare
  // braces after it could not give one. The name that is accepted stands last, since founding
  // makes Sven a member of his own brotherhood.
  for (auto [name, reason] : {std::pair("weavers ", "BroNameTaken"),
                              {"Ｗｅａｖｅｒｓ", "BroNameTaken"},
                              {"We avers", "BroNameTaken"},
                              {"Gate Keepers", "BroNameTaken"},
                              {"＼(^o^)／", "BroNameTaken"},
                              {"＼TEAM／", "BroNameTaken"},
                              {"Weaver", ""}}) {
    server.with([&](Realm& realm) {
      // Plenty before each attempt, so that the answer is about the name. Who can't pay is refused
      // with BroNotAllowed instead.
      realm.store.change(record::player, ids['s'])["playerInfo"]["material"]["curPoints"] = 1'000'000;
    });
    EXPECT_EQ(ask(service::brotherhoodCreate, 's',
                  {{"brotherhoodName", name}, {"brotherhoodIcon", "bro2"}})["failReason"]
                  .text(),
              reason)
        << name;
  }
}

// Officers act on what their devices show, which may be out of date. Accepting somebody who is in
// already counts as done, while a full brotherhood and an applicant who went elsewhere are refused
// with reasons of their own.
TEST_F(BrotherhoodServer, TwoOfficersAcceptTheSameOneAndTheLastOne) {
  auto accept = [&](char officer, char whom) {
    return ask(service::acceptMember, officer, {{"applicantID", ids[whom]}});
  };
  // Five are members, so there is room for exactly one more.
  server.with([&](Realm& realm) { brotherhoods::change(realm, ubid)["maxMember"] = 6; });
  EXPECT_EQ(accept('O', 's')["request"], "success");
  BSONObject second = accept('o', 's');
  EXPECT_EQ(second["request"], "success");
  // Still 6 and not 7: the second acceptance did not count Sven again.
  EXPECT_EQ(second["brotherhood"]["currentMember"], 6);

  // One can apply to a full brotherhood; only the acceptance fails. Her application stays, so she
  // could be accepted once there is room.
  EXPECT_EQ(ask(service::applyBrotherhood, 'S', {{"ubid", ubid}})["request"], "success");
  BSONObject late = accept('o', 'S');
  EXPECT_EQ(late["failReason"], "BroNoVacancy");
  EXPECT_EQ(late["brotherhood"]["applicants"].Count(), 1) << "he sees how things stand";

  EXPECT_EQ(ask(service::applyBrotherhood, 'S', {{"ubid", "lanterns"}})["request"], "success");
  // She joins the other one without an answer to her application here, which is then of no use.
  // The next acceptance gives BroApplicantGone, and no applicant is left in the record.
  server.with([&](Realm& realm) { brotherhoods::join(realm, "lanterns", ids['S']); });
  EXPECT_EQ(accept('o', 'S')["failReason"], "BroApplicantGone");
  EXPECT_EQ(record()["applicants"].Count(), 0);
}

// Rank comes before contribution. Oona with 9 follows Paula and then Olaf with 5, although Max has
// given 200 and Mia 100; those two come after the officers, again the larger giver first.
TEST_F(BrotherhoodServer, SomebodyFollowsWhoLeavesAndTheLastOneEndsIt) {
  server.with([&](Realm& realm) {
    for (auto [who, given] : {std::pair('o', 5), {'O', 9}, {'m', 100}, {'M', 200}})
      brotherhoods::contribute(realm, ids[who], given);
  });
  for (char next : std::string("POoMm")) {
    // Looked at before the quit, so it tells whom the one before left in charge. For Paula it
    // tells that the fixture made her president.
    EXPECT_EQ(record()["members"][ids[next]]["president"], 1) << next;
    EXPECT_EQ(ask(service::quitBrotherhood, next, {{"memberID", ids[next]}})["request"], "success");
  }
  auto found = [&] {
    // A part of the name in other letters is enough: "EAVE" finds "Weavers". So a count of 0 says
    // that the brotherhood is gone and not that the spelling differs.
    return ask(service::brotherhoodSearch, 'S', {{"brotherhoodName", "EAVE"}})["brotherhoodData"].Count();
  };
  EXPECT_EQ(found(), 0);
  server.with([&](Realm& realm) {
    realm.store.change(record::player, ids['P'])["playerInfo"]["material"] =
        BSONObject{{"curPoints", 10'000}};
  });
  // The name that was refused as taken in the test of names is free again, since the last member
  // has left.
  BSONObject founding{{"brotherhoodName", "weavers"}, {"brotherhoodIcon", "bro22"}, {"brotherhoodDesc", ""}};
  EXPECT_EQ(ask(service::brotherhoodCreate, 'm', founding)["failReason"], "BroNotAllowed") << "he can't pay";
  // The text is far too long, yet the founding succeeds: it is shortened, not refused.
  founding["brotherhoodDesc"] = std::string(100'000, 'x');
  BSONObject founded = ask(service::brotherhoodCreate, 'P', founding)["brotherhoodData"];
  EXPECT_EQ(founded["currentMember"], 1);
  EXPECT_LT(founded["brotherhoodDesc"].text().size(), 5000U) << "all members get it";
  EXPECT_EQ(found(), 1);
}

// A gift or a sale is done as a whole or not at all. Refused ones must leave no trace, which the
// sums after the gifts and the stamp after the sales show.
TEST_F(BrotherhoodServer, OnlyWhatSomebodyHasCanBeGivenOrSold) {
  server.with([&](Realm& realm) {
    Field player = realm.store.change(record::player, ids['m']);
    // More than 32 bits can hold, so the amounts must be counted in wider numbers all the way.
    player["playerInfo"]["money"] = BSONObject{{"curPoints", 5'000'000'000}};
    player["scrolls"] = BSONObject(R"({"scroll18": {"lv1Count": 2}, "scroll1": {"lv1Count": 2}})");
  });
  // The gifts are made in this order by the same player, so each one finds what those before it
  // left. A thousand of money is worth one coin: 4'000'000'000 gives 4'000'000, and 499 gives
  // 0.499, which becomes 0. The gift with -5 also holds a good scroll, which must not be taken.
  const struct {
    const char* info;
    Value coins;  // -1: refused
  } gifts[] = {
      {R"({"resource": {"money": 5000000001}})", -1},
      {R"({"resource": {"money": -5}, "scroll": {"scroll18": 1}})", -1},
      {R"({"resource": {"gem": 5}})", -1},
      {R"({"scroll": {"scroll1": 1}})", -1},
      {R"({"scroll": {"scroll18": 3}})", -1},
      {R"({"item": {"../x": 1}})", -1},
      {R"({"resource": {}})", -1},
      {R"({"resource": {"money": 499, "material": 0}})", 0},
      {R"({"scroll": {"scroll18": 1}})", 0},  // 0.5, to the even number
      {R"({"resource": {"money": 4000000000}})", 4'000'000},
  };
  Value total = 0;
  for (const auto& gift : gifts) {
    SCOPED_TRACE(gift.info);
    BSONObject answer = ask(service::donateToBrotherhood, 'm', {{"donationInfo", BSONObject(gift.info)}});
    EXPECT_EQ(answer["request"] == "success", gift.coins >= 0);
    // A refused gift adds 0 instead of its -1. The answer to it still carries the brotherhood,
    // with the contribution as it was.
    total += std::max<Value>(0, gift.coins);
    EXPECT_EQ(answer["brotherhood"]["members"][ids['m']]["contribution"], total);
  }
  BSONObject now = record();
  EXPECT_EQ(now["money"], 20'000 + 499 + 4'000'000'000);
  // One from the gift that succeeded; the one sent along with the negative money did not arrive.
  EXPECT_EQ(now["scrolls"]["scroll18"]["lv1Count"], 1);
  EXPECT_EQ(now["lv"], 100);

  // Paula may sell, so what is refused is the sale: five where there are four, a negative amount,
  // a level of which there is none, and an index that is the name of another part of the record.
  for (const char* sale :
       {R"({"itemType": "item", "itemIndex": "item1", "itemLv": 1, "sellAmount": 5, "sellMoney": 9999})",
        R"({"itemType": "item", "itemIndex": "item1", "itemLv": 1, "sellAmount": -1})",
        R"({"itemType": "scroll", "itemIndex": "scroll18", "itemLv": 9, "sellAmount": 1})",
        R"({"itemType": "item", "itemIndex": "members", "itemLv": 1, "sellAmount": 1})"})
    EXPECT_EQ(ask(service::brotherhoodSellItem, 'P', {{"sellInventoryItem", BSONObject(sale)}})["request"],
              "failed")
        << sale;
  // The same stamp as before the sales, so none of them was counted as a change.
  EXPECT_EQ(record()["stamp"], now["stamp"]);
}

// Two members want the last units; the second one reads that they are gone.
TEST_F(BrotherhoodServer, UnitsAreLentOnceAndToWhoHasRoom) {
  // A default argument is evaluated at every call, so each borrowing without a key is a new
  // request.
  auto borrow = [&](char who, Value amount, const std::string& key = newGuid()) {
    return ask(service::brotherhoodBorrowUnits, who,
               {{"unitType", "heavyInfantry"}, {"amount", amount}, {"syncKey", key}});
  };
  auto lent = [&](char who) {
    return server.with([&](Realm& realm) {
      return realm.store.read(record::player, ids[who])["units"]["broArmy"]["own"].GetNumber();
    });
  };
  // 31 is also more than the ten in stock, but the reason is his lack of room, not BroUnitsGone.
  EXPECT_EQ(borrow('m', 31)["failReason"], "BroNotAllowed") << "he has room for 30";
  // The same key twice is one request sent again. Both answers say 8, and the stock falls once,
  // from 10 to 2.
  for (int times = 0; times < 2; ++times) EXPECT_EQ(borrow('m', 8, "one key")["broArmy"]["own"], 8);
  EXPECT_EQ(record()["units"]["heavyInfantry"]["own"], 2);
  // One unit would be in stock, but who still has borrowed units gets no more.
  EXPECT_EQ(borrow('m', 1)["failReason"], "BorrowNeedEmpty");
  BSONObject late = borrow('M', 8);
  EXPECT_EQ(late["failReason"], "BroUnitsGone");
  EXPECT_EQ(late["brotherhood"]["units"]["heavyInfantry"]["own"], 2) << "he sees how things stand";
  EXPECT_EQ(borrow('M', 2)["request"], "success");
  EXPECT_EQ(lent('m'), 8);
  EXPECT_EQ(lent('M'), 2);
  // One entry for Mia's 8 and one for Max's 2. Neither the repeated request nor the refused ones
  // are in it.
  EXPECT_EQ(record()["borrowHistory"].Count(), 2);
}

// A device tells which record it has, and gets what it lacks.
TEST_F(BrotherhoodServer, AHeartbeatBringsWhatIsNew) {
  const std::string stamp = record()["stamp"].text();
  // At the start of a session a member gets the whole record even if his stamp is the latest.
  // Later he gets it only if his device names no brotherhood or another one; with the right one,
  // an old stamp brings an update and the latest brings nothing. Sven, who is no member, gets
  // nothing at all.
  const struct {
    char who;
    bool isStart;
    std::string localUBID, stamp;
    const char* brings;
  } cases[] = {
      {'m', true, ubid, stamp, "newBrotherhoodData"},
      {'m', false, "", "", "newBrotherhoodData"},
      {'m', false, "lanterns", stamp, "newBrotherhoodData"},
      {'m', false, ubid, "older", "brotherhoodUpdate"},
      {'m', false, ubid, stamp, ""},
      {'s', true, ubid, stamp, ""},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.brings + std::string(1, one.who));
    // The object must be there already, since the parts of the heartbeat write into it.
    BSONObject answer{{"playerUpdate", BSONObject::obj()}};
    server.with([&](Realm& realm) {
      Session session{.id = "s"};
      Call call{.realm = realm,
                .body = {{one.isStart ? "heartbeatInitSession" : "sessionID", "s"},
                         {"playerData", BSONObject{{"localUBID", one.localUBID}}},
                         {"brotherhoodData", BSONObject{{"stamp", one.stamp}, {"money", 999'999}}}},
                .session = session,
                .address = "",
                .uuid = ids[one.who]};
      for (const auto& add : realm.heartbeatParts) add(call, answer);
    });
    EXPECT_EQ(answer["playerUpdate"]["ubid"], one.who == 'm' ? ubid : "");
    // Both names would be joined if both came, and the comparison would fail.
    std::string brought;
    for (const char* record : {"newBrotherhoodData", "brotherhoodUpdate"})
      if (answer.HasField(record)) brought += record;
    EXPECT_EQ(brought, one.brings);
    // Made a string because `brings` is a pointer: comparing two of those would compare addresses
    // and not letters.
    EXPECT_EQ(answer["newBrotherhoodData"].HasField("BrotherhoodLv"),
              one.brings == std::string("newBrotherhoodData"));
  }
  EXPECT_EQ(record()["money"], 20'000) << "what a device says of it is nothing";
}

}  // namespace
