// What the server keeps between two heartbeats, and for a player who changes his device.
#include "engine/Utf8.h"
#include "server/Call.h"
#include "server/Mail.h"
#include "server/RTSArena.h"
#include "tests/server/Caller.h"
#include "tests/shared/Framed.h"
#include "tests/shared/TestServer.h"

namespace {

// Ann with her first device, which has begun a session and sent its heartbeatInit. The tests go on
// from there with plain heartbeats, or bring in a second device.
struct HeartbeatsTest : testing::Test {
  TestServer server;
  Caller phone{server.options.port};

  HeartbeatsTest() {
    phone.name = "Ann";
    phone.password = "correct horse";
    phone.uuid = server.with([&](Realm& realm) {
      return realm.players.make(
          {.name = phone.name, .password = phone.password, .permKey = "K", .memKey = 7});
    });
    phone.begin();
    beat(phone, service::heartbeatInit);
  }
  BSONObject beat(const Caller& device, const Service& service = service::heartbeat,
                  const char* playerData = "{}") {
    return device.serve(service, {{"playerData", BSONObject(playerData)}}).secret;
  }
  // The ids of the messages in an answer.
  static std::string messages(FieldView answer) {
    // Keeps the order of the answer and puts a space after each id, as in "gift letter "; no
    // messages give an empty text.
    std::string all;
    for (FieldView message : answer["playerUpdate"]["messages"]) all += message["umid"].text() + ' ';
    return all;
  }
  FieldView stored() {
    return server.with([&](Realm& realm) { return realm.store.read(record::player, phone.uuid); });
  }
};

TEST_F(HeartbeatsTest, APriceCountsOnceAndIsToldUntilTheDeviceHasIt) {
  // The same requests come twice, as if the first answers had been lost. The syncKeys tell the
  // server that it knows them, so 30 gems are taken from 500 once, which leaves 470 and not 440,
  // and 8 stamina from 50, which leaves 42. The price is in usedGem; the 1 in gem does not become
  // the new count.
  for (int again = 0; again < 2; ++again) {
    phone.serve(service::updateGem, {{"gem", 1}, {"syncKey", "k1"}, {"usedGem", 30}});
    phone.serve(service::uploadSyncData,
                {{"syncKey", "k2"}, {"reduceData", BSONObject(R"({"usedStamina":8})")}});
  }
  EXPECT_EQ(stored()["playerInfo"]["gem"], 470);
  EXPECT_EQ(stored()["playerInfo"]["pvpData"]["currentStamina"], 42);
  EXPECT_EQ(stored()["playerInfo"]["pvpData"]["usedStamina"], 8);

  // Under syncKeys the device names the prices it has already worked in. k1 is among them, so just
  // k2 is told, as a message that has the key as its umid. Once both are named, nothing is left to
  // tell.
  BSONObject answer = beat(phone, service::heartbeat, R"({"gem":470,"syncKeys":{"k1":1}})");
  EXPECT_EQ(messages(answer), "k2 ");
  EXPECT_EQ(answer["playerUpdate"]["messages"][0]["reduceData"].Print(), R"({"usedStamina":8})");
  EXPECT_EQ(messages(beat(phone, service::heartbeat, R"({"syncKeys":{"k1":1,"k2":1}})")), "");
}

TEST_F(HeartbeatsTest, AnEditCountsOnceItCanBeRead) {
  const auto folder = server.options.data / "players" / phone.uuid, file = folder / "player.json",
             aside = folder / "player.json.damaged";
  // ASSERT_NE leaves this lambda and not the test, so after a text that was not found the test
  // runs on with the file unchanged.
  auto replace = [](const std::filesystem::path& in, const std::string& what, const std::string& by) {
    std::ifstream from(in);
    std::string text(std::istreambuf_iterator<char>(from), {});
    ASSERT_NE(text.find(what), std::string::npos) << text;
    std::ofstream(in) << replaceAll(text, what, by);
  };
  beat(phone, service::heartbeat, R"({"gem":470})");
  beat(phone, service::heartbeat, R"({"gem":471})");
  // The new text brings a comma of its own, so there are two in a row and the file can't be read.
  // The server puts it aside as player.json.damaged and goes back to the state before the last
  // heartbeat, 470 and not 471. Asking again must not cost him the damaged file, which holds his
  // edit.
  replace(file, "\"gem\":471", "\"gem\":5000,");
  for (int again = 0; again < 2; ++again) {  // he forgets to rename it
    const std::string said = server.type("resync Ann");
    EXPECT_NE(said.find(" before your edit: mend players/" + phone.uuid + "/player.json.damaged"),
              std::string::npos)
        << said;
    EXPECT_EQ(stored()["playerInfo"]["gem"], 470);
  }
  replace(aside, ",,", ",");
  std::filesystem::rename(aside, file);
  EXPECT_EQ(server.type("resync Ann"), "Ann fetches everything with the next heartbeat");
  EXPECT_EQ(stored()["playerInfo"]["gem"], 5000);
}

// When thousands play, the disk is what they wait for.
TEST_F(HeartbeatsTest, AHeartbeatWaitsTwiceForTheDisk) {
  beat(phone);
  std::vector<std::string> waits;
  server.with([&](Realm& realm) {
    // The hook serves as a probe here: it notes each flush and allows everything. It writes to a
    // local of this test, so it has to be taken out before `waits` goes away, and before the test
    // reads it.
    realm.files.allow = [&](std::string_view operation, const Files::Path& path) {
      if (operation == "flush") waits.push_back(path.filename());
      return true;
    };
  });
  beat(phone, service::heartbeat, R"({"gem":470})");
  server.with([](Realm& realm) { realm.files.allow = nullptr; });
  // First the new content beside the old file, then the folder named after the uuid. Flushing the
  // folder is what makes a changed file name last.
  EXPECT_EQ(waits, (std::vector<std::string>{"player.json.next", phone.uuid}));
}

TEST_F(HeartbeatsTest, NobodyMarchesTooOften) {
  BSONObject units = BSONObject::obj();
  server.with([&](Realm& realm) {
    Field player = realm.store.change(record::player, phone.uuid);
    player["playerInfo"]["nation"] = "FR";
    for (Field unit : player["units"]) {
      unit["own"] = 1000;
      units[unit.key()] = BSONObject{{"unitType", unit.key()}, {"own", 1}};
    }
  });
  auto march = [&] {
    // A new syncKey each time, or the second march would pass for a repetition of the first.
    BSONObject data{{"uaid", "world1"}, {"syncKey", newGuid()}, {"units", units}};
    data.Merge(BSONObject{{"sourceCity", kCamp}, {"targetCity", "rally1"}, {"ucid", kNormalChannel}});
    return phone.serve(service::rtsDeploy, {{"marchData", data}}).secret;
  };
  phone.serve(service::joinRTSArena, {{"uaid", "world1"}, {"syncKey", "k"}});
  ASSERT_EQ(march()["request"], "success");
  server.with([&](Realm& realm) {
    // Adds 500 copies of an entry under new ids, as if she had asked that often. Neither this nor
    // two changes of address may keep her from being served afterwards.
    Field asked = realm.store.change(record::account, phone.uuid)["asked"];
    for (int n = 0; n < 500; ++n) asked[newGuid()] = BSONObject(asked[0]);
  });
  phone.from = "127.0.0.2";
  EXPECT_EQ(phone.serve(service::getKeys).secret["request"], "success") << "he has moved";
  phone.from = "127.0.0.3";
  EXPECT_EQ(
      phone.serve(service::login, {{"username", "Ann"}, {"password", "correct horse"}}).secret["request"],
      "success");
  for (int again = 0; again < 2; ++again) EXPECT_EQ(march()["request"], "success");
}

// --- When there is more to do than the server can, as after a restart with many games

struct BusyServerTest : HeartbeatsTest {
  static constexpr std::chrono::milliseconds kMoment{100};  // long enough to reach the server
  Caller desktop{server.options.port};
  // The names of the noted services in the order in which the server carried them out, each with a
  // space behind it. What the server left out is missing here, which no answer could show once the
  // caller has hung up.
  std::string done;

