// A port on which clients connect. What they send is cut into frames, which come one by one.
#pragma once

#include <asio.hpp>

#include "net/FrameReader.h"

class Connection;

class Port {
 public:
  using OnFrame = std::function<void(Connection& from, std::string body)>;

  // What keeps a connection open: bytes in either direction, or only
  // what the client says. It is closed when none moves for so long.
  struct Idle {
    std::chrono::milliseconds time, stranger;  // `stranger`: until it is known
    bool mustSpeak = false;
  };

  // Port 0 is any free one. Without `takesLong` nobody may send long frames.
  Port(
      asio::io_context& io, const std::string& address, int number, Idle idle, OnFrame onFrame,
      FrameReader::TakesLong takesLong = [](std::string_view) { return false; });

  static int freeNumber(const std::string& address, int wanted);  // 0 if that one is taken

  std::string address() const;  // "127.0.0.1@7001"
  int number() const { return acceptor_.local_endpoint().port(); }
  std::vector<std::shared_ptr<Connection>> connections() const;  // those that are open

  // --- What can happen to a line.
  void cut();  // closes all connections
  // For so long all bytes vanish, nothing is closed, and nobody can connect. No time ends it at once.
  void hush(std::chrono::seconds time);

 private:
  friend class Connection;
  void accept();
  void acceptLater();
  void endHush();

  asio::ip::tcp::acceptor acceptor_;
  asio::steady_timer hush_, pause_;
  bool hushed_ = false;
  const Idle idle_;
  const OnFrame onFrame_;
  const FrameReader::TakesLong takesLong_;
  std::vector<std::weak_ptr<Connection>> all_;
};

class Connection : public std::enable_shared_from_this<Connection> {
 public:
  Connection(Port& port, asio::ip::tcp::socket socket);

  void send(std::string bytes);  // after what is being sent
  void close();
  bool isOpen() const { return socket_.is_open(); }
  bool hasHungUp();
  std::string address() const { return address_; }        // at which the client reached us
  std::string itsAddress() const { return itsAddress_; }  // where the client is, without a port

  std::string uuid;        // the player to whom it belongs, where there is one
  bool isKnown = false;    // it said something that makes sense. A stranger is not given much time.
  bool isWaiting = false;  // for an answer. Until then nothing more is read, and even a stranger has time.

 private:
  friend class Port;
  void read();
  void take(std::string_view bytes);
  void write();
  void wait();  // from now on until it is idle

  Port& port_;
  asio::ip::tcp::socket socket_;
  asio::steady_timer idle_;
  const std::string address_, itsAddress_;
  FrameReader reader_;
  bool reading_ = false;
  bool isBroken_ = false;  // some of its bytes have vanished
  std::deque<std::string> unsent_;
};
