// Whoever connects can send what he likes. He must not get in as
// somebody else, and must not break the game for those who play.
#include "server/Brotherhoods.h"
#include "server/Call.h"
#include "server/Port.h"
#include "storage/Packing.h"
#include "tests/server/Caller.h"
#include "tests/shared/Framed.h"
#include "tests/shared/TestServer.h"

namespace {

// A second loopback address. A caller whose "from" is set to it reaches the same server, but from
// another place than the callers that keep their default.
constexpr const char* kElsewhere = "127.0.0.2";

// Each test has a server of its own on which Ann is already registered. The server must stay
// declared before her: members are made in that order, and player() needs its port.
struct StrangersTest : testing::Test {
  TestServer server;
  Caller ann = player("Ann", "correct horse");

  // Registers a new account in a session of its own. The uuid comes out of the server's answer, as
  // the chat and the store know a player by it and not by his name.
  Caller player(const std::string& name, const std::string& password) {
    Caller caller(server.options.port);
    caller.name = name;
    caller.password = password;
    caller.begin();
    BSONObject answer =
        caller.serve(service::registerAccount, {{"username", name}, {"password", password}, {"nation", "FR"}})
            .secret;
    caller.uuid = answer["player"]["playerInfo"]["uuid"].text();
    return caller;
  }
  // Asked of the realm and not of the machine, so that it also counts what a test has added with
  // "time +33s" or the like.
  Value now() {
    return server.with([](Realm& realm) { return realm.time.now(); });
  }
  // As the game tells it: with the times of its last answer and of this moment.
  ResponseData beat(const Service& service, BSONObject playerData, Value time) {
    // Both fields get the same moment, so a test makes a heartbeat old simply by passing a time
    // from before.
    playerData["serverTime"] = time;
    playerData["lastServerTime"] = time;
    return ann.serve(service, {{"playerData", playerData}});
  }
  // Empty if the request was granted, which is why success is compared with "" throughout.
  static std::string reason(const ResponseData& reply) { return reply.secret["failReason"].text(); }
  static BSONObject named(const std::string& name, const std::string& password) {
    return {{"username", name}, {"password", password}, {"nation", "FR"}};
  }

