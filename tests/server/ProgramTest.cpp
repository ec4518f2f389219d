// The server as a program of its own: killed, typed into, and ended with the last who plays.
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/file.h>

#include "tests/server/Caller.h"
#include "tests/shared/Program.h"
#include "tests/shared/TestServer.h"

namespace {

int portOf(const std::string& address) { return std::atoi(address.substr(address.find('@') + 1).c_str()); }

TEST(Program, OutlivesAKillAndEndsWithItsLastPlayer) {
  TestFolder folder;
  const std::string data = folder / "data", players = folder / "players";
  const std::vector<std::string> options{"--data", data, "--tables", PALISADE_ROOT "/server/data", "--port"};
  auto with = [&](std::initializer_list<std::string> more) {
    auto all = options;
    all.insert(all.end(), more);
    return all;
  };

  const std::string port = std::to_string(lastingPort());
  Caller caller(lastingPort());
  {
    Program server(with({port}));
    ASSERT_EQ(server.line(), "127.0.0.1@" + port + "\n");
    caller.begin();
    server.kill();
  }

  int player = ::open(players.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  ASSERT_EQ(::flock(player, LOCK_SH), 0);
  Program server(with({"0", "--while", players}));
  ASSERT_EQ(server.line(), "127.0.0.1@" + port + "\n");
  EXPECT_EQ(caller.serve(service::secureTunnelTest).secret["request"], "success") << "the session is lost";
  EXPECT_NE(server.line().find("secureTunnelTest  success"), std::string::npos);
  server.type("time +9h\nmake me rich\n");
  EXPECT_EQ(server.line().find("It is "), 0u);
  EXPECT_EQ(server.line(), "There is no \"make\". Try help.\n");

  // Who comes later is told where to go.
  Program second(with({"0"}));
  EXPECT_EQ(second.line(), "127.0.0.1@" + port + "\n");
  EXPECT_EQ(second.end(), 1);

  ::close(player);
  EXPECT_EQ(server.end(), 0);
}

// Connections on which nobody says anything.
struct Crowd {
  Crowd(int port, size_t size) {
    for (size_t n = 0; n < size; ++n)
      all.emplace_back(io).connect({asio::ip::make_address("127.0.0.1"), static_cast<uint16_t>(port)});
  }
  asio::io_context io;
  std::deque<asio::ip::tcp::socket> all;
};

TEST(Program, ACrowdOfSilentConnectionsShutsNobodyOut) {
  TestFolder folder;
  const std::vector<std::string> options{
      "--data", folder / "data", "--tables", PALISADE_ROOT "/server/data", "--port", "0"};
  {
    Program server(options, folder / "log", rlimit{64, 1000});
    int port = portOf(server.line());
    Crowd crowd(port, 200);
    auto start = std::chrono::steady_clock::now();
    EXPECT_EQ(Caller(port).ask({{"c", "zol"}, {"v", "1.0.0"}}).naked["c"], "zol");
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(5)) << "it waits for them to go";
  }
  Program server(options, folder / "log", rlimit{64, 64});  // there are no more
  int port = portOf(server.line());
  {
    Crowd crowd(port, 100);
    double before = server.secondsOfWork();
    std::this_thread::sleep_for(std::chrono::seconds(1));
    EXPECT_LT(server.secondsOfWork() - before, 0.03) << "it does nothing but fail to take connections";
  }
  EXPECT_EQ(Caller(port).ask({{"c", "zol"}, {"v", "1.0.0"}}).naked["c"], "zol");
}

}  // namespace
