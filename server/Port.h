// A port on which clients connect. What they send is cut into frames, which come one by one.
#pragma once

#include <asio.hpp>

#include "net/FrameReader.h"

class Connection;

class Port {
 public:
  using OnFrame = std::function<void(Connection& from, std::string_view body)>;

  // Port 0 is any free one. A connection over which no byte moves for `idle` is closed.
  Port(asio::io_context& io, const std::string& address, int number, std::chrono::milliseconds idle,
       OnFrame onFrame);

  std::string address() const;  // "127.0.0.1@7001"
  int number() const { return acceptor_.local_endpoint().port(); }

 private:
  friend class Connection;
  void accept();

  asio::ip::tcp::acceptor acceptor_;
  const std::chrono::milliseconds idle_;
  const OnFrame onFrame_;
};

class Connection : public std::enable_shared_from_this<Connection> {
 public:
  Connection(Port& port, asio::ip::tcp::socket socket);

  void send(std::string bytes);  // after what is being sent
  void close();
  std::string address() const { return address_; }  // at which the client reached us

 private:
  friend class Port;
  void read();
  void take(std::string_view bytes);
  void write();
  void moved();  // bytes

  Port& port_;
  asio::ip::tcp::socket socket_;
  asio::steady_timer idle_;
  const std::string address_;
  FrameReader reader_;
  std::array<char, 65536> piece_;
  bool reading_ = false;
  std::deque<std::string> unsent_;
};