  // --- Chat
  Caller chat() {
    // The chat listens on a port of its own, which is asked of the running server at each call.
    // Every call also gives a new connection that knows nothing of those before.
    return Caller(server.with([](Realm& realm) { return realm.lines.at("chat")->number(); }));
  }
  // Registers for the world's channel and then subscribes to it, both frames in one string. All
  // that tells who is speaking is the uuid the sender himself writes in.
  static std::string join(std::string_view uuid) {
    std::string frames;
    for (const char* cmd : {"RegGID", "Sub"})
      frames += encodeChat(BSONObject{
          {"Type", "Cmd"}, {"Cmd", cmd}, {"GID", "World"}, {"Channel", "World"}, {"SenderID", uuid}});
    return frames;
  }
  // A message of any size and kind, said in the world's channel.
  static std::string say(std::string_view uuid, std::string_view type, size_t size) {
    // The size is that of the content before it is zipped. As it is one letter repeated, even
    // 900'000 of them travel as a small frame, so a limit on the frame alone would not stop it.
    BSONObject message{{"Type", type},       {"Cmd", "Pub"},     {"GID", "World"},
                       {"Channel", "World"}, {"SenderID", uuid}, {"Content", std::string(size, 'x')}};
    return framed(packing::zip(message.Print()));
  }
};

TEST_F(StrangersTest, AMessageIsShortAndAMessage) {
  // None of these may be kept: the first and second are too long, and the third is short enough
  // but of a type that the server uses for its own answer. Each has its own connection, so that
  // the refusal of one can't hide what becomes of the next.
  for (auto [type, size] : {std::pair("MsgHistory", 900'000), {"Cmd", 17'000}, {"MsgHistory", 5}})
    chat().send(join(ann.uuid) + say(ann.uuid, type, size));
  chat().send(join(ann.uuid) + say(ann.uuid, "Cmd", 5));
  // Somebody who only joins is sent the history. Of the four messages said before, just the one of
  // five letters may be in it.
  auto body = chat().send(join(ann.uuid));
  ASSERT_TRUE(body);
  BSONObject history = decodeChat(*body)["MsgHistory"];
  ASSERT_EQ(history.Count(), 1) << history.Print().substr(0, 300);
  EXPECT_EQ(history[0]["Content"], "xxxxx");
}

TEST_F(StrangersTest, AMembersIdIsNotEnoughToBeHim) {
  Caller thief = chat();
  thief.from = kElsewhere;
  // True if joining under Ann's id brings any answer. It reads the thief's address at each call,
  // so the same question can be put again after something has changed.
  auto hears = [&] { return thief.send(join(ann.uuid)).has_value(); };
  EXPECT_FALSE(hears());
  // Where a player has signed in must outlast a restart. If it were forgotten, either the thief
  // would now be heard or Ann herself would be shut out until her next login.
  server.stop();
  server.start();
  EXPECT_FALSE(hears());
  EXPECT_TRUE(chat().send(join(ann.uuid))) << "where she signed in before the restart";
  // A request in her own session proves that it is she. From then on the new address is hers too,
  // and the join that was refused twice is answered.
  ann.from = kElsewhere;
  ann.serve(service::getKeys);
  EXPECT_TRUE(hears()) << "she has moved";
}

TEST_F(StrangersTest, NamesAreAsTheGameAllowsThem) {
  Caller caller(server.options.port);
  caller.begin();
  struct Case {
    std::string name, password, reason;
  };
  // A name has at least three and at most 18 characters, counted as characters and not as bytes:
  // the last name has 18 but takes 31 bytes in UTF-8, and must pass. Signs that leave nothing to
  // see, such as U+200B or U+3164, don't make a name or a password, however many there are.
  const Case cases[] = {
      {"Al", "secret", "verificationFailed"},
      {std::string(19, 'a'), "secret", "verificationFailed"},
      {std::string(60'000, 'a'), "secret", "verificationFailed"},
      {"two\nlines", "secret", "verificationFailed"},
      {"a \"quote\"", "secret", "verificationFailed"},
      {"\xF0\x9F\x98\x80 face", "secret", "verificationFailed"},
      {"\u200B\u3164\u2800 ", "secret", "verificationFailed"},
      {"Alba", "\u200B ", "verificationFailed"},
      {"Alba", "", "verificationFailed"},
      {"Alba", std::string(19, 'a'), "verificationFailed"},
      {"Алёна из Рязани 12", "пароль из 18 букв!", ""},
  };
  // All cases go through one session, so a refusal must not end it. The message is cut because one
  // of the names has 60'000 letters.
  for (const Case& one : cases)
    EXPECT_EQ(reason(caller.serve(service::registerAccount, named(one.name, one.password))), one.reason)
        << one.name.substr(0, 30);
}

// Dora is an example that nobody has met yet.
TEST_F(StrangersTest, ANewNameIsNotLikeAnothers) {
  Caller caller(server.options.port);
  caller.begin();
  auto whyNot = [&](const Service& service, const std::string& name, const char* password) {
    return reason(caller.serve(service, named(name, password)));
  };
  // Case, blanks at any place, the wide letters and the wide blank U+3000 don't make a name
  // different. The password differs from Ann's as well, and that must not matter.
  for (const char* name : {"Ann", "ANN", " Ann", "A nn", "Ａｎｎ", "A\u3000nn", "Dora", "dora "}) {
    EXPECT_EQ(whyNot(service::registerAccount, name, "secret"), "usernameTaken") << name;
  }
  EXPECT_EQ(whyNot(service::registerAccount, "Palisade", "secret"), "usernameTaken")
      << "so the server speaks";
  // One more visible letter is enough for a new name. The two logins after it show that the
  // refused registrations have changed nothing in the accounts they were aimed at.
  EXPECT_EQ(whyNot(service::registerAccount, "Anna", "secret"), "");
  EXPECT_EQ(whyNot(service::login, "Ann", "correct horse"), "");
  EXPECT_EQ(whyNot(service::login, "Dora", "palisade"), "");
}

// Phones add blanks and marks that nobody sees, and compose letters in their own ways.
TEST_F(StrangersTest, WhoTypesWhatLooksRightIsLetIn) {
  Caller caller(server.options.port);
  caller.begin();
  auto identity = [&](const Service& service, const std::string& name, const std::string& password) {
    BSONObject answer = caller.serve(service, named(name, password)).secret;
    FieldView who = answer;
    // The services answer in two shapes: with a whole player, whose name and password are in
    // playerInfo, or with both at the top. Either way the result is "name/password", or the reason
    // for a refusal, so that one comparison covers all.
    if (FieldView player = answer["player"]) who = player["playerInfo"];
    return answer["request"] == "success" ? who["username"].text() + "/" + who["password"].text()
                                          : answer["failReason"].text();
  };
  // Directions are turned in the name, and the password has a blank, a mark, and a letter in two parts.
  ASSERT_EQ(identity(service::registerAccount, "\u202EThạnh Lê\u202C", " m\u200Ba\u0323t khẩu "),
            "Thạnh Lê/mạt khẩu");
  const std::string stored = "Thạnh Lê/mạt khẩu", wrong = "authenticationFailed";
  // A right answer gives the stored spelling back, not the typed one. The name may differ in case;
  // the password may not, and a blank inside it counts, while blanks and unseen marks at its ends
  // don't.
  const struct {
    std::string name, password, answer;
  } cases[] = {
      {"Thạnh Lê", "mạt khẩu", stored},
      {"tha\u0323nh le\u0302 ", "ma\u0323t khẩu ", stored},
      {"\uFEFFThạnh\u00A0Lê", "\u3000mạt khẩu\u200F", stored},
      {"Thạnh", "mạt khẩu", wrong},
      {"Thạnh Lê", "mạtkhẩu", wrong},
      {"Thạnh Lê", "Mạt khẩu", wrong},
      {"", "mạt khẩu", wrong},
  };
  for (const auto& one : cases)
    for (const Service& service : {service::login, service::loginTest})
      EXPECT_EQ(identity(service, one.name, one.password), one.answer) << one.name << '/' << one.password;

  // The game cuts both when somebody registers.
  caller = Caller(server.options.port);
  caller.begin();
  const std::string longName = "Anna Katharina von Hohenstein", longPassword = "correct horse battery staple";
  // Eighteen characters leave "Anna Katharina von" and "correct horse batt". The login below sends
  // both in full and must cut them in the same way, or whoever types what he once chose would not
  // get in.
  std::string cut = longName.substr(0, 18) + '/' + longPassword.substr(0, 18);
  ASSERT_EQ(identity(service::registerAccount, longName.substr(0, 18), longPassword.substr(0, 18)), cut);
  EXPECT_EQ(identity(service::login, longName, longPassword), cut);

  // From a time when names could be so alike.
  server.with([](Realm& realm) {
    // Made directly in the realm, as registration would refuse the second name as taken.
    for (const char* name : {"Bea", "BEA"}) realm.players.make({.name = name, .password = name});
  });
  // With several alike, the exact spelling decides. "bea" is neither of them, and is refused
  // although the password fits one.
  EXPECT_EQ(identity(service::loginTest, "BEA", "BEA"), "BEA/BEA");
  EXPECT_EQ(identity(service::loginTest, "bea", "BEA"), wrong) << "it could be either";
}

TEST_F(StrangersTest, APasswordThatIsTriedInSeveralWaysIsOneGuess) {
  server.stop();
  // The clock is set while the server is down and stands still from its start, so no tries come
  // back between the guesses.
  server.options.clock = [] { return 1'800'000'000'000; };  // nobody waits long enough
  server.start();
  Caller caller(server.options.port);
  caller.from = kElsewhere;
  caller.begin();
  // This password can be compared as it was typed and without its blanks and marks. Were each
  // comparison counted, four guesses would make eight, more than the five that
  // GuessingAPasswordTakesLong allows, and the right password below would come too late.
  for (int guess = 0; guess < 4; ++guess)
    EXPECT_EQ(reason(caller.serve(service::login, named("ann", "\u200Ba long and wrong password "))),
              "authenticationFailed");
  EXPECT_EQ(reason(caller.serve(service::login, named("ann", "correct horse "))), "");
}

// They had the names before there were examples, or on a server that has none.
TEST_F(StrangersTest, NobodyGetsWhatIsMeantForAnExample) {
  // Both names belong to examples, but here to real players with passwords of their own. They must
  // still get in with those.
  for (const char* name : {"Alba", "Emil"}) {
    server.with([&](Realm& realm) {
      return realm.players.make({.name = name, .password = "secret", .permKey = "K", .memKey = 1});
    });
    Caller caller(server.options.port);
    caller.begin();
    EXPECT_EQ(caller.serve(service::login, named(name, "secret")).secret["request"], "success");
  }
  // The lists are keyed by uuid. The names are joined with a blank after each, so "Bo " means Bo
  // and nobody else.
  auto namesIn = [](Realm& realm, const std::string& ubid, const char* list) {
    std::string names;
    for (FieldView one : realm.store.read(record::brotherhood, ubid)[list])
      names += realm.players.name(one.key()) + ' ';
    return names;
  };
  server.with([&](Realm& realm) {
    // Neither Alba nor Emil may turn up among the members, though players of these names exist: a
    // place meant for an example must not fall to a player who happens to be called the same.
    brotherhoods::settleExamples(realm);
    EXPECT_EQ(namesIn(realm, "gatekeepers", "members"), "Bo ");
    brotherhoods::found(realm, {.name = "Owls", .icon = "bro4", .nation = "FR", .desc = ""}, "owls");
    brotherhoods::join(realm, "owls", ann.uuid);
  });
  // A minute passes before the brotherhoods go on, and then only Greta has applied to the new one.
  // The players who bear examples' names are not made to apply.
  server.type("time +1m");
  server.with([&](Realm& realm) {
    brotherhoods::goOn(realm);
    EXPECT_EQ(namesIn(realm, "owls", "applicants"), "Greta ");
  });

  // A server whose table of players is empty. Settling must then found nothing at all, rather than
  // brotherhoods without members.
  TestServer other;
  std::filesystem::remove(other.options.tables / "players.json");
  std::ofstream(other.options.tables / "players.json") << "{}";
  other.with([&](Realm& realm) {
    brotherhoods::settleExamples(realm);
    EXPECT_TRUE(brotherhoods::all(realm).empty());
  });
}

// Whoever is not a player yet can't make the server keep or read much.
TEST_F(StrangersTest, LongFramesAreForPlayers) {
  // Begins a frame and never ends it. The four bytes in front, read with the highest first,
  // announce 0x01000000 bytes, which is 16 MB, but only some 70'000 follow. The session's id is in
  // the clear part, so the server can tell who is sending before the rest is there.
  auto begun = [](std::string_view session) {
    std::string clear = BSONObject{{"c", "bluebird"}, {"i", session}}.Print() + std::string(8, '\x0f');
    return std::string("\x01\0\0\0", 4) + clear + std::string(70'000, 'x');  // the first part of 16 MB
  };
  Caller stranger(server.options.port);
  stranger.begin();
  server.stop();
  // Five seconds are the measure for what follows: a connection closed in less than four was ended
  // by the server on purpose, one that lasts longer has run into the idle limit.
  server.options.idle = std::chrono::seconds(5);
  server.start();
  // Nothing is ever answered here, so only the time until the connection ends tells the cases
  // apart. It is real time, not the server's.
  auto secondsOpen = [&](const std::string& bytes) {
    auto start = std::chrono::steady_clock::now();
    EXPECT_FALSE(stranger.send(bytes));
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
  };
  EXPECT_LT(secondsOpen(begun("nobody")), 4);
  // A session alone is not enough: the stranger has begun one, but no player belongs to it.
  EXPECT_LT(secondsOpen(begun(stranger.session)), 4);
  EXPECT_LT(secondsOpen(std::string("\x01\0\0\0", 4) + std::string(70'000, ' ')), 4)
      << "no end of a clear part";
  EXPECT_GT(secondsOpen(begun(ann.session)), 4) << "of a player more is awaited";

  // 40'000 equal numbers zip to very little, so the limit has to hold for what comes out of the
  // packing. Ann may send the same list, as she is a player.
  BSONObject list{{"list", BSONObject::arr()}};
  for (int n = 0; n < 40'000; ++n) list["list"].Add(1);
  EXPECT_EQ(stranger.serve(service::secureTunnelTest, list).naked["c"], "error") << "zipped it is small";
  EXPECT_EQ(ann.serve(service::secureTunnelTest, list).secret["request"], "success");
}

TEST_F(StrangersTest, ARecordCantOutgrowItsPlayer) {
  // The heartbeat itself is accepted with any of these sizes. It is the search that is refused,
  // since her units would be copied into each opponent.
  auto search = [&](size_t invented) {
    BSONObject cavalry{{"unitPhase", 1}, {"atk", 1}, {"health", 1}, {"invented", std::string(invented, 'x')}};
    EXPECT_EQ(reason(beat(service::heartbeat, {{"units", BSONObject{{"cavalry", cavalry}}}}, now())), "");
    return reason(ann.serve(service::getRandomMatch));
  };
  EXPECT_EQ(search(300'000), "tooMuchData") << "five opponents are made after her";
  // The smaller units replace the large ones, so the refusal doesn't last.
  EXPECT_EQ(search(0), "");
  // Each call adds another scroll of 300'000 letters under a new name, so the record grows though
  // no single heartbeat is larger than the last. Three make 900'000 and are kept; the fourth would
  // make 1'200'000.
  auto grow = [&](int invented) {
    BSONObject playerData{{"gem", invented}, {"scrolls", BSONObject::obj()}};
    playerData["scrolls"]["invented" + std::to_string(invented)] = std::string(300'000, 'x');
    return reason(beat(service::heartbeat, playerData, now()));
  };
  for (int n = 1; n <= 3; ++n) EXPECT_EQ(grow(n), "");
  EXPECT_EQ(grow(4), "tooMuchData");
  BSONObject player = ann.serve(service::login, named("Ann", "correct horse")).secret["player"];
  // The refused heartbeat also said 4 gems. It is dropped as a whole, so the value from the third
  // stays.
  EXPECT_EQ(player["playerInfo"]["gem"], 3);
}

TEST_F(StrangersTest, AnOldHeartbeatIsNotObeyed) {
  Value first = now();
  // A heartbeat with the same time as the last is a repetition and is granted again. One that is
  // older than the last accepted gets needResync, and its 500 gems must not replace the 100 that
  // she has by then.
  auto tell = [&](Value gem, Value time) { return beat(service::heartbeat, {{"gem", gem}}, time).secret; };
  EXPECT_EQ(tell(500, first)["request"], "success");
  EXPECT_EQ(tell(500, first)["request"], "success") << "the answer was lost, the game asks again";
  server.type("time +33s");
  EXPECT_EQ(tell(100, first + 33'000)["request"], "success");
  EXPECT_TRUE(tell(500, first)["needResync"].b());
  EXPECT_EQ(server.with([&](Realm& realm) {
    return realm.store.read(record::player, ann.uuid)["playerInfo"]["gem"].GetNumber();
  }),
            100);
}

// The server can't read her session's key any more, and its id travels in the clear.
TEST_F(StrangersTest, ARenewedServerKeyGivesNoSessionAway) {
  server.stop();
  // Without this file the server makes itself a new key at its start.
  std::filesystem::remove(server.options.data / "serverKey.pem");
  server.start();
  Caller thief(server.options.port);
  thief.key = "SOMEBODYELSESKEY";
  // The thief takes the new public key, which anybody may have, and wraps a key of his own choice
  // with it for Ann's session id. If the server took it, he would go on as Ann; it has to answer
  // with an error in the clear.
  auto renewed = PublicKey::read(server.with([](Realm& realm) { return realm.key.xml(); }));
  EXPECT_EQ(thief.ask({{"c", "sandbird"}, {"i", ann.session}, {"r", renewed->wrap(thief.key)}}).naked["c"],
            "error");
  ann.begin();
  EXPECT_EQ(reason(ann.serve(service::login, named("Ann", "correct horse"))), "") << "in a new session";
}

TEST_F(StrangersTest, GuessingAPasswordTakesLong) {
  // The time is taken once, when the function is made, so no tries come back by waiting. "time
  // +1h" below still moves the realm on, as it is added to this clock.
  server.options.clock = [time = now()] { return time; };  // stands still
  server.stop();
  server.start();
  Caller thief(server.options.port);
  thief.from = kElsewhere;
  thief.begin();
  auto login = [](Caller& from, const std::string& password) {
    return reason(from.serve(service::login, named("Ann", password)));
  };
  auto guess = [&](int times) {
    std::string reasons;
    // Only the first letter of each reason is kept, so that a row of guesses can be read as one
    // word.
    for (int n = 0; n < times; ++n) reasons += login(thief, std::to_string(n))[0];
    return reasons;
  };
  EXPECT_EQ(login(ann, "correct horse"), "");
  EXPECT_EQ(guess(8), "aaaaaTTT");  // authenticationFailed, then TooManyTries
  EXPECT_EQ(login(thief, "correct horse"), "") << "who has just played is known at once";
  // After a restart the server no longer has her at hand, and the five tries are counted anew. Now
  // even the right password is refused from elsewhere once they are used up.
  server.stop();
  server.start();
  EXPECT_EQ(guess(6), "aaaaaT");
  EXPECT_EQ(login(thief, "correct horse"), "TooManyTries");
  EXPECT_EQ(login(ann, "correct horse"), "") << "at home nobody can lock her out";
  server.type("time +1h");
  // An hour gives one try back, not all five.
  EXPECT_EQ(guess(2), "aT");
}

// --- The server's own files

struct DamagedFilesTest : StrangersTest {
  // Cuts a file in half, as when writing was broken off. The size is checked first because half of
  // a nearly empty file might still be readable. The server has to be stopped, or it could write
  // the file again.
  void damage(const std::filesystem::path& file) {
    auto path = server.options.data / file;
    ASSERT_GT(std::filesystem::file_size(path), 20u) << file;
    std::filesystem::resize_file(path, std::filesystem::file_size(path) / 2);
  }
  bool isTold(const std::string& file) {
    return std::ranges::any_of(server.log.lines(), [&](const Log::Line& line) {
      return line.text.starts_with(file + " is damaged");
    });
  }
};

TEST_F(DamagedFilesTest, TheServerStartsAllTheSame) {
  server.type("time +1h");
  server.stop();
  std::vector<std::string> files;
  // Takes whatever files the server has written, so that a new one is tested without being named
  // here. The count below keeps the test from passing because it found none.
  for (const auto& entry : std::filesystem::directory_iterator(server.options.data))
    if (std::string name = entry.path().filename(); name.ends_with(".json") && name != "renames.json")
      files.push_back(name);
  EXPECT_GE(files.size(), 4u);
  files.push_back("serverKey.pem");
  for (const std::string& file : files) {
    SCOPED_TRACE(file);
    damage(file);
    // Without the copy before, the server has to do without the file's contents.
    // APlayerGoesOnWithTheCopyBefore covers the other case.
    std::filesystem::remove(server.options.data / (file + ".before"));
    server.start();
    EXPECT_TRUE(isTold(file));
    EXPECT_TRUE(std::filesystem::exists(server.options.data / (file + ".damaged")));
    // A new session each time, since the damaged file may be the server's key, with which old
    // sessions end. Ann's own records are in the folder "players" and are left whole here.
    Caller bob(server.options.port);
    bob.begin();
    EXPECT_EQ(reason(bob.serve(service::login, named("Ann", "correct horse"))), "");
    server.stop();
  }
}

TEST_F(DamagedFilesTest, APlayerGoesOnWithTheCopyBefore) {
  // Each call writes the player once more. After 300 and then 200, the file holds 200 and the copy
  // before it 300, which is how the test can tell which of them was read.
  auto tell = [&](Value gem) { return beat(service::heartbeatInit, {{"gem", gem}}, now()).secret; };
  tell(300);
  tell(200);
  server.stop();
  for (const char* record : {"player.json", "account.json"})
    damage(std::filesystem::path("players") / ann.uuid / record);
  server.start();
  BSONObject answer = ann.serve(service::login, named("Ann", "correct horse")).secret;
  EXPECT_EQ(answer["player"]["playerInfo"]["gem"], 300);
  EXPECT_EQ(answer["player"]["playerInfo"]["nation"], "FR");
  EXPECT_TRUE(isTold("players/" + ann.uuid + "/player.json"));
  // The loss is one step at most, and the next heartbeat makes good for it.
  EXPECT_EQ(tell(200)["request"], "success") << "the device knows better";
}

}  // namespace
