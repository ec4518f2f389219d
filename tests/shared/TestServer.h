// A real game server with a port, a folder and a time of its own.
#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <future>

#include "engine/Log.h"
#include "server/GameServer.h"
#include "tests/shared/GamesTime.h"
#include "tests/shared/PlainAnswers.h"
#include "tests/shared/Tables.h"
#include "tests/shared/TestFolder.h"

// Not one that the system gives to somebody else while the server is stopped.
inline int lastingPort() { return 10'000 + ::getpid() * 10 % 20'000; }

class TestServer {
  TestFolder folder_;

 public:
  // Its new players have their palace, unless they are to begin with nothing.
  enum Newcomers { settled, fresh };
  explicit TestServer(Newcomers newcomers = settled) {
    if (newcomers == settled) options.tables = settledTables();
    while (!server_) {
      try {
        start();
      } catch (const std::system_error& taken) {
        if (taken.code().value() != EADDRINUSE) throw;
        ++options.port;
      }
    }
  }
  ~TestServer() { stop(); }

  // For the next start.
  GameServer::Options options{.data = folder_ / "server",
                              .tables = PALISADE_ROOT "/server/data",
                              .port = lastingPort(),
                              .clock = [this] { return time.now(); }};
  GamesTime time;

  // Does something on the server's thread, between two requests, and waits for it.
  template <class F>
  auto with(F work) {
    std::packaged_task<std::invoke_result_t<F, Realm&>(Realm&)> task(std::move(work));
    auto result = task.get_future();
    server_->post([&task](Realm& realm) { task(realm); });
    return result.get();
  }
  std::string type(const std::string& line) {
    return with([&](Realm& realm) { return realm.console.run(line); });
  }
  // From now on its answers say only what the game may expect of any server.
  void speakPlainly() {
    atStart_ = answerPlainly;
    with(atStart_);
  }

  // The server's own tables, but for one.
  std::filesystem::path settledTables() {
    std::filesystem::path tables = folder_ / "tables";
    std::filesystem::create_directories(tables);
    for (const auto& entry : std::filesystem::directory_iterator(options.tables))
      if (entry.path().filename() != "newPlayer.json")
        std::filesystem::create_symlink(std::filesystem::absolute(entry.path()),
                                        tables / entry.path().filename());
    std::ofstream(tables / "newPlayer.json") << settledPlayer().Print();
    return tables;
  }

  void stop() {
    if (!server_) return;
    server_->stop();
    thread_.join();
    server_.reset();
  }
  void start() {
    server_ = std::make_unique<GameServer>(options, log);
    if (atStart_) server_->post(atStart_);
    thread_ = std::thread([this] { server_->run(); });
  }

  Log log{false};

 private:
  std::function<void(Realm&)> atStart_;
  std::unique_ptr<GameServer> server_;
  std::thread thread_;
};
