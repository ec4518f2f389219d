/*
 * Turns the command line into options for the platform and the game, then goes one of several
 * ways. Printing payouts ends before a platform exists. Otherwise the platform is built, the game
 * starts on it, and a script, a visible window, the kit sheet or a tour takes over, in that order
 * of preference. The helpers above main carry out the short ways and give back an exit status or a
 * success flag that main turns into one.
 */
#include "engine/CommandLine.h"
#include "engine/Files.h"
#include "engine/Hand.h"
#include "engine/Platform.h"
#include "engine/Script.h"
#include "game/Game.h"
#include "game/Tour.h"
#include "shop/Payouts.h"
#include "ui/KitSheet.h"

namespace {

// Nothing comes back for a file that can't be opened. An empty file gives an empty string, which
// counts as found. Directories are tested apart, because on some systems a stream opens them
// without complaint.
std::optional<std::string> contentOf(const std::filesystem::path& file) {
  std::ifstream in(file);
  if (!in || std::filesystem::is_directory(file)) return {};
  return std::string(std::istreambuf_iterator<char>(in), {});
}

// Closes the window as a player does: the server hears all that has happened.
int quit(Platform& platform, bool isDone) {
  // The wait that follows ends when the device reports that it is quitting, so the status is
  // returned only after the event has taken effect. By then isDone was settled by the caller: it
  // alone chooses between 0 and 1.
  platform.input({.kind = InputEvent::quit});
  Hand(platform).waitUntil([&] { return platform.device.quitting(); });
  return isDone ? 0 : 1;
}

// The path is printed before the picture is written, so a path on the output is no proof of
// success. The returned flag is.
bool saveKit(Platform& platform, const std::filesystem::path& file) {
  Hand hand(platform);
  hand.advance(8);
  std::cout << file.string() << std::endl;
  return hand.find<KitSheet>().savePng(file);
}

// An empty mode, from the option given without a value, stands for "warmUpSoft". When printPayouts
// turns a mode down, the known ones are listed on the error stream and the status is 2, as for a
// missing key file.
int showPayouts(const std::string& mode) {
  Random random;
  if (printPayouts(mode.empty() ? "warmUpSoft" : mode, random, std::cout)) return 0;
  std::cerr << "There is no mode " << mode << ", but " << Payouts::modes() << " and auto\n";
  return 2;
}

}  // namespace

