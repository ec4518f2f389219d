// What all of the server's code leans on. Each feature takes it, and adds its services and console lines.
#pragma once

#include "engine/Files.h"
#include "engine/Random.h"
#include "server/Console.h"
#include "server/GameTime.h"
#include "server/Players.h"
#include "server/ServerKey.h"
#include "server/Sessions.h"
#include "server/Store.h"
#include "server/Tables.h"

class Log;
class Port;
struct Call;

// What can be wrong with a server, for tests and for players who want to see it.
struct Switches {
  bool closed = false;  // for maintenance
  bool refuse = false;  // every version of the client
  bool silent = false;  // takes requests, and nothing happens
  bool lose = false;    // carries requests out, and the answers get lost
};

struct Realm {
  Realm(const std::filesystem::path& data, const std::filesystem::path& tables, GameTime::Machine clock,
        Log& itsLog)
      : log(itsLog), files(data, tables, log), time(store, std::move(clock)) {}

  Log& log;
  Files files;
  Store store{files, log};
  Tables tables{files, log};
  GameTime time;
  Random random;
  ServerKey key{files, log};
  Sessions sessions{store, time, key};
  Players players{store, tables, time, log};
  std::map<std::string_view, std::function<BSONObject(Call&)>> services;  // by name
  std::vector<std::function<void(Call&, Field answer)>> heartbeatParts;   // add to each heartbeat's answer
  std::vector<std::function<void(Call&)>> heartbeatDues;  // bring what a player is to get with this heartbeat
  // For those who look on while something happens. True: there is more to do, once requests have been answered.
  std::vector<std::function<bool()>> everySecond;
  // Lists that features add to the answer to "getRank", by their names there.
  std::map<std::string_view, std::function<BSONObject(Call&)>> rankings;
  Console console;
  Switches switches;
  std::map<std::string, Port*, std::less<>> lines;  // "chat" and "map": where connections stay open
};
