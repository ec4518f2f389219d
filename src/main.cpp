#include "engine/CommandLine.h"
#include "engine/Files.h"
#include "engine/Platform.h"
#include "engine/Script.h"
#include "game/Game.h"

int main(int count, char** words) {
  Platform::Options options{.data = userDataFolder("palisade"), .assets = "assets"};
  RemoteDatabaseX::Settings link;
  std::string script, serverKey, picture = "palisade.png";
  CommandLine line("palisade", "Rule a city, train armies and wage a world war.");
  line.add("data", options.data, "DIR", "where the player's files lie; two players can share a machine");
  line.add("gateway", link.gatewayAddr, "HOST", "the game server");
  line.add("port", link.gatewayPort, "NUMBER", "and its port");
  line.add("server-key", serverKey, "FILE", "the public key by which the server is known");
  line.add("link-log", link.allowRLog, "tell what passes between game and server");
  line.add("assets", options.assets, "DIR", "where pictures, sounds and texts lie");
  line.add("language", options.language, "CODE", "the device's language, as in \"de\" or \"zh-TW\"");
  line.add("frames", options.frameRate, "NUMBER", "frames a second at most; 0: as many as it can");
  line.add("do", script, "COMMANDS",
           "plays the game, as in \"press Deutsch; press Set; wait 1; show; png a.png\"");
  line.add("png", picture, "FILE", "the picture that is written where there is no display");
  if (auto code = line.read(count, words)) return *code;

  if (std::ifstream key(serverKey); key) link.serverKey.assign(std::istreambuf_iterator(key), {});

  options.hidden = !script.empty();
  Platform platform(options);
  platform.play<Game>(link);
  if (!script.empty()) return runScript(platform, script) ? 0 : 1;
  if (platform.window->visible()) return platform.run();
  return runScript(platform, "wait 1; png " + picture) ? 0 : 1;
}
