// The server as a program of its own: killed, typed into, and ended with the last who plays.
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/file.h>
#include <sys/wait.h>
#include <unistd.h>

#include "tests/server/Caller.h"
#include "tests/shared/TestFolder.h"

namespace {

class Program {
 public:
  explicit Program(const std::vector<std::string>& options) {
    int in[2], out[2];
    if (::pipe2(in, O_CLOEXEC) != 0 || ::pipe2(out, O_CLOEXEC) != 0) throw std::runtime_error("no pipe");
    auto path = std::filesystem::read_symlink("/proc/self/exe").replace_filename("palisade-server").string();
    std::vector<char*> words{path.data()};
    for (const std::string& option : options) words.push_back(const_cast<char*>(option.c_str()));
    words.push_back(nullptr);
    id_ = ::fork();
    if (id_ == 0) {
      ::dup2(in[0], 0);
      ::dup2(out[1], 1);
      ::dup2(out[1], 2);
      ::execv(path.c_str(), words.data());
      ::_exit(127);
    }
    ::close(in[0]);
    ::close(out[1]);
    in_ = in[1];
    out_ = ::fdopen(out[0], "r");
  }
  ~Program() {
    if (id_ > 0) kill();
    ::close(in_);
    std::fclose(out_);
  }
  Program(const Program&) = delete;

  std::string line() {
    std::array<char, 1000> text{};
    return std::fgets(text.data(), text.size(), out_) ? text.data() : "";
  }
  void type(const std::string& text) {
    if (::write(in_, text.data(), text.size()) < 0) throw std::runtime_error("the server does not read");
  }
  void kill() {
    ::kill(id_, SIGKILL);
    end();
  }
  int end() {  // waits for it
    int status = 0;
    ::waitpid(std::exchange(id_, 0), &status, 0);
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
  }

 private:
  pid_t id_;
  int in_;
  std::FILE* out_;
};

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
  Program server(with({port, "--while", players}));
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
