/*
 * Drives a client's link against Peer, a server on a local port that answers properly unless next
 * has queued another reaction. A session climbs through the stages zol, bluemoon, sandbird and
 * bluebird; begin takes it there, while tests of the start call init. After that, request puts
 * services in a queue that is sent in order. The hand moves the game's time, while bytes move in
 * real time. The tests then look at peer.requests(), which also takes away what has arrived, at
 * client.answers, where "!" marks a failure, and at globalStatus(), which is false once the client
 * has stopped.
 */
#include <gtest/gtest.h>

#include "storage/Packing.h"
#include "tests/net/FixedFrames.h"
#include "tests/net/Peer.h"
#include "tests/shared/Framed.h"
#include "tests/shared/TestClient.h"

namespace {

std::optional<std::string> silence(const Peer::Request&) { return std::nullopt; }
std::string breakOff(const Peer::Request&) { return ""; }

// Lets seconds of the game pass until the client asks again,
// and tells how many; the request arrives in its own time.
double secondsUntilAsked(TestClient& client, Peer& peer) {
  // Counts the calls in the client's log, which shows when it asked in the game's time, not when
  // the bytes got through.
  auto asked = [&] {
    return std::ranges::count_if(client.platform.log.lines(), [](const Log::Line& line) {
      return line.text.find("xio api called") != std::string::npos;
    });
  };
  auto before = asked();
  for (double seconds = 0; seconds < 100; seconds += 0.5) {
    client.hand.pass(0.5);
    std::this_thread::sleep_for(std::chrono::milliseconds(5));  // what moves bytes has its turn
    if (asked() == before) continue;
    peer.requests(1);
    // The half second of the step itself isn't counted: a request sent at once gives 0.
    return seconds;
  }
  return 100;
}

TEST(LinkThreads, BeginsASessionAndFetchesFiles) {
  Peer peer;
  // Holds more than the delimiter's eight bytes in a row, which mustn't cut the file in two.
  peer.files["citiesHash"] = "A" + std::string(10, '\x0f') + "B";
  TestClient client(peer.port(), Peer::kPublicKey);
  client.begin();

  std::vector<std::string> clear;
  for (auto& request : peer.requests()) {
    if (request.naked.HasField("r")) request.naked["r"] = "wrapped";  // the peer has unwrapped it
    clear.push_back(request.naked.Print());
  }
  EXPECT_EQ(
      clear,
      (std::vector<std::string>{
          R"({"c":"zol","v":"1.0.0"})",
          R"({"c":"bluemoon","v":"1.0.0","platform":"Android","storeID":"palisade","internalID":"ZUV"})",
          R"({"c":"sandbird","i":"s1","v":"1.0.0","r":"wrapped"})",
          R"({"c":"bluebird","i":"s1","v":"1.0.0"})",
      }));
  EXPECT_EQ(client.r.fileKey, "FILEKEYFILEKEYFI");
  EXPECT_EQ(client.r.fileMD5["citiesHash"], "abc");

  std::string fetched;
  client.platform.game().start([&]() -> Routine {
    // Only the first two names are asked for, as the count of 2 below shows; names with a path in
    // them and the empty one are refused before anything leaves.
    for (const char* name : {"citiesHash", "unknown", "../citiesHash", "a/b", ""}) {
      Fetched came = co_await client.r.fetch(name, "ann");
      fetched += came == Fetched::kept ? "yes " : "no ";
    }
  });
  client.hand.advance(1);
  EXPECT_EQ(fetched, "yes no no no no ");
  EXPECT_EQ(client.platform.files.read("ann/citiesHash.bytes"), peer.files["citiesHash"]);
  EXPECT_EQ(peer.requests().size(), 2u);
}

TEST(Link, QueuesWhatIsNewAndTellsWhatIsNot) {
  Peer peer;
  TestClient client(peer.port(), Peer::kPublicKey);
  client.begin();
  peer.requests();

  RemoteDatabaseX& r = client.r;
  BSONObject a{{"memberID", "a"}}, b{{"memberID", "b"}};
  // Three kinds: kickMember is new if its parameters are, updateGem even with the same ones,
  // heartbeat only while no other is waiting, whatever its parameters.
  EXPECT_TRUE(r.request(service::kickMember, a));
  EXPECT_TRUE(r.request(service::kickMember, b));
  EXPECT_TRUE(r.waiting(service::kickMember, a));
  EXPECT_FALSE(r.request(service::kickMember, a));
  EXPECT_TRUE(r.request(service::updateGem, a));
  EXPECT_TRUE(r.request(service::updateGem, a));
  EXPECT_TRUE(r.request(service::heartbeat, a));
  EXPECT_FALSE(r.request(service::heartbeat, b));
  // Must not reach the queued requests, which still carry "a" below.
  a["memberID"] = "changed";
  client.hand.advance(1);

  std::string sent;
  for (auto& request : peer.requests())
    sent += std::string(serviceOf(request.secret)->name) + " " + request.secret["memberID"].text() + ", ";
  EXPECT_EQ(sent, "kickMember a, kickMember b, updateGem a, updateGem a, heartbeat a, ");
  EXPECT_TRUE(r.request(service::kickMember, b));
}

// A request waits at its place for a save or a job, and nothing overtakes it.
TEST(Link, HoldsARequestUntilItIsReady) {
  Peer peer;
  TestClient client(peer.port(), Peer::kPublicKey);
  client.begin();
  for (auto& service : {service::heartbeat, service::getRank, service::updateGem}) client.hear(service);

  bool saved = false;
  auto cover = std::make_shared<int>();
  // Asked again until it returns true; on that call it can still swap the parameters, so the
  // request carries the save as it is when it leaves.
  auto ready = [&](BSONObject& parameters) {
    if (saved) parameters = {{"playerData", "new"}};
    return saved;
  };
  client.r.request(service::heartbeat, {}, {.ready = ready, .holds = cover});
  client.r.request(service::getRank);
  client.hand.advance(5);
  EXPECT_EQ(client.answers, "");
  EXPECT_EQ(cover.use_count(), 2);
  peer.requests();
  saved = true;
  client.hand.advance(1);
  EXPECT_EQ(client.answers, "heartbeat getRank ");
  EXPECT_EQ(cover.use_count(), 1);
  EXPECT_EQ(peer.requests().at(0).secret["playerData"], "new");

  // What can't be built is dropped, and whoever asked hears of it.
  client.answers.clear();
  // Here at throws for the missing field while the body is being built, and the next request fails
  // by its 9 MiB of text. Both end with "!" and one logged error each, and the third still goes
  // through.
  client.r.fields(service::updateGem, [](BSONObject& body) { body["gem"] = body.at("nothing"); });
  client.r.request(service::updateGem, {}, {.holds = cover});
  client.r.request(service::getRank, {{"text", std::string(9 << 20, 'x')}});
  client.r.request(service::getRank);
  client.hand.advance(1);
  EXPECT_EQ(client.answers, "updateGem! getRank! getRank ");
  EXPECT_EQ(cover.use_count(), 1);
  EXPECT_EQ(client.platform.log.errors(), 2);
}

TEST(Link, NothingOfASenselessReplyIsUsed) {
  Peer peer;
  TestClient client(peer.port(), Peer::kPublicKey);
  client.begin();
  client.hear(service::getRank);

  // The key of this session, so that a row fails for its own defect.
  std::string end(8, '\x0f'), key = client.r.session.tempkey;
  std::string address = R"("xioServerURI":"127.0.0.1@)" + std::to_string(peer.port()) + R"(")";
  // Version 9 is the trace that would remain if clear text were used before the rest of the reply
  // has proved good.
  std::string clear =
      R"({"c":"bluebird","globalSettings":{"announcement":{"announcementVersion":9}},)" + address + "}";
  auto sealed = [](std::string_view plain, std::string_view under) {
    return packing::encrypt(packing::zip(plain), under);
  };
  std::string answer = sealed(R"({"request":"success"})", key);
  const std::pair<std::string, std::string> rows[] = {
      {"breaks off", ""},
      {"breaks off in the middle", framed(clear + end + answer).substr(0, 50)},
      {"length below 8", framed("{}")},
      {"length over the limit", std::string("\x7f\xff\xff\xff") + clear},
      {"no delimiter", framed(clear + answer)},
      {"no JSON", framed("rubbish" + end + answer)},
      {"another stage", framed(R"({"c":"zol",)" + address + "}" + end)},
      {"no address", framed(R"({"c":"bluebird"})" + end + answer)},
      {"a senseless address", framed(R"({"c":"bluebird","xioServerURI":"127.0.0.1@seven"})" + end + answer)},
      {"another server's address that makes no sense",
       framed(R"({"c":"bluebird","msgServerURI":"@1",)" + address + "}" + end + answer)},
      {"a file", framed(R"({"c":"bluebird","b":1,)" + address + "}" + end + answer)},
      {"another key", framed(clear + end + sealed("{}", "ANOTHERKEYANOTHE"))},
      {"broken gzip", framed(clear + end + packing::encrypt(packing::zip("{}").substr(0, 15), key))},
      {"secret rubbish", framed(clear + end + sealed("rubbish", key))},
      {"secret depths", framed(clear + end + sealed("{\"a\":" + std::string(1000, '['), key))},
  };
  for (const auto& [name, bytes] : rows) {
    SCOPED_TRACE(name);
    client.answers.clear();
    peer.next([bytes = bytes](auto&) { return bytes; });
    client.r.request(service::getRank);
    // Nobody hears of the broken reply; after about 3 seconds the request is sent again and the
    // peer, its reaction used up, answers properly.
    client.hand.advance(2.9);
    EXPECT_EQ(client.answers, "");
    client.hand.advance(0.3);
    EXPECT_EQ(client.answers, "getRank ");
    EXPECT_EQ(client.r.globalSettings.announcementVersion, 0);
  }
  // Each of the 15 failures was followed by a success, which starts the count anew.
  EXPECT_TRUE(client.r.globalStatus());  // more failures than it bears in a row

  client.answers.clear();
  // Small on its way, but over the limit when unzipped. Asking again would bring the same, so the
  // first request fails at once and the second has its answer within the half second.
  peer.next([&](auto&) { return framed(clear + end + sealed(std::string(9 << 20, ' ') + "{}", key)); });
  for (int again = 0; again < 2; ++again) client.r.request(service::getRank, {{"again", again}});
  client.hand.advance(0.5);
  EXPECT_EQ(client.answers, "getRank! getRank ") << "it would be too large each time";
}

// Until it has shown its key, anybody can be the server.
TEST(Link, TakesLongRepliesOnlyFromAServerThatItKnows) {
  Peer peer;
  peer.files["long"] = std::string(1 << 20, 'x');
  Peer::Reaction proper = [&](auto& request) { return peer.proper(request); };
  // A proper body with kLargestClear bytes added, framed anew so that the length is right and only
  // the size can be the reason for refusing it.
  Peer::Reaction swollen = [&](auto& request) {
    return framed(peer.proper(request).substr(4) + std::string(kLargestClear, 'x'));
  };
  // One swollen and one proper reply for zol, then the same for bluemoon, so both are asked twice;
  // from sandbird on the peer answers by itself.
  for (const Peer::Reaction& reaction : {swollen, proper, swollen, proper}) peer.next(reaction);
  TestClient client(peer.port(), Peer::kPublicKey);
  client.r.init();
  client.hand.advance(7);
  std::string stages;
  for (auto& request : peer.requests()) stages += request.naked["c"].text() + " ";
  EXPECT_EQ(stages, "zol zol bluemoon bluemoon sandbird bluebird ");

  auto fetched = Fetched::unknown;
  client.platform.game().start([&]() -> Routine { fetched = co_await client.r.fetch("long", "ann"); });
  client.hand.advance(1);
  EXPECT_EQ(fetched, Fetched::kept);
}

TEST(Link, WaitsForASlowServerAndAsksASilentOneAgain) {
  Peer peer;
  TestClient client(peer.port(), Peer::kPublicKey);
  client.begin();
  client.hear(service::getRank);
  peer.requests();

  peer.next(silence);
  client.r.request(service::getRank);
  client.hand.pass(0.1);
  // The reply to the request that met silence, to be sent by hand. Its four length bytes come 15
  // seconds apart, 60 in all: longer than the client bears silence, but each byte starts the wait
  // anew.
  std::string reply = peer.proper(peer.requests(1).at(0));
  for (size_t at = 0; at < 4; ++at) {
    peer.say(reply.substr(at, 1));
    for (int i = 0; i < 30; ++i) {
      client.hand.pass(0.5);
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
  }
  peer.say(reply.substr(4));
  client.hand.advance(0.1);
  EXPECT_EQ(client.answers, "getRank ");
  EXPECT_TRUE(peer.requests().empty());

  // Silence does not count as failure.
  for (int i = 0; i < 16; ++i) peer.next(silence);
  client.r.request(service::getRank);
  EXPECT_LT(secondsUntilAsked(client, peer), 5);
  // Each silent turn ends after about 20 seconds with another sending; the 17th sending finds the
  // reactions used up and is answered.
  for (int i = 0; i < 16; ++i) {
    double waited = secondsUntilAsked(client, peer);
    EXPECT_GE(waited, 19);
    EXPECT_LT(waited, 25);
  }
  client.hand.advance(0.1);
  EXPECT_EQ(client.answers, "getRank getRank ");
}

TEST(Link, StopsWhenTheGatewayStaysSilent) {
  Peer peer;
  TestClient client(peer.port(), Peer::kPublicKey);
  // Before there is a session, silence does count: six askings, then none in the 100 seconds that
  // secondsUntilAsked looks.
  for (int i = 0; i < 6; ++i) peer.next(silence);
  client.r.init();
  for (int i = 0; i < 6; ++i) EXPECT_LT(secondsUntilAsked(client, peer), 25);
  EXPECT_TRUE(client.r.globalStatus());
  EXPECT_EQ(secondsUntilAsked(client, peer), 100);
  EXPECT_FALSE(client.r.globalStatus());
  EXPECT_EQ(client.r.maintenanceMsg, client.lng.getText("MaintenanceHint"));
  EXPECT_EQ(client.r.redNotices, std::vector{client.r.maintenanceMsg});
}

TEST(Link, StopsWhenTheServerStaysAway) {
  // This peer is gone at the end of the line, and its port is left with nobody listening.
  int port = Peer().port();
  TestClient client(port, Peer::kPublicKey);
  auto cover = std::make_shared<int>();
  client.r.init();
  client.r.request(service::getRank, {}, {.holds = cover});
  // 41 seconds of failures are still borne, 45 in a row are not, as the second round shows. The
  // peer's short return in between starts the count anew.
  client.hand.advance(41);
  EXPECT_TRUE(client.r.globalStatus());
  {
    Peer peer(port);  // is back for a moment, and all is forgiven
    client.hand.advance(4);
    EXPECT_TRUE(client.r.sessionStarted);
  }
  for (int i = 0; i < 20; ++i) client.r.commandFailed();  // nothing is on its way
  client.r.request(service::getMissionRanks, {}, {.holds = cover});
  client.hand.advance(41);
  EXPECT_TRUE(client.r.globalStatus());
  // Only getMissionRanks still holds it; getRank was answered while the peer was back. When the
  // client stops, the waiting request is dropped and lets go too.
  EXPECT_EQ(cover.use_count(), 2);
  client.hand.advance(4);
  EXPECT_FALSE(client.r.globalStatus());
  EXPECT_EQ(client.r.maintenanceMsg, client.lng.getText("ServerUnavailable"));
  EXPECT_EQ(cover.use_count(), 1);
}

// Each way in which a server ends it all: what it does
// differently, what the player reads, the last stage that leaves.
TEST(Link, StopsWhenTheServerSaysSo) {
  struct Row {
    const char *name, *clear, *message, *lastStage;
    std::function<void(Peer&)> change = {};
    RemoteDatabaseX::Settings settings = {};
  };
  const char* closed = R"({"globalSettings":{"globalStatus":false,"maintainHours":"5"}})";
  // The last stage is where the trouble shows: a closed server or a missing address at zol, a
  // wrong key or version at bluemoon.
  const Row rows[] = {
      {"good", "{}", "", "bluebird"},
      {"another key", "{}", "InvalidData", "bluemoon", [](Peer& peer) { peer.publicKey[30] ^= 1; }},
      {"version refused", R"({"versionAllow":false,"lastestURL":"there"})", "ClientVersionError", "bluemoon"},
      {"closed", closed, "MaintenanceGlobalStatus", "zol"},
      {"closed, but not for us", closed, "", "bluebird", {}, {.ignoreMaintain = true}},
      {"no server", R"({"xioServerURI":""})", "MaintenanceHint", "zol"},
      {"session unknown", "{}", "UnknownErrorRestart", "sandbird",
       [](Peer& peer) {
         // Proper replies for zol and bluemoon; the error then meets sandbird.
         for (int i = 0; i < 2; ++i) peer.next([&](auto& request) { return peer.proper(request); });
         peer.next([](auto&) {
           return encodeFrame(BSONObject{{"c", "error"}, {"failReason", "unknownSession"}});
         });
       }},
      {"closed, which an error tells", "{}", "MaintenanceGlobalStatus", "zol",
       [closed](Peer& peer) {
         peer.next([closed](auto&) {
           BSONObject error(closed);
           error["c"] = "error";
           return encodeFrame(error);
         });
       }},
  };
  for (const Row& row : rows) {
    SCOPED_TRACE(row.name);
    Peer peer;
    peer.clear = BSONObject(row.clear);
    if (row.change) row.change(peer);
    TestClient client(peer.port(), Peer::kPublicKey, row.settings);
    client.r.init();
    client.hand.advance(5);
    std::string message = *row.message ? client.lng.getText(row.message) : "";
    if (size_t at = message.find("[1]"); at != std::string::npos) message.replace(at, 3, "5");
    EXPECT_EQ(client.r.maintenanceMsg, message);
    EXPECT_EQ(client.platform.errors().find("--server-key") != std::string::npos,
              std::string_view(row.message) == "InvalidData")
        << "only who reads the terminal can mend that";
    EXPECT_EQ(client.r.globalStatus(), message.empty());
    EXPECT_EQ(peer.requests().back().naked["c"], row.lastStage);
    // Only the row with the refused version sends this address, so both sides are true there and
    // false elsewhere.
    EXPECT_EQ(client.r.session.needUpgrade, client.r.session.lastestURL == "there");
  }
}

// Servers tell a success only where somebody has to know.
TEST(Link, TakesAnAnswerWithoutAWordForASuccessWhereNoneIsNeeded) {
  Peer peer;
  TestClient client(peer.port(), Peer::kPublicKey);
  client.begin();
  // The third column follows the name in client.answers. The rows show acceptMember succeeding
  // unless a failReason or a failed request says otherwise, while brotherhoodCreate, joinRTSArena
  // and heartbeat need the word; for getKeys the keys themselves are enough.
  const std::tuple<const Service&, const char*, const char*> rows[] = {
      {service::uploadCityBattleDetails, "{}", " "},
      {service::acceptMember, R"({"brotherhood":{}})", " "},
      {service::acceptMember, R"({"failReason":"BroNoVacancy"})", "! "},
      {service::acceptMember, R"({"request":"failed"})", "! "},
      {service::brotherhoodCreate, "{}", "! "},
      {service::joinRTSArena, "{}", "! "},
      {service::heartbeat, R"({"playerUpdate":{}})", "! "},
      {service::getKeys, "{}", "! "},
      {service::getKeys, R"({"permKey":"NEWKEYNEWKEYNEWK","memKey":5})", " "},
  };
  for (const auto& [asked, answer, outcome] : rows) {
    EXPECT_EQ(client.r.aeskey, "");
    client.answers.clear();
    client.hear(asked);
    peer.answer = [answer = answer](FieldView) { return BSONObject(answer); };
    client.r.request(asked);
    client.hand.advance(0.2);
    EXPECT_EQ(client.answers, std::string(asked.name) + outcome) << answer;
  }
  EXPECT_EQ(client.r.aeskey, "NEWKEYNEWKEYNEWK");
  EXPECT_EQ(client.r.memkey, 5);
}

TEST(Link, KeysOfARegistrationAreTheirsWhoSucceeds) {
  Peer peer;
  TestClient client(peer.port(), Peer::kPublicKey);
  client.begin();
  peer.requests();

  peer.next(breakOff);  // the answer is lost
  // The client sends keys of its own making and uses them only once a success arrives. A server
  // may have registered them although its answer was lost, so the second sending has to carry the
  // same ones.
  client.r.request(service::autoRegister);
  client.hand.advance(0.1);
  EXPECT_EQ(client.r.aeskey, "");
  client.hand.advance(4);
  auto requests = peer.requests();
  ASSERT_EQ(requests.size(), 2u);
  EXPECT_EQ(requests[0].secret, requests[1].secret);
  EXPECT_EQ(client.r.aeskey, requests[0].secret["permKey"]);
  EXPECT_EQ(requests[0].secret["memKey"], client.r.memkey);

  // A refusal changes nothing, a login brings other keys.
  std::string own = client.r.aeskey;
  BSONObject keys{{"permKey", "NEWKEYNEWKEYNEWK"}, {"memKey", 5}};
  // The failed answers carry X, and the new autoRegister offers keys too; neither may replace
  // those in use.
  peer.answer = [&](FieldView) { return BSONObject{{"request", "failed"}, {"permKey", "X"}}; };
  client.r.request(service::getKeys);
  client.r.request(service::autoRegister);
  client.hand.advance(0.2);
  EXPECT_EQ(client.r.aeskey, own);
  peer.answer = [&](FieldView) {
    return BSONObject{{"request", "success"}, {"player", BSONObject{{"playerInfo", keys}}}};
  };
  client.r.request(service::login, {{"username", "Ann"}, {"password", "typed"}});
  client.hand.advance(0.2);
  EXPECT_EQ(client.r.aeskey, "NEWKEYNEWKEYNEWK");
  EXPECT_EQ(peer.requests().back().secret["password"], "typed");
}

TEST(Link, LogsNoSecret) {
  Peer peer;
  TestClient client(peer.port(), Peer::kPublicKey);
  client.begin();
  client.r.request(service::autoRegister);
  client.r.request(service::heartbeatInit);
  client.r.request(service::initRTSSession);
  client.hand.advance(0.5);
  std::string log;
  for (auto& line : client.platform.log.lines()) log += line.text + "\n";
  // Proves that the log does hold these calls; if it were empty, the search for secrets would find
  // nothing either.
  EXPECT_NE(log.find("ServiceHeartbeat"), std::string::npos);
  // The session's s1 is searched with its quotes, as JSON shows it, since the two characters alone
  // could turn up by chance.
  for (const std::string& secret : {std::string("secret"), std::string("\"s1\""), client.r.session.tempkey,
                                    client.r.aeskey, std::to_string(client.r.memkey), std::string("FILEKEY")})
    EXPECT_EQ(log.find(secret), std::string::npos) << secret;
}

}  // namespace
