// The game server, or another program, as a process of its own, to be typed into and killed.
#pragma once

#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "std.h"

// In a process that a test has just begun: it ends with the test, however that ends.
inline void endWithTest() { ::prctl(PR_SET_PDEATHSIG, SIGKILL); }

class Program {
 public:
  // What it tells comes by `line`, which somebody has to read, or goes into a file.
  // `files` is how many it may have open: before and after it has asked for more.
  // Programs of this project lie beside the test.
  explicit Program(const std::vector<std::string>& options, const std::string& log = "",
                   std::optional<rlimit> files = {}, const std::string& name = "palisade-server") {
    int in[2], out[2];
    if (::pipe2(in, O_CLOEXEC) != 0 || ::pipe2(out, O_CLOEXEC) != 0) throw std::runtime_error("no pipe");
    auto path = std::filesystem::read_symlink("/proc/self/exe").replace_filename(name).string();
    if (!std::filesystem::exists(path)) path = name;
    std::vector<char*> words{path.data()};
    for (const std::string& option : options) words.push_back(const_cast<char*>(option.c_str()));
    words.push_back(nullptr);
    id_ = ::fork();
    if (id_ == 0) {
      endWithTest();
      if (files) ::setrlimit(RLIMIT_NOFILE, &*files);
      ::dup2(in[0], 0);
      ::dup2(out[1], 1);
      ::dup2(log.empty() ? out[1] : ::open(log.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0600), 2);
      ::execvp(path.c_str(), words.data());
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

  pid_t id() const { return id_; }
  std::string line() {
    std::array<char, 1000> text{};
    return std::fgets(text.data(), text.size(), out_) ? text.data() : "";
  }
  void readNoMore() { out_ = std::freopen("/dev/null", "r", out_); }
  void type(const std::string& text) {
    if (::write(in_, text.data(), text.size()) < 0) throw std::runtime_error("the server does not read");
  }
  double secondsOfWork() const {
    clockid_t clock = 0;
    timespec time{};
    ::clock_getcpuclockid(id_, &clock);
    ::clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
  }
  bool runs() const {
    siginfo_t end{};
    return ::waitid(P_PID, static_cast<id_t>(id_), &end, WEXITED | WNOHANG | WNOWAIT) == 0 && end.si_pid == 0;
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
