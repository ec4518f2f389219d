// What the game asks of the web: translations, and new versions of itself.
#include "core/TranslationSystem.h"
#include "net/Web.h"
#include "storage/LocalAccounts.h"
#include "tests/shared/PlayedGame.h"
#include "tests/shared/WebServer.h"
#include "ui/CtlMaintenanceUI.h"

namespace {

// Plain http passes only if the host is exactly 127.0.0.1. Before an @ the number is a user name,
// and with a dot after it, it begins a longer host name; both lead to another machine. The scheme
// may be written in capitals.
TEST(Web, OnlyHttpsAndThisMachineAreAsked) {
  const std::pair<const char*, bool> cases[] = {
      {"https://example.com/a?b=c", true},
      {"HTTPS://example.com", true},
      {"http://127.0.0.1:80/a", true},
      {"http://example.com", false},
      {"http://127.0.0.1@there", false},
      {"http://127.0.0.1.there", false},
      {"file:///etc/passwd", false},
      {"store", false},
      {"", false},
  };
  for (const auto& [address, isAsked] : cases) EXPECT_EQ(isSafe(address), isAsked) << address;
}

TEST(Web, TranslatesWithATokenThatIsAskedForOnce) {
  int tokens = 0;
  bool isBroken = false;
  WebServer web([&](const std::string& request) -> std::optional<std::string> {
    if (isBroken) return std::nullopt;
    // The token is given only if the key stands both in a header and at the end of the request.
    if (request.starts_with("POST /sts/v1.0/issueToken ")) {
      ++tokens;
      return request.find("\r\nOcp-Apim-Subscription-Key: secret\r\n") != std::string::npos &&
                     request.ends_with("Subscription-Key=secret")
                 ? std::optional("t0ken")
                 : std::nullopt;
    }
    // Shows what becomes of the input: "a & b" is percent-encoded, and the language "DE" is sent
    // in small letters.
    EXPECT_TRUE(request.starts_with("GET /v2/Http.svc/Translate?text=a%20%26%20b&from=&to=de ")) << request;
    EXPECT_NE(request.find("\r\nAuthorization: Bearer t0ken\r\n"), std::string::npos) << request;
    // The answer is XML, so the caller must unwrap it and decode the entities to get "a & b <3".
    return "<string xmlns=\"there\">a &amp; b &lt;3</string>";
  });
  TestServer server;
  TestFolder device;
  PlayedGame game(server, device.path, [&](StartOptions& options) {
    options.lng = "DE";
    options.translationAddr = options.translationTokenAddr = web.address();
  });
  DataEngine& i = game.engine();
  auto translated = [&] {
    // The outer optional tells whether the routine has ended, the inner one whether it found a
    // translation. One alone could not tell "still waiting" from "failed".
    std::optional<std::optional<std::string>> result;
    game.platform.game().start([&]() -> Routine { result = co_await i.translation.translate("a & b"); });
    EXPECT_TRUE(game.hand.waitUntil([&] { return result.has_value(); }));
    return result.value_or(std::nullopt);
  };
  EXPECT_EQ(translated(), std::nullopt) << "there is no key";
  // The key is stored in protected form, yet the web server above accepts only the plain word, so
  // the translation has to unprotect it first.
  game.platform.preferences.set("translationKey", i.localAccounts.passwords.protect("secret"));
  EXPECT_EQ(translated(), "a & b <3");
  EXPECT_EQ(translated(), "a & b <3");
  EXPECT_EQ(tokens, 1);
  // Two translations shared one token; 600 s later it is too old, and the third asks for a new
  // one.
  game.platform.clock.advance(600);
  EXPECT_EQ(translated(), "a & b <3");
  EXPECT_EQ(tokens, 2);
  isBroken = true;
  EXPECT_EQ(translated(), std::nullopt);
}

TEST(Web, ARefusedVersionLeadsToTheNewOne) {
  std::optional<std::string> package;
  // The handler reads package by reference at each request: empty it makes the download fail,
  // filled later it is what gets downloaded.
  WebServer web([&](const std::string&) { return package; });
  TestServer server;
  TestFolder device;
  server.type("refuse on");
  PlayedGame game(server, device.path);
  std::string opened, installed;
  bool isOurs = false;
  // Stands in for the browser and only notes the address.
  game.platform.device.browse = [&](const std::string& address) { opened = address; };
  ASSERT_TRUE(game.hand.waitUntil([&] { return game.hand.seek<CtlMaintenanceUI>(); }));
  EXPECT_TRUE(game.hand.sees(game.text("ClientVersionError")));
  game.press("BtnUpdate");
  // Exchange empties opened while it is compared, so later checks see only what was opened after
  // this point.
  EXPECT_EQ(std::exchange(opened, ""), "market://details?id=palisade") << "nothing can be installed here";

  game.engine().r.session.lastestURL = web.address() + "/new";
  // Its return value tells the game whether the package was accepted. On false the game falls back
  // to the store page, on true it opens nothing.
  game.platform.device.install = [&](const std::filesystem::path& file) {
    std::ifstream in(file);
    installed.assign(std::istreambuf_iterator<char>(in), {});
    return isOurs;
  };
  auto upgrade = [&] {
    game.press("BtnUpdate");
    game.hand.settle();
    game.hand.advance(0.1);
  };
  upgrade();
  EXPECT_EQ(installed + opened, "") << "the download fails, and the button can be pressed again";
  package = std::string(300'000, 'p');
  upgrade();
  EXPECT_EQ(installed, package);
  EXPECT_EQ(std::exchange(opened, ""), "market://details?id=palisade") << "the package is another's";
  isOurs = true;
  upgrade();
  EXPECT_EQ(opened, "");
  auto isPackage = [](const auto& entry) { return entry.path().extension() == ".apk"; };
  // Two downloads have succeeded by now, but a single package may remain in the folder.
  EXPECT_EQ(std::ranges::count_if(std::filesystem::directory_iterator(device.path), isPackage), 1);
  // In RoadEndsTest the same refusal makes the game quit within 34 s. Once an installation has
  // been accepted, a whole minute must pass without that.
  game.hand.pass(60);
  EXPECT_FALSE(game.platform.device.quitting()) << "there is time for it";
}

}  // namespace