int main(int count, char** words) {
  // These values are the defaults. The options below are bound to the fields, so they must all be
  // added before the line is read, and the platform built after it.
  Platform::Options options{.data = userDataFolder("palisade"), .assets = "assets", .icon = "ENFigure"};
  StartOptions start;
  std::string script, serverKey, picture, store;
  // Optional, because an option that is absent differs from one given without a value: the latter
  // holds an empty string and still asks for the kit or the payouts.
  std::optional<std::string> kit, payouts;
  CommandLine line("palisade", "Rule a city, train armies and wage a world war.");
  line.add("data", options.data, "DIR", "where the player's files lie; two players can share a machine");
  line.add("gateway", start.link.gatewayAddr, "HOST", "the game server");
  line.add("port", start.link.gatewayPort, "NUMBER", "and its port");
  line.add("gateway-ipv4", start.link.gatewayAddrIPv4, "HOST",
           "takes the game server's place if that stays silent over IPv6");
  line.add("ipv6", start.link.ipv6Force, "prefer its IPv6 address");
  line.add("server-key", serverKey, "FILE", "the public key by which the server is known");
  line.add("lng", start.lng, "CODE",
           "the language of who has chosen none: CN, TW, JP, EN, DE, FR, ES, RU or AR");
  line.add("arena", start.arena, "ID", "begins in this arena of the real-time map, as in \"world1\"");
  line.add("location", start.location, "LAT,LON", "where the device is, as in \"48.85,2.35\"");
  line.add("do", script, "COMMANDS", "plays the game, as in \"wait 1; show; png a.png\"");
  line.add("png", picture, "FILE",
           "plays by itself and writes a picture, as it does where there is no display");
  line.add("kit", kit, "[CODE]", "shows the pieces that panels are made of, in this language");
  line.add("payouts", payouts, "[MODE]", "prints how a casino would pay, for whoever shapes that");
  line.add("frames", options.frameRate, "NUMBER", "frames a second at most; 0: as many as it can");
  line.add("green", start.isGreenBG, "greener ground below the city");
  line.add("fps", start.showFPS, "show how many there are");
  line.add("log", start.allowLog, "tell what the game does");
  line.add("link-log", start.link.allowRLog, "tell what passes between game and server");
  line.add("show-response", start.link.showResponse, "and with it the server's answers");
  line.add("debug", start.allowDebug, "tell more, and shorten waits, for developers");
  line.add("debug-db", start.allowDebugDB, "write plain copies of the player's data, and load them");
  line.add("translator-token", start.translationTokenAddr, "ADDRESS",
           "of the service that gives out tokens for translations, as in \"https://example.com\"");
  line.add("translator", start.translationAddr, "ADDRESS", "and of the one that translates");
  line.add("store", store, "ADDRESS", "where a game is found in the store; its identifier is added");
  line.add("share", start.sharePage, "ADDRESS",
           "a page that takes a post, as in \"https://example.com/?on=[network]&text=[text]&link=[url]\"");
  line.add("share-content", start.shareContent, "NAME", "of the settings that hold the post");
  line.add("analytics", start.analyticsFile, "FILE", "gets a line for each event");
  line.add("client-version", start.link.clientVersion, "TEXT", "what the server is told");
  line.add("heartbeat", start.heartbeatInterval, "SECONDS", "from one report to the server to the next");
  line.add("detect-time", start.allowTimeDetect, "end the game if its clock runs too fast");
  line.add("ignore-maintain", start.link.ignoreMaintain, "play although the server is closed");
  line.add("assets", options.assets, "DIR", "where pictures, sounds and texts lie");
  // A code means that the program ends here with that status. Without one, the fields bound above
  // hold what the player typed.
  if (auto code = line.read(count, words)) return *code;
  if (payouts) return showPayouts(*payouts);
  // The link gets the content of the file, not its path. A file that can't be read ends the
  // program before a platform is built.
  if (!serverKey.empty()) {
    auto key = contentOf(serverKey);
    if (!key) {
      std::cerr << "palisade: there is no file " << serverKey << '\n';
      return 2;
    }
    start.link.serverKey = *key;
  }
  // The link has its own copy of the flag, so this has to follow the reading of the line.
  start.link.allowDebug = start.allowDebug;
  start.kit = kit.has_value();
  // The language of the kit wins over the general one: with DE for lng and FR for kit, the game
  // starts in FR. The kit option without a code leaves DE.
  if (kit && !kit->empty()) start.lng = *kit;

  // Set for a script only. A tour or a kit sheet leaves it false.
  start.isClockFree = !script.empty();

  // The kit option by itself does not hide the window, so where there is a display the sheet can
  // be looked at instead of saved.
  options.hidden = !script.empty() || !picture.empty();
  Platform platform(options);
  // Without an address the device keeps its own idea of whether there is a store.
  if (!store.empty()) {
    platform.device.storePage = store;
    platform.device.hasStore = true;
  }
  platform.log.verbose = start.allowLog || start.allowDebug;
  platform.log.verboseLink = start.link.allowRLog;
  // The game gets a reference, not a copy. It stays valid because start is declared before
  // platform and so is destroyed after it.
  Game& game = platform.play<Game>(std::cref(start));
  // The order decides what wins: a script runs even if there is a window, and a visible window
  // keeps the kit and the tour from being saved to a file.
  if (!script.empty()) return quit(platform, runScript(platform, script));
  if (platform.window->visible()) return platform.run();
  if (!options.hidden)
    std::cerr << "There is no window to play in: the game plays itself, and writes a picture\n";
  if (start.kit) return saveKit(platform, picture.empty() ? "kit.png" : picture) ? 0 : 1;
  return quit(platform, tour(game, picture.empty() ? "main.png" : picture));
}
