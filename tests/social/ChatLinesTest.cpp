// Plays the connections that stay open: three players talk, and their lines break in every way.
#include <sys/resource.h>
#include <zlib.h>

#include "core/ActiveX.h"
#include "game/CtlNormal.h"
#include "server/Port.h"
#include "server/Realm.h"
#include "tests/shared/Framed.h"
#include "tests/shared/PlayedGame.h"

namespace {

class Talker : public PlayedGame {
  Talker(TestServer& server, std::unique_ptr<TestFolder> folder,
         const std::function<void(StartOptions&)>& change)
      : PlayedGame(server, folder->path, change), folder_(std::move(folder)), server_(server) {}
  std::unique_ptr<TestFolder> folder_;
  TestServer& server_;

 public:
  Talker(TestServer& server, std::string name, const std::function<void(StartOptions&)>& change = {})
      : Talker(server, std::make_unique<TestFolder>(), change) {
    this->name = std::move(name);
    EXPECT_TRUE(reachesStart());
    press("BtnLogin");
    press("NameHint");
    hand.type(this->name);
    press("PwdHint");
    hand.type("palisade");
    hand.press("CtlLoginUI/Log in");
    EXPECT_TRUE(reachesMain()) << hand.screen();
    uuid = engine().d.uuid;
  }
  std::string name, uuid;  // also after a logout

  ActiveX& a() { return engine().a; }
  std::string gid(std::string_view channel) {
    if (channel == "World") return "World";
    return channel == "Nation" ? player()["nation"].text() : engine().d.db["interact"]["ubid"].text();
  }
  void say(std::string_view channel, std::string_view text) {
    a().addMsg(BSONObject{
        {"Type", "Cmd"}, {"Cmd", "Pub"}, {"GID", gid(channel)}, {"Channel", channel}, {"Content", text}});
    hand.advance(0.1);
  }
  // What the player has read in a channel.
  std::string heard(std::string_view channel) {
    std::string all;
    for (FieldView message : channel == "World"    ? a().worldMsgReceived
                             : channel == "Nation" ? a().nationMsgReceived
                                                   : a().broMsgReceived)
      all += message["SenderName"].text() + ": " + message["Content"].text() + "\n";
    return all;
  }
  // The server's connections of this player.
  int lines(const std::string& line) {
    return server_.with([&](Realm& realm) {
      return static_cast<int>(std::ranges::count_if(realm.lines.at(line)->connections(),
                                                    [this](const auto& one) { return one->uuid == uuid; }));
    });
  }
  bool hears(std::string_view channel, const std::string& all) {
    return soon([&] { return heard(channel) == all; });
  }
};

// Another server in the place of a line's own.
class OtherLine {
 public:
  explicit OtherLine(Port::OnFrame onFrame)
      : port_(io_, "127.0.0.1", 0, {std::chrono::minutes(2), std::chrono::minutes(2)}, std::move(onFrame)),
        address{"127.0.0.1", port_.number()},
        thread_([this] { io_.run(); }) {}
  ~OtherLine() {
    io_.stop();
    thread_.join();
  }

 private:
  asio::io_context io_;
  Port port_;

 public:
  const Address address;

