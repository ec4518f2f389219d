// A real game server on a free port, with a folder and a clock of its own.
#pragma once

#include <gtest/gtest.h>

#include <future>

#include "engine/Log.h"
#include "server/GameServer.h"
#include "tests/shared/Tables.h"
#include "tests/shared/TestFolder.h"

class TestServer {
  TestFolder folder_;

 public:
  // Its new players have their palace, unless they are to begin with nothing.
  enum Newcomers { settled, fresh };
  explicit TestServer(Newcomers newcomers = settled) {
    if (newcomers == settled) options.tables = settledTables();
    start();
  }
  ~TestServer() { stop(); }

  // For the next start. The port is the one of the first.
  GameServer::Options options{.data = folder_ / "server", .tables = PALISADE_ROOT "/server/data", .port = 0};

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
    options.port = server_->port();
    thread_ = std::thread([this] { server_->run(); });
  }

  Log log{false};

 private:
  std::unique_ptr<GameServer> server_;
  std::thread thread_;
};
