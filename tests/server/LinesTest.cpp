// Who is heard on the connections that stay open, and who is not.
#include "server/Port.h"
#include "server/Realm.h"
#include "tests/shared/Onlooker.h"

namespace {

// Talks to the chat and map lines as a device does, through real connections. Alba is of FR and in
// a brotherhood, Cleo is of JP and in none, so each channel has somebody who belongs to it and
// somebody who doesn't. The server is declared first because the two players are made in it while
// the fixture is initialised.
struct LinesTest : testing::Test {
  TestServer server;
  std::string alba = make("Alba", "FR", "gatekeepers"), cleo = make("Cleo", "JP", "");

  std::string make(const std::string& name, const std::string& nation, const std::string& ubid) {
    return server.with([&](Realm& realm) {
      std::string uuid = realm.players.make({.name = name, .password = "secret"});
      Field player = realm.store.change(record::player, uuid);
      player["playerInfo"]["nation"] = nation;
      player["interact"]["ubid"] = ubid;
      realm.players.settleAt(uuid, "127.0.0.1");
      return uuid;
    });
  }
  // A new connection on each call. The port is asked for each time, so it is also right after a
  // restart.
  Caller line(const char* name) {
    return Caller(server.with([&](Realm& realm) { return realm.lines.at(name)->number(); }));
  }

  // The sender's name and VIP level are false on purpose: the server has to put its own in their
  // place.
  static std::string say(std::string_view uuid, std::string_view cmd, std::string_view channel,
                         std::string_view gid) {
    return encodeChat(BSONObject{{"Type", "Cmd"},
                                 {"Cmd", cmd},
                                 {"GID", gid},
                                 {"Channel", channel},
                                 {"Content", "hello"},
                                 {"SenderName", "Somebody"},
                                 {"SenderVIPLv", 10},
                                 {"SenderID", uuid}});
  }
  static std::string beat(std::string_view uuid) {
    return encodeChat(BSONObject{{"Type", "Heartbeat"}, {"SenderID", uuid}});
  }
  // What the server says first. "closed": nothing.
  std::string firstAnswer(const std::string& frames) {
    auto body = line("chat").send(frames);
    return body ? decodeChat(*body)["Type"].text() : "closed";
  }
};

TEST_F(LinesTest, TheChatIsForThoseWhoBelongToAGroup) {
  // Registers, subscribes and beats. A subscription that is granted answers with the history
  // before the heartbeat is answered.
  auto join = [](std::string_view uuid, std::string_view channel, std::string_view gid) {
    return say(uuid, "RegGID", channel, gid) + say(uuid, "Sub", channel, gid) + beat(uuid);
  };
  struct Case {
    const char* what;
    std::string frames, answer;
  };
  // All but the last three go through join. Those show that Sub needs RegGID before it, that an ID
  // which names no player ends the connection, and that a connection stays with the player who
  // used it first.
  const Case cases[] = {
      {"the world", join(cleo, "World", "World"), "MsgHistory"},
      {"her nation", join(cleo, "Nation", "JP"), "MsgHistory"},
      {"another nation", join(cleo, "Nation", "FR"), "Heartbeat"},
      {"his brotherhood", join(alba, "Brotherhood", "gatekeepers"), "MsgHistory"},
      {"another brotherhood", join(cleo, "Brotherhood", "gatekeepers"), "Heartbeat"},
      {"no brotherhood", join(cleo, "Brotherhood", ""), "Heartbeat"},
      {"not registered", say(cleo, "Sub", "World", "World") + beat(cleo), "Heartbeat"},
      {"nobody", beat("../names"), "closed"},
      {"two players on one connection", say(alba, "RegGID", "World", "World") + beat(cleo), "closed"},
  };
  for (const Case& one : cases) EXPECT_EQ(firstAnswer(one.frames), one.answer) << one.what;
}

TEST_F(LinesTest, NobodySpeaksUnderAnotherName) {
  // Alba registers but doesn't subscribe, so the call waits for the answer to her heartbeat, which
  // follows the message. Only then does Cleo ask for the history.
  firstAnswer(say(alba, "RegGID", "World", "World") + say(alba, "Pub", "World", "World") + beat(alba));
  auto body = line("chat").send(say(cleo, "RegGID", "World", "World") + say(cleo, "Sub", "World", "World"));
  BSONObject history = decodeChat(body.value());
  FieldView message = history["MsgHistory"][0];
  EXPECT_EQ(message["Content"], "hello");
  EXPECT_EQ(message["SenderName"], "Alba");
  EXPECT_EQ(message["SenderNation"], "FR");
  EXPECT_EQ(message["SenderVIPLv"], 1);
}

TEST_F(LinesTest, MessagesThatComeAtOnceHaveTimesOfTheirOwn) {
  // Called before anything is sent, so that the two equal messages come at the same moment. Their
  // times must differ all the same, the earlier message having the lower one.
  standStill(server);
  const std::string hello = say(alba, "Pub", "World", "World");
  firstAnswer(say(alba, "RegGID", "World", "World") + hello + hello + beat(alba));
  auto body = line("chat").send(say(cleo, "RegGID", "World", "World") + say(cleo, "Sub", "World", "World"));
  BSONObject history = decodeChat(body.value())["MsgHistory"];
  ASSERT_EQ(history.Count(), 2);
  EXPECT_LT(history[0]["TS"].GetNumber(), history[1]["TS"].GetNumber());
}

TEST_F(LinesTest, TheMapKnowsAPlayerByHisKey) {
  Caller player(server.options.port);
  player.uuid = alba;
  player.name = "Alba";
  player.password = "secret";
  player.begin();
  player.serve(service::getKeys);
  // Sends a heartbeat under any ID and key, but reads the answer with Alba's key. The answer is
  // compared as text, so the order of its fields counts too.
  auto ask = [&](std::string_view uuid, std::string_view key) {
    auto body = line("map").send(encodeFrame(BSONObject{{"c", "valor"}, {"v", "1.0.0"}, {"u", uuid}},
                                             BSONObject{{"ServiceName", "Heartbeat"}}, key));
    return body ? decodeResponse(*body, player.key).secret.Print() : "closed";
  };
  EXPECT_EQ(ask(alba, player.key), "closed") << "there is no session yet";
  EXPECT_EQ(player.serve(service::initRTSSession).secret["request"], "success");
  EXPECT_EQ(ask(alba, player.key), R"({"ServiceName":"Heartbeat","request":"success"})");
  EXPECT_EQ(ask(alba, "SOMEBODYELSESKEY"), "closed");
  EXPECT_EQ(ask(cleo, player.key), "closed");
  // The session must outlast the server: Alba doesn't call initRTSSession again, and her old key
  // still has to do.
  server.stop();
  server.start();
  EXPECT_EQ(ask(alba, player.key), R"({"ServiceName":"Heartbeat","request":"success"})") << "after a restart";
}

TEST_F(LinesTest, WhoIsSilentHasGone) {
  server.stop();
  // Options are changed between stop and start, so that the server has them from its first
  // connection on.
  server.options.strangerIdle = std::chrono::milliseconds(50);
  server.start();
  for (const char* name : {"chat", "map"}) EXPECT_FALSE(line(name).send("")) << name;
  server.stop();
  server.options.lineIdle = std::chrono::milliseconds(50);
  server.start();
  // No heartbeat follows, so no answer is due, and send comes back empty once the server has
  // closed the line.
  std::string join = say(alba, "RegGID", "World", "World");
  EXPECT_FALSE(line("chat").send(join));
}

}  // namespace