  BusyServerTest() {
    desktop.begin();
    noteWhatIsDone();
  }
  void noteWhatIsDone() {
    server.with([&](Realm& realm) {
      for (const Service& service : {service::heartbeat, service::updateGem, service::login}) {
        auto& answer = realm.services[service.name];
        // `work` takes the old handler before the new one is assigned, so the wrapper calls that
        // and not itself. A restart brings back plain handlers and needs a new call; two calls
        // without a restart would note each request twice.
        answer = [this, name = service.name, work = answer](Call& call) {
          done.append(name).append(" ");
          return work(call);
        };
      }
    });
  }
  // Holds the server inside server.with while `ask` sends, so the requests pile up and are dealt
  // with together afterwards. `ask` must not wait for an answer or call server.with itself, as
  // neither would come back: use a caller that hangs up, or come().
  void whileItIsBusy(const std::function<void()>& ask) {
    std::promise<void> begun, over;
    auto busy = std::async([&] {
      server.with([&](Realm&) {
        begun.set_value();
        over.get_future().wait();
      });
    });
    begun.get_future().wait();
    ask();
    over.set_value();
  }
  // He waits for the answer while the test goes on, and has asked before anybody else comes.
  static std::future<BSONObject> come(std::function<BSONObject()> ask) {
    // Read before the thread starts, or a quick request would be missed. The counter is shared by
    // the callers, so one request at a time may be on its way out. The loop also ends when `ask`
    // is over without having written anything.
    const int before = Caller::written;
    auto answer = std::async(std::launch::async, std::move(ask));
    while (Caller::written == before &&
           answer.wait_for(std::chrono::milliseconds(1)) != std::future_status::ready)
      continue;
    return answer;
  }
  // The server comes to `early` when they have waited for longer than it thinks that anybody does. `late` are just in
  // time.
  void whileItIsLate(
      const std::function<void()>& early, const std::function<void()>& late = [] {}) {
    server.stop();
    server.options.patience = 3 * kMoment;
    server.start();
    noteWhatIsDone();
    std::promise<void> last, over;
    server.with([&](Realm& realm) {
      // Two requests pass at once and the third holds the server. Those of `early` queue behind it
      // and grow older than the patience of 300 ms during the sleep; those of `late` come after
      // the sleep. The handler refers to promises of this function, so this service must not be
      // asked again once it returns.
      realm.services[service::secureTunnelTest.name] = [&, n = 0](Call&) mutable {
        if (++n < 3) return success();
        last.set_value();
        over.get_future().wait();
        return success();
      };
    });
    std::vector<std::future<BSONObject>> others;
    whileItIsBusy([&] {
      for (int n = 0; n < 3; ++n)
        others.push_back(come([&] { return desktop.serve(service::secureTunnelTest).secret; }));
      early();
    });
    last.get_future().wait();
    std::this_thread::sleep_for(server.options.patience);
    late();
    over.set_value();
  }
  BSONObject login(const char* name = "Ann") {
    return desktop.serve(service::login, {{"username", name}, {"password", "correct horse"}}).secret;
  }
  Value gems() { return stored()["playerInfo"]["gem"].GetNumber(); }
  // Who hangs up gets no answer to wait for, so this looks every 10 ms, for about ten seconds at
  // most.
  bool comesTo(Value wanted) {
    for (int n = 0; n < 1000 && gems() != wanted; ++n)
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    return gems() == wanted;
  }
};

// Most have given up and ask again by the time the server comes to them.
TEST_F(BusyServerTest, LeavesOutWhatNobodyWaitsFor) {
  phone.hangsUp = true;
  whileItIsBusy([&] { beat(phone, service::heartbeat, R"({"gem":400})"); });
  EXPECT_TRUE(comesTo(400)) << "it can be his last";

  std::future<BSONObject> answer;
  whileItIsBusy([&] {
    // Of these four requests one is carried out. The heartbeat with 200 makes the one with 300
    // needless, and nobody waits for the updateGem answers any more. The last heartbeat must still
    // come before the login, or the desktop would start from 400.
    for (const char* told : {R"({"gem":300})", R"({"gem":200})"}) {
      beat(phone, service::heartbeat, told);
      phone.serve(service::updateGem, {{"gem", 1}});
    }
    answer = come([&] { return login(); });
  });
  EXPECT_EQ(answer.get()["player"]["playerInfo"]["gem"], 200) << "he has ended his game on the phone";

  whileItIsBusy([&] { beat(phone, service::heartbeat, R"({"gem":100})"); });
  desktop.uuid = phone.uuid;
  desktop.password = phone.password;
  // Its answer shows that the server is past the phone's heartbeat, which came before it. Without
  // that, 200 could just mean that the heartbeat has not been looked at yet.
  desktop.serve(service::getKeys);
  EXPECT_EQ(gems(), 200) << "he plays on the desktop now";
  EXPECT_EQ(done, "heartbeat heartbeat login heartbeat ");
}

TEST_F(BusyServerTest, NonsenseOfWhoHasHungUpHarmsNobody) {
  Caller stranger(server.options.port);
  stranger.session = phone.session;  // it travels in the clear
  stranger.key = "SOMEBODYELSESKEY";
  stranger.hangsUp = phone.hangsUp = true;
  whileItIsBusy([&] {
    beat(phone, service::heartbeat, R"({"gem":300})");
    beat(phone, service::heartbeat, R"({"gem":200})");
    // The latest heartbeat of this session, but under a key that does not fit. Going by the
    // session alone, the server would drop the 200 for it and then fail to read it.
    beat(stranger, service::heartbeat, R"({"gem":100})");
    for (const char* clear : {"zol", "{}", R"({"c":"bluebird","i":"../names"})"})
      stranger.send(framed(clear + std::string(8, '\x0f')));
  });
  EXPECT_TRUE(comesTo(200)) << "the later heartbeat counts";
  EXPECT_EQ(done, "heartbeat ");
}

TEST_F(BusyServerTest, AnswersOneRequestOfAConnectionAfterTheOther) {
  server.stop();
  server.options.strangerIdle = 5 * kMoment;
  server.start();
  asio::io_context io;
  asio::ip::tcp::socket socket(io);
  socket.connect({asio::ip::make_address("127.0.0.1"), static_cast<uint16_t>(server.options.port)});
  std::this_thread::sleep_for(kMoment);
  whileItIsBusy([&] {
    const std::string gateway = encodeFrame(BSONObject{{"c", "zol"}});
    // Three requests in one piece, before the first is answered. A connection that waits for the
    // server must not be closed as idle, though the wait alone lasts as long as strangerIdle.
    asio::write(socket, asio::buffer(gateway + gateway + gateway));
    std::this_thread::sleep_for(server.options.strangerIdle);  // he is not idle, the server is late
  });
  FrameReader reader;
  std::array<char, 4096> piece;
  for (int answers = 0; answers < 3;) {
    reader.add({piece.data(), socket.read_some(asio::buffer(piece))});
    while (auto body = reader.next()) answers += nakedPart(*body)["c"] == "zol";
  }
}

// He is about to give up, and asks again then. Who has just come can be answered in time.
TEST_F(BusyServerTest, WhoHasWaitedForLongGivesWay) {
  // They live out here because the future of std::async waits in its destructor: inside the
  // lambdas it would wait for a server that is still being held.
  std::future<BSONObject> told, nobody, ann;
  whileItIsLate([&] { told = come([&] { return beat(phone, service::heartbeat, R"({"gem":300})"); }); },
                [&] {
                  nobody = come([&] { return login("Nobody"); });
                  ann = come([&] { return login(); });
                });
  EXPECT_EQ(ann.get()["player"]["playerInfo"]["gem"], 300) << "what she has told comes first";
  EXPECT_EQ(told.get()["request"], "success") << "she has waited all the same";
  // Nobody's login is in time and overtakes the heartbeat, which has waited too long. Ann's login
  // is in time as well, but needs what her phone has told, so the heartbeat is fetched just before
  // it.
  EXPECT_EQ(done, "login heartbeat login ");
}

TEST_F(BusyServerTest, WhatIsAskedAgainKeepsItsPlace) {
  std::future<BSONObject> ann;
  phone.hangsUp = true;
  whileItIsLate([&] {
    beat(phone, service::heartbeat, R"({"gem":300})");
    ann = come([&] { return login(); });
    beat(phone, service::heartbeat, R"({"gem":200})");
  });
  EXPECT_EQ(ann.get()["player"]["playerInfo"]["gem"], 200) << "she has ended her game on the phone";
  // The second heartbeat takes the place of the first, ahead of the login, and brings its newer
  // 200 there. At the end of the queue it would come too late for the login.
  EXPECT_EQ(done, "heartbeat login ");
}

// A changed game tells what it likes.
TEST_F(HeartbeatsTest, NobodyEarnsByPaying) {
  server.with([&](Realm& realm) {
    Field player = realm.store.change(record::player, phone.uuid);
    player["playerInfo"]["nation"] = "FR";
    player["battles"]["gloryMedals"] = 100;
  });
  const BSONObject before = stored();
  struct Case {
    const Service& service;
    const char* fields;
  };
  const Case cases[] = {
      {service::updateGem, R"({"syncKey":"a","usedGem":-30})"},
      {service::updateGem, R"({"gem":-30})"},
      {service::uploadSyncData, R"({"syncKey":"b","reduceData":{"honor":-500}})"},
      {service::uploadSyncData,
       R"({"syncKey":"c","reduceData":{"usedStamina":1,"units":{"navy":{"own":-5}}}})"},
  };
  // Each request has to fail as a whole: in the last one a fair price of 1 stamina stands beside
  // the negative one, and it must not be taken either.
  for (const Case& one : cases)
    EXPECT_EQ(phone.serve(one.service, BSONObject(one.fields)).secret["request"], "failed") << one.fields;
  EXPECT_EQ(stored(), before);

  auto honor = [&](const std::string& spentHonor) {
    // Written as text so that a key can occur more than once in it.
    beat(phone, service::heartbeat, ("{\"spentHonor\":{" + spentHonor + "}}").c_str());
    return toInt(stored()["battles"]["gloryMedals"].GetNumber());
  };
  // Each key stands for a total and the difference to the last one counts: 100 - 60 leaves 40, and
  // 0 for the same key gives the 60 back.
  EXPECT_EQ(honor(R"("k":60)"), 40);
  EXPECT_EQ(honor(R"("k":0,"k":0,"k":0)"), 100) << "given back once";
  phone.serve(service::uploadSyncData,
              BSONObject(R"({"syncKey":"m","reduceData":{"honor":9000000000000000000}})"));
  // Together the two are more than 64 bits with a sign can hold, and the medals must stop at 0.
  // What comes back afterwards is what was really taken, not what was claimed.
  EXPECT_EQ(honor(R"("m":9000000000000000000,"n":9000000000000000000)"), 0);
  EXPECT_EQ(honor(R"("m":0,"n":-9000000000000000000)"), 100) << "what he had";

  server.type("mission 14");
  auto pointsAfter = [&](Value earned) {
    BSONObject told{{"syncKey", newGuid()}, {"nationMission", 1}, {"points", earned}};
    EXPECT_EQ(phone.serve(service::uploadMissionPoints, {{"missionPoints", told}}).secret["request"],
              "success");
    return server.with(
        [](Realm& realm) { return realm.store.read("missions")["nations"]["FR"].GetNumber(); });
  };
  // The negative points are answered with success, too, but leave the nation at 30.
  EXPECT_EQ(pointsAfter(30), 30);
  EXPECT_EQ(pointsAfter(-50), 30);
}

// Who writes a new feature sees in the server's lines what he has forgotten.
TEST_F(HeartbeatsTest, TheServerPrintsWhatItDoesNotTake) {
  EXPECT_EQ(phone.serve(service::applyBrotherhood, {{"ubid", "b1"}}).secret["failReason"], "TryLater");
  phone.serve(service::heartbeat,
              {{"playerData", BSONObject::obj()},
               {"brotherhoodData", BSONObject{{"withUnits", true}, {"withBuff", false}}}});
  std::string printed;
  for (const Log::Line& line : server.log.lines()) printed += line.text + '\n';
  EXPECT_NE(printed.find("applyBrotherhood: the client has to send a \"syncKey\""), std::string::npos)
      << printed;
  EXPECT_NE(printed.find("brotherhoodData, which came withUnits"), std::string::npos) << printed;
  EXPECT_EQ(printed.find("withBuff"), std::string::npos);
}

// A device can take a gift, confirm it and die before the server hears what it has become.
TEST_F(HeartbeatsTest, AGiftOutlivesTheDeviceThatConfirmedIt) {
  server.with([&](Realm& realm) {
    sendMessage(realm, phone.uuid, {{"umid", "gift"}, {"hide", true}, {"rewards", BSONObject{{"gem", 50}}}});
    sendMessage(realm, phone.uuid, {{"umid", "letter"}});
  });
  EXPECT_EQ(messages(beat(phone)), "gift letter ");
  // Confirming ends the telling on this phone, but no heartbeat has said yet that the gems are in.
  // So the gift waits for a device that reports it under handledMessages, while the letter moves
  // into the player's own messages.
  phone.serve(service::confirmMessage, {{"confirmedMessages", DataTree::arr({"gift", "letter"})}});
  EXPECT_EQ(messages(beat(phone)), "");

  Caller desktop(server.options.port);
  desktop.uuid = phone.uuid;
  desktop.password = phone.password;
  desktop.begin();
  BSONObject player =
      desktop.serve(service::login, {{"username", "Ann"}, {"password", "correct horse"}}).secret["player"];
  EXPECT_EQ(player["interact"]["messages"][0]["umid"], "letter");
  phone.serve(service::confirmMessage, {{"confirmedMessages", DataTree::arr({"gift"})}});  // too late
  EXPECT_EQ(messages(beat(desktop, service::heartbeatInit)), "gift ");
  EXPECT_EQ(messages(beat(desktop, service::heartbeat, R"({"gem":550,"handledMessages":{"gift":1}})")), "");
  EXPECT_EQ(beat(phone)["failReason"], "multiLogin");
  EXPECT_EQ(phone.serve(service::updateGem, {{"gem", 1}}).secret["failReason"], "multiLogin");
  // The 500 from the start and the gift's 50, once, though it was handed to two devices.
  EXPECT_EQ(stored()["playerInfo"]["gem"], 550);
}

}  // namespace
