// The game server as a program. It can be killed at any time: whatever it has answered is on disk. Its output
// is one line, the address where it listens; the log goes where errors go.
#include <fcntl.h>
#include <poll.h>
#include <sys/file.h>
#include <sys/resource.h>
#include <unistd.h>

#include <csignal>

#include "engine/CommandLine.h"
#include "engine/Log.h"
#include "server/FolderLock.h"
#include "server/GameServer.h"

namespace {

// Whether what is typed at the terminal is for somebody else.
bool isInBackground() { return ::isatty(STDIN_FILENO) && ::tcgetpgrp(STDIN_FILENO) != ::getpgrp(); }

// What is typed goes to the server, line by line.
void readLines(GameServer& server, Log& log) {
  std::setvbuf(stdin, nullptr, _IONBF, 0);  // `poll` knows nothing of a buffer
  for (std::string line;;) {
    // It doesn't wait by reading: that would still take the first line that somebody else types at the terminal.
    pollfd typed{STDIN_FILENO, POLLIN, 0};
    ::poll(&typed, 1, -1);
    if (!isInBackground() && std::getline(std::cin, line)) {
      server.post([&log, line](Realm& realm) { log.info(realm.console.run(line)); });
    } else if (::isatty(STDIN_FILENO)) {  // it is in the background, or somebody has typed Ctrl+D
      std::this_thread::sleep_for(std::chrono::seconds(1));
      std::clearerr(stdin);
      std::cin.clear();
    } else {
      return;
    }
  }
}

// The server belongs to all who have the file locked, and
// not to one of their terminals. It ends with the last.
void endWith(const std::filesystem::path& players) {
  int file = ::open(players.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) throw std::runtime_error("there is no file " + players.string());
  for (int signal : {SIGINT, SIGHUP, SIGTSTP}) std::signal(signal, SIG_IGN);
  std::thread([file] {
    while (::flock(file, LOCK_EX) != 0 && errno == EINTR) continue;
    std::_Exit(0);
  }).detach();
}

// Each connection is a file. Many systems allow a program only 1024 until it asks for more.
void allowManyFiles() {
  rlimit limit{};
  if (::getrlimit(RLIMIT_NOFILE, &limit) != 0) return;
  limit.rlim_cur = limit.rlim_max;
  ::setrlimit(RLIMIT_NOFILE, &limit);
}

}  // namespace

int main(int count, char** words) {
  GameServer::Options options{.data = userDataFolder("palisade-server")};
  std::filesystem::path players;
  CommandLine line("palisade-server", "The game server of one machine. While it runs, type help.");
  line.add("port", options.port, "N", "where it listens; 0: on any free port");
  line.add("data", options.data, "DIR", "where it keeps the players");
  line.add("tables", options.tables, "DIR", "the settings and tables that you can edit");
  line.add("address", options.address, "ADDRESS", "0.0.0.0 lets other machines connect");
  line.add("known-as", options.knownAs, "HOST", "where others find it, if it is behind a router");
  line.add("while", players, "FILE", "ends when no program has FILE locked any more");
  if (auto code = line.read(count, words)) return *code;

  allowManyFiles();
  // It runs on in the background, and when nobody reads its log any more.
  for (int signal : {SIGTTIN, SIGTTOU, SIGPIPE}) std::signal(signal, SIG_IGN);
  std::ostream out(std::cout.rdbuf(std::cerr.rdbuf()));
  Log log;
  try {
    GameServer server(options, log);
    if (!players.empty()) endWith(players);
    out << server.address() << std::endl;
    std::thread([&] { readLines(server, log); }).detach();
    server.run();
  } catch (const FolderLock::InUse& other) {
    out << other.address << std::endl;
    log.fail(other.what());
  } catch (const std::exception& error) {
    log.fail(std::string("palisade-server: ") + error.what());
  }
  return 1;
}
