// What the command line sets; read-only after the start.
#pragma once

#include "net/RemoteDatabaseX.h"

struct StartOptions {
  std::string lng;  // a code as in "DE"; empty: the device's language
  RemoteDatabaseX::Settings link;
  double heartbeatInterval = 33;  // seconds
  bool isClockFree = false;       // a script plays: here time may pass faster than on the server
  bool allowTimeDetect = false;   // the game ends if its clock runs ahead of the server's again and again
  bool allowLog = false;          // lines that tell what the game does
  bool allowDebug = false;
  bool allowDebugDB = false;  // plain copies of the player's data, for developers
  bool showFPS = false;
  bool isGreenBG = false;  // the city stands on greener ground
  std::string location;    // "48.85,2.35"; empty: the device does not tell where it is
  // Of the service that translates chat; empty: there is none.
  std::string translationTokenAddr, translationAddr;
  // A web page that takes a post for a network; empty: none. Its places "[network]", "[title]", "[text]", "[url]" and
  // "[imgUrl]" are filled.
  std::string sharePage;
  std::string shareContent = "shareContent";  // the post in the server's settings
  std::string analyticsFile;                  // gets a line for each event; empty: none
  bool kit = false;                           // shows the pieces that panels are made of, instead of the game
  bool isRTSOk = true;                        // there is a real-time map
  std::string arena;                          // of that map, where the game begins; empty: in the city
  double activeXHeartbeatInterval = 33, rtsXHeartbeatInterval = 33;  // seconds: chat, map
};
