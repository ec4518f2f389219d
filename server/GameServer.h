// The game server of one machine. Everything happens on the thread that calls `run`, one thing after the
// other; it keeps its data in one folder, and no two servers share a folder.
#pragma once

#include "engine/Clock.h"
#include "server/Realm.h"

class GameServer {
 public:
  struct Options {
    std::filesystem::path data;                    // what it keeps
    std::filesystem::path tables = "server/data";  // what people edit
    std::string address = "127.0.0.1";             // only this machine can connect
    std::string knownAs;  // the router's address, if one stands between it and the players
    int port = 7001;      // 0: any free one
    // A connection that is silent for so long is closed: one for requests, one that stays open, and any on
    // which nothing sensible was said yet.
    std::chrono::milliseconds idle{30'000}, lineIdle{100'000}, strangerIdle{10'000};
    std::chrono::milliseconds patience{12'000};  // of who waits for an answer (Requests.h)
    GameTime::Machine clock = [] { return Clock().utc(); };
  };

  // Throws if another server works in the folder, or the port is taken.
  GameServer(const Options& options, Log& log);
  ~GameServer();

  std::string address() const;  // "127.0.0.1@7001"
  int port() const;

  void run();
  // From any thread: ends `run`, or does something between two requests.
  void stop();
  void post(std::function<void(Realm&)> work);

 private:
  struct Parts;
  std::unique_ptr<Parts> my_;
};
