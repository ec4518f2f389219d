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

// What is shown of these commands at a terminal, to which they type by writing to `keys`. Those that `server` begins
// can be talked to once `begun` is over.
std::string atATerminal(const std::string& commands) {
  TestFolder folder;
  const auto server = std::filesystem::read_symlink("/proc/self/exe").replace_filename("palisade-server"),
             tables = std::filesystem::absolute(PALISADE_ROOT "/server/data");
  std::ofstream(folder / "commands")
      << "server() { exec " << server << " --data data --tables " << tables << " --port 0 $* >address; }\n"
      << "begun() { for n in {1..300}; do [ -s address ] && break; sleep 0.1; done; sleep 1; }\n"
      << commands;
  const std::string command =
      "cd '" + folder.path.string() +
      "' && mkfifo keys && LC_ALL=C SHELL=/bin/sh script -qec 'bash -m commands' /dev/null <>keys";
  std::FILE* terminal = ::popen(command.c_str(), "r");
  std::string shown;
  for (int c = 0; (c = std::fgetc(terminal)) != EOF;) shown += static_cast<char>(c);
  ::pclose(terminal);
  return shown;
}

// At a terminal that stops who reads or writes in the background.
TEST(Program, RunsOnInTheBackgroundOfATerminal) {
  const std::string shown = atATerminal("stty tostop; server & begun; jobs; kill %1");
  EXPECT_NE(shown.find("Running"), std::string::npos) << shown;
}

// It halts all that was started there, as ./play starts game and server. What is typed then is for the shell.
TEST(Program, CtrlZHaltsItUnlessOthersPlay) {
  for (auto [options, state] : {std::pair("", "stopped"), {"--while players", "sleeping"}}) {
    const std::string shown = atATerminal(
        "exec 8>players; flock --shared 8\n"
        "(server " +
        std::string(options) +
        " </dev/tty 8>&- & echo $! >id; begun; kill -TSTP 0)\n"
        "grep State /proc/$(<id)/status\n"
        "echo fg >keys; read -t 20 typed; echo The shell reads $typed.\n"
        "kill -KILL $(<id); kill -KILL %1\n");
    EXPECT_NE(shown.find(state), std::string::npos) << shown;
    EXPECT_NE(shown.find("The shell reads fg."), std::string::npos) << shown;
  }
}

TEST(Program, HearsWhatIsTypedAfterCtrlD) {
  const std::string shown = atATerminal(
      "(begun; printf '\\004' >keys; sleep 0.5; echo make me rich >keys\n"
      "for n in {1..300}; do grep 'There is' log && break; sleep 0.1; done; kill $(<id)) &\n"
      "(echo $BASHPID >id; server 2>log)\n");
  EXPECT_NE(shown.find("There is no \"make\""), std::string::npos) << shown;
}

// As in `./play | tee log`, once that has ended and others play on.
TEST(Program, RunsOnWhenNobodyReadsItsLog) {
  TestFolder folder;
  Program server({"--data", folder / "data", "--tables", PALISADE_ROOT "/server/data", "--port", "0"});
  Caller caller(portOf(server.line()));
  server.readNoMore();
  for (int again = 0; again < 2; ++again) EXPECT_EQ(caller.begin().naked["c"], "sandbird");
}

TEST(Program, SaysWhyItCantStart) {
  TestFolder folder;
  const std::string data = folder / "data", tables = PALISADE_ROOT "/server/data", empty = folder / "empty",
                    mistyped = folder / "mistyped";
  std::filesystem::create_directories(empty);
  const std::pair<std::vector<std::string>, std::string> cases[] = {
      {{"--tables", mistyped}, "there is no folder " + mistyped},
      {{"--tables", empty}, "there is no file " + empty},
      {{"--tables", tables, "--address", "localhost"},
       "“localhost” is no address in numbers, as 127.0.0.1 is"}};
  for (auto [options, why] : cases) {
    options.insert(options.end(), {"--data", data, "--port", "0"});
    Program server(options);
    std::string all, last;
    while (!(last = server.line()).empty()) all += last;
    EXPECT_EQ(server.end(), 1);
    EXPECT_NE(all.find(why), std::string::npos) << all;
  }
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
  auto answers = [](int port) {
    return Caller(port).ask({{"c", "zol"}, {"v", "1.0.0"}}).naked["c"] == "zol";
  };
  {
    Program server(options, folder / "log", rlimit{64, 1000});
    int port = portOf(server.line());
    Crowd crowd(port, 200);
    auto start = std::chrono::steady_clock::now();
    EXPECT_TRUE(answers(port));
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(5)) << "it waits for them to go";
  }
  Program server(options, folder / "log", rlimit{64, 64});  // there are no more
  int port = portOf(server.line());
  EXPECT_TRUE(answers(port));  // the sanitiser needs a file for each type that it meets for the first time
  {
    Crowd crowd(port, 100);
    double before = server.secondsOfWork();
    std::this_thread::sleep_for(std::chrono::seconds(1));
    EXPECT_LT(server.secondsOfWork() - before, 0.03) << "it does nothing but fail to take connections";
  }
  EXPECT_TRUE(answers(port));
}

}  // namespace