 private:
  std::thread thread_;
};

// A zipped gigabyte of zeros, made of the same piece again and again: some 1 MB.
std::string zippedGigabyte() {
  constexpr uint32_t kPieces = 1024;
  std::vector<unsigned char> zeros(1 << 20), piece(1 << 16);
  z_stream stream{};
  deflateInit2(&stream, 9, Z_DEFLATED, -15, 8, Z_DEFAULT_STRATEGY);
  stream.next_in = zeros.data();
  stream.avail_in = static_cast<uInt>(zeros.size());
  stream.next_out = piece.data();
  stream.avail_out = static_cast<uInt>(piece.size());
  deflate(&stream, Z_FULL_FLUSH);
  piece.resize(stream.total_out);
  deflateEnd(&stream);

  std::string all("\x1f\x8b\x08\0\0\0\0\0\0\x03", 10);
  uLong sum = 0, sumOfPiece = crc32(0, zeros.data(), static_cast<uInt>(zeros.size()));
  for (uint32_t n = 0; n < kPieces; ++n) {
    all.append(piece.begin(), piece.end());
    sum = crc32_combine(sum, sumOfPiece, static_cast<z_off_t>(zeros.size()));
  }
  all.append("\x03\0", 2);
  for (uLong number : {sum, uLong{kPieces} << 20})
    for (int shift : {0, 8, 16, 24}) all += static_cast<char>(number >> shift);
  return all;
}

long mostMemory() {  // of this process so far, in MB
  rusage usage{};
  ::getrusage(RUSAGE_SELF, &usage);
  return usage.ru_maxrss / 1024;
}

struct ChatThreads : testing::Test {
  TestServer server;
  // Lets a player's heartbeat leave and be lost, and then its patience run out.
  static void loseLine(Talker& talker) {
    talker.hand.pass(34);
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    talker.hand.pass(16);
  }
};

TEST_F(ChatThreads, EachChannelReachesItsGroup) {
  Talker alba(server, "Alba"), bo(server, "Bo");
  {
    Talker cleo(server, "Cleo");
    for (Talker* one : {&alba, &bo, &cleo}) one->hand.advance(1);
    alba.say("World", "one");
    alba.say("Brotherhood", "two");
    alba.say("Nation", "three");
    alba.say("World", "\"four\" <color=#ff0000>");
    alba.hand.advance(0.5);
    for (Talker* one : {&alba, &bo, &cleo}) {
      SCOPED_TRACE(one->name);
      EXPECT_TRUE(one->hears("World", "Alba: one\nAlba: \"four\" <color=#ff0000>\n")) << one->heard("World");
      bool isWithAlba = one != &cleo;
      EXPECT_EQ(one->heard("Nation"), isWithAlba ? "Alba: three\n" : "");
      EXPECT_EQ(one->heard("Brotherhood"), isWithAlba ? "Alba: two\n" : "");
      EXPECT_EQ(one->engine().badges.newBroChatReceived, isWithAlba);
      EXPECT_TRUE(one->hand.sees("ChatPreview/one")) << one->hand.screen();
      one->hand.advance(2.6);
      EXPECT_TRUE(one->hand.sees("ChatPreview/\"four\" <color=#ff0000>")) << one->hand.screen();
      one->hand.advance(2.6);
      EXPECT_FALSE(one->hand.sees("ChatPreview/Plate"));
    }
    FieldView message = cleo.a().worldMsgReceived[0];
    EXPECT_EQ(message["SenderNation"], "FR");
    EXPECT_EQ(message["SenderVIPLv"], 4);
    int64_t now = server.with([](Realm& realm) { return realm.time.now(); });
    EXPECT_NEAR(static_cast<double>(message["TS"].GetNumber()), static_cast<double>(now), 60'000);
  }
  server.type("say World five");
  server.stop();
  server.start();
  Talker cleo(server, "Cleo");
  EXPECT_TRUE(cleo.hears("World", "Alba: one\nAlba: \"four\" <color=#ff0000>\nPalisade: five\n"))
      << cleo.heard("World");
  EXPECT_EQ(cleo.heard("Nation"), "");
  EXPECT_TRUE(bo.soon([&] { return bo.lines("chat") == 1; }, 10)) << "the server's restart is survived";
}

TEST_F(ChatThreads, ALostLineComesBackAndNothingIsLost) {
  Talker alba(server, "Alba"), bo(server, "Bo");
  for (Talker* one : {&alba, &bo}) one->hand.advance(6);
  server.type("hush chat 600");
  for (Talker* one : {&alba, &bo}) loseLine(*one);
  alba.say("World", "one");
  alba.say("Nation", "two");
  alba.say("World", "three");
  alba.hand.advance(20);
  EXPECT_EQ(alba.heard("World"), "");
  EXPECT_TRUE(alba.hand.whyNot(*alba.hand.seek(alba.text("Setting"))).empty()) << "the game goes on";

  server.type("hush chat 0");
  EXPECT_TRUE(alba.soon([&] { return alba.heard("World") == "Alba: one\nAlba: three\n"; }, 31));
  EXPECT_TRUE(bo.soon([&] { return bo.heard("World") == "Alba: one\nAlba: three\n"; }, 31));
  EXPECT_EQ(bo.heard("Nation"), "Alba: two\n");

  for (Talker* one : {&alba, &bo}) one->hand.advance(40);
  server.type("cut chat");
  EXPECT_TRUE(alba.soon([&] { return alba.lines("chat") == 1; }, 1));
}

TEST_F(ChatThreads, FollowsThePlayerToOtherGroups) {
  Talker bo(server, "Bo"), cleo(server, "Cleo");
  for (Talker* one : {&bo, &cleo}) one->hand.advance(1);
  bo.say("Brotherhood", "one");
  ASSERT_TRUE(bo.hears("Brotherhood", "Bo: one\n"));

  // The server decides where a player belongs, and his game hears of it.
  auto join = [&](Talker& talker, const char* section, const char* which, const std::string& group) {
    server.with([&](Realm& realm) {
      realm.store.change(record::player, talker.engine().d.uuid)[section][which] = group;
    });
    talker.engine().d.db[section][which] = group;
  };
  join(cleo, "interact", "ubid", "gatekeepers");
  EXPECT_TRUE(cleo.hears("Brotherhood", "Bo: one\n"));
  cleo.say("Brotherhood", "two");
  EXPECT_TRUE(bo.hears("Brotherhood", "Bo: one\nCleo: two\n"));
  join(cleo, "interact", "ubid", "");
  EXPECT_TRUE(cleo.hears("Brotherhood", ""));
  bo.say("Brotherhood", "three");
  bo.say("World", "four");
  EXPECT_TRUE(cleo.hears("World", "Bo: four\n"));
  EXPECT_EQ(cleo.heard("Brotherhood"), "");

  cleo.say("Nation", "five");
  EXPECT_TRUE(cleo.hears("Nation", "Cleo: five\n"));
  bo.say("Nation", "six");
  join(cleo, "playerInfo", "nation", "FR");
  EXPECT_TRUE(cleo.hears("Nation", "Bo: six\n"));
}

TEST_F(ChatThreads, TheMapsLineLastsAsLongAsTheGame) {
  Talker withoutMap(server, "Bo", [](StartOptions& options) { options.isRTSOk = false; });
  withoutMap.hand.advance(10);
  EXPECT_EQ(withoutMap.lines("map"), 0);

  Talker alba(server, "Alba");
  EXPECT_TRUE(alba.soon([&] { return alba.lines("map") == 1; }));
  alba.hand.advance(120);  // some heartbeats
  EXPECT_EQ(alba.lines("map"), 1);
  server.type("cut map");
  EXPECT_TRUE(alba.soon([&] { return alba.lines("map") == 1; }, 1));
  server.type("hush map 600");
  loseLine(alba);
  EXPECT_TRUE(alba.soon([&] { return alba.lines("map") == 0; }));
  server.type("hush map 0");
  EXPECT_TRUE(alba.soon([&] { return alba.lines("map") == 1; }, 31));

  alba.pressAccount("Logout");
  EXPECT_TRUE(alba.hand.waitUntil([&] { return !alba.hand.seek<CtlNormal>(); }));
  auto open = [&] { return alba.lines("chat") + alba.lines("map"); };
  for (int tries = 0; tries < 500 && open() > 0; ++tries)
    std::this_thread::sleep_for(std::chrono::milliseconds(2));  // the next game does not begin meanwhile
  EXPECT_EQ(open(), 0);
  EXPECT_EQ(alba.platform.log.errors(), 0);
}

TEST_F(ChatThreads, TheMapHearsOfThePlayerEvery33Seconds) {
  Talker alba(server, "Alba");
  ASSERT_TRUE(alba.soon([&] { return alba.lines("map") == 1; }));
  std::atomic<int> beats = 0;
  OtherLine map([&beats, key = alba.engine().r.session.tempkey](Connection& from, std::string_view body) {
    BSONObject message = secretPart(body, key);
    if (message["ServiceName"] == "Heartbeat") ++beats;
    message["request"] = "success";
    from.send(encodeFrame(BSONObject{{"c", "valor"}}, message, key));
  });
  alba.engine().r.session.rtsServer = map.address;
  server.type("cut map");
  auto nextBeat = [&, known = 0]() mutable {
    EXPECT_TRUE(alba.hand.waitUntil([&] { return beats > known; }, 40));
    ++known;
    return alba.platform.clock.seconds();
  };
  for (double last = nextBeat(), now = 0; beats < 6; last = now) {
    now = nextBeat();
    EXPECT_NEAR(now - last, 33, 0.2);
  }
}

TEST_F(ChatThreads, AGigabyteInASmallFrameIsNotUnpacked) {
  Talker alba(server, "Alba");
  ASSERT_TRUE(alba.soon([&] { return alba.lines("chat") == 1; }));
  std::string frame = framed(zippedGigabyte());
  OtherLine chat([&frame](Connection& from, std::string_view body) {
    BSONObject message = decodeChat(body);
    if (message["Type"] == "Heartbeat") return from.send(encodeChat(message));
    if (message["Channel"] != "World" || message["Cmd"] != "Sub") return;
    from.send(frame);
    from.send(encodeChat(
        BSONObject{{"Type", "Msg"}, {"Channel", "World"}, {"SenderName", "Bo"}, {"Content", "honest"}}));
  });
  alba.hand.advance(5);  // what a start loads is there
  long before = mostMemory();
  alba.engine().r.session.msgServer = chat.address;
  server.type("cut chat");
  EXPECT_TRUE(alba.soon([&] { return alba.heard("World") == "Bo: honest\n"; }, 10)) << alba.heard("World");
  EXPECT_EQ(alba.platform.log.errors(), 1);
  EXPECT_LT(mostMemory() - before, 100);
}

TEST_F(ChatThreads, LeadsFromTheCityToTheMapAndBack) {
  server.stop();
  server.options.idle = std::chrono::milliseconds(500);  // then it gives up what it has swallowed
  server.start();
  Talker alba(server, "Alba", [](StartOptions& options) { options.arena = "world1"; });
  auto isOnMap = [&] { return alba.hand.sees("RTSQuit") && !alba.engine().shell.waiting(); };
  auto isInCity = [&] { return alba.hand.seek<CtlNormal>() && !alba.engine().shell.waiting(); };
  EXPECT_TRUE(alba.hand.waitUntil(isOnMap, 5)) << alba.hand.screen();
  EXPECT_FALSE(alba.hand.seek<CtlNormal>());
  EXPECT_EQ(alba.engine().activeUAID, "world1");
  alba.press("RTSQuit");
  EXPECT_TRUE(alba.hand.waitUntil(isInCity, 5)) << alba.hand.screen();
  EXPECT_FALSE(alba.hand.sees("RTSQuit"));

  Shell& shell = alba.engine().shell;
  shell.enterRTS("nowhere");
  alba.hand.advance(1);
  EXPECT_TRUE(isInCity()) << "it was refused";
  server.type("silent on");
  shell.enterRTS("world2");
  alba.hand.pass(29);
  EXPECT_TRUE(shell.waiting());
  alba.hand.pass(2);
  EXPECT_TRUE(isInCity()) << "nothing is said about it";
  shell.enterRTS("world2");
  alba.hand.pass(1);
  EXPECT_TRUE(shell.waiting());
  shell.enterRTS("world1");  // waits its turn
  alba.hand.pass(1);
  server.type("silent off");
  EXPECT_TRUE(alba.hand.waitUntil(isOnMap, 60)) << alba.hand.screen();
  EXPECT_EQ(alba.engine().activeUAID, "world1");
  shell.exitRTS();
  EXPECT_TRUE(alba.hand.waitUntil(isInCity, 5));
  EXPECT_TRUE(alba.quit());
}

}  // namespace
