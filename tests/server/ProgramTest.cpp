// The server as a program of its own: killed, typed into, and ended with the last who plays.
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/file.h>

#include "tests/server/Caller.h"
#include "tests/shared/Program.h"
#include "tests/shared/TestFolder.h"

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

  std::string port;
  Caller caller(0);
  {
    Program server(with({"0"}));
    port = std::to_string(portOf(server.line()));
    caller = Caller(std::stoi(port));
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

}  // namespace
