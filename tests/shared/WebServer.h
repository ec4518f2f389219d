// A small web server on this machine, for what the game asks of the web.
#pragma once

#include <asio.hpp>

#include "std.h"

// Answers one connection after another on a thread of its own. The answer function runs on that
// thread too, so what it shares with the test needs care.
class WebServer {
 public:
  // What comes back for a request, given with its first line, headers and content. None: an error.
  using Answer = std::function<std::optional<std::string>(const std::string& request)>;
  explicit WebServer(Answer answer) : answer_(std::move(answer)), thread_([this] { run(); }) {
    ::setenv("no_proxy", "127.0.0.1", 1);
  }
  ~WebServer() {
    // accept() blocks, so the flag is set first and a connection of our own then wakes the thread
    // to see it.
    ending_ = true;
    asio::io_context io;
    asio::ip::tcp::socket(io).connect(acceptor_.local_endpoint());
    thread_.join();
  }

  std::string address() const {
    return "http://127.0.0.1:" + std::to_string(acceptor_.local_endpoint().port());
  }

 private:
  void run() {
    while (true) {
      asio::ip::tcp::socket socket(io_);
      acceptor_.accept(socket);
      if (ending_) return;
      std::string request;
      asio::read_until(socket, asio::dynamic_buffer(request), "\r\n\r\n");
      // Without the header, `at` is npos, which is not below head, and the length is 0.
      size_t head = request.find("\r\n\r\n") + 4, at = request.find("Content-Length: ");
      size_t length = at < head ? std::stoul(request.substr(at + 16)) : 0;
      // read_until() may have read some content already. With 30 of 100 bytes here, 70 are still
      // to come.
      if (size_t here = request.size() - head; here < length) {
        std::string rest(length - here, ' ');
        asio::read(socket, asio::buffer(rest));
        request += rest;
      }
      auto answer = answer_(request);
      std::string reply = answer ? "HTTP/1.1 200 OK" : "HTTP/1.1 500 Error";
      reply += "\r\nConnection: close\r\nContent-Length: " + std::to_string(answer ? answer->size() : 0) +
               "\r\n\r\n";
      // Takes the error of a client that has hung up, which would otherwise be thrown and end the
      // thread.
      asio::error_code error;
      asio::write(socket, asio::buffer(reply + answer.value_or("")), error);
    }
  }

  Answer answer_;
  asio::io_context io_;
  // Port 0 lets the system choose a free one.
  asio::ip::tcp::acceptor acceptor_{io_, {asio::ip::address_v4::loopback(), 0}};
  std::atomic<bool> ending_ = false;
  std::thread thread_;
};
