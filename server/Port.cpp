/*
 * Accepts clients on one address, cuts what they send into frames and hands each body to
 * `onFrame_`. A connection reads only while nothing is unsent and no answer is awaited: `send`
 * ends the waiting, and when the last queued frame is out, `write` goes on with buffered frames
 * and then with the socket. Pending reads and writes own their connection, while the port holds
 * weak pointers and the idle timer holds one too. Connections refer to the port by plain
 * reference, so it must outlive them. During a hush bytes are dropped and the connections
 * concerned are marked, to be closed when it ends.
 */
#include "server/Port.h"

namespace {

using asio::ip::tcp;

tcp::endpoint endpoint(const std::string& address, int port) {
  // Checked before the cast, which would silently turn 65537 into port 1. This is no
  // `system_error`, so it passes through `freeNumber` instead of counting as a taken port.
  if (port < 0 || port > 0xffff) throw std::runtime_error("there is no port " + std::to_string(port));
  std::error_code error;
  const auto numbers = asio::ip::make_address(address, error);
  if (error) throw std::runtime_error("“" + address + "” is no address in numbers, as 127.0.0.1 is");
  return {numbers, static_cast<uint16_t>(port)};
}

std::string print(const tcp::endpoint& endpoint) {
  return endpoint.address().to_string() + "@" + std::to_string(endpoint.port());
}

constexpr size_t kPiece = 64 << 10;
constexpr size_t kMostUnsent = 1000;  // frames; a client that takes none has gone
constexpr std::chrono::milliseconds kAcceptPause{100};

}  // namespace

int Port::freeNumber(const std::string& address, int wanted) {
  asio::io_context io;
  try {
    // The temporary acceptor binds, listens and is gone at the end of the statement, so the number
    // is free again on return. It is not reserved for the caller.
    tcp::acceptor(io, endpoint(address, wanted));
    return wanted;
  } catch (const std::system_error&) {
    return 0;
  }
}

Port::Port(asio::io_context& io, const std::string& address, int number, Idle idle, OnFrame onFrame,
           FrameReader::TakesLong takesLong)
    : acceptor_(io, endpoint(address, number)),
      hush_(io),
      pause_(io),
      idle_(idle),
      onFrame_(std::move(onFrame)),
      takesLong_(std::move(takesLong)) {
  accept();
}

std::string Port::address() const { return print(acceptor_.local_endpoint()); }

void Port::accept() {
  acceptor_.async_accept([this](std::error_code error, tcp::socket socket) {
    if (error == asio::error::operation_aborted) return;
    if (error) return acceptLater();
    // Shared from the start, because `read` calls `shared_from_this`, which throws without an
    // owner.
    auto connection = std::make_shared<Connection>(*this, std::move(socket));
    std::erase_if(all_, [](const auto& one) { return one.expired(); });
    all_.push_back(connection);
    connection->read();
    // A hush may have begun while this handler was already queued; `endHush` then calls `accept`
    // itself.
    if (!hushed_) accept();
  });
}

// The system has no more files for us, and would say so again at once.
void Port::acceptLater() {
  pause_.expires_after(kAcceptPause);
  pause_.async_wait([this](std::error_code error) {
    if (!error && !hushed_) accept();
  });
}

std::vector<std::shared_ptr<Connection>> Port::connections() const {
  std::vector<std::shared_ptr<Connection>> open;
  for (const auto& one : all_)
    if (auto connection = one.lock(); connection && connection->isOpen()) open.push_back(connection);
  return open;
}

void Port::cut() {
  for (const auto& connection : connections()) connection->close();
}

// The port stays ours, but nobody listens at it.
void Port::hush(std::chrono::seconds time) {
  endHush();
  if (time <= time.zero()) return;
  hushed_ = true;
  pause_.cancel();
  // Read before the close, after which the socket has no address. It also holds the real number if
  // port 0 was asked for.
  tcp::endpoint here = acceptor_.local_endpoint();
  acceptor_.close();
  acceptor_.open(here.protocol());
  acceptor_.set_option(tcp::acceptor::reuse_address(true));
  acceptor_.bind(here);
  hush_.expires_after(time);
  hush_.async_wait([this](std::error_code error) {
    if (!error) endHush();
  });
}

void Port::endHush() {
  // The flag falls before `accept`, whose handler would otherwise not go on, and a second call
  // does nothing.
  if (!std::exchange(hushed_, false)) return;
  hush_.cancel();
  for (const auto& connection : connections())
    if (connection->isBroken_) connection->close();
  acceptor_.listen();
  accept();
}

Connection::Connection(Port& port, tcp::socket socket)
    : port_(port),
      socket_(std::move(socket)),
      idle_(socket_.get_executor()),
      address_([this] {
        std::error_code error;
        return print(socket_.local_endpoint(error));
      }()),
      itsAddress_([this] {
        std::error_code error;
        return socket_.remote_endpoint(error).address().to_string();
      }()),
      reader_([this](std::string_view begunBody) { return isKnown = port_.takesLong_(begunBody); }) {
  std::error_code ignored;
  socket_.non_blocking(true, ignored);  // or `hasHungUp` would wait
}

// Peeks, so the byte stays for `read`. No data yet is `would_block`, an orderly end is an error;
// unread bytes hide an end that comes behind them.
bool Connection::hasHungUp() {
  std::error_code error;
  char next = 0;
  socket_.receive(asio::buffer(&next, 1), tcp::socket::message_peek, error);
  return error && error != asio::error::would_block;
}

// Who does not take his answers is not heard any more, nor for now who waits for one.
void Connection::read() {
  if (reading_ || !unsent_.empty() || !socket_.is_open()) return;
  wait();
  if (isWaiting) return;
  reading_ = true;
  // Waits for readiness alone, so an idle connection holds no buffer; the piece lives on the stack
  // while the handler runs.
  socket_.async_wait(tcp::socket::wait_read, [self = shared_from_this()](std::error_code error) {
    self->reading_ = false;
    std::array<char, kPiece> piece;
    const size_t count = error ? 0 : self->socket_.read_some(asio::buffer(piece), error);
    if (error && error != asio::error::would_block) return self->close();
    self->take({piece.data(), count});
    self->read();
  });
}

void Connection::take(std::string_view bytes) {
  if (port_.hushed_ && !bytes.empty()) {
    isBroken_ = true;
    return;
  }
  try {
    reader_.add(bytes);
    // Asked again before each frame, since `onFrame_` may close the connection or set `isWaiting`.
    // Frames left over stay in `reader_` until `write` calls `take` with no bytes.
    while (socket_.is_open() && !isWaiting) {
      auto body = reader_.next();
      if (!body) break;
      port_.onFrame_(*this, *std::move(body));
    }
  } catch (const std::exception&) {
    close();  // where the next frame begins, nobody knows
  }
}

void Connection::send(std::string bytes) {
  isWaiting = false;
  if (!isOpen()) return;
  if (port_.hushed_) {
    isBroken_ = true;
    return;
  }
  if (unsent_.size() == kMostUnsent) return close();
  unsent_.push_back(std::move(bytes));
  // With more than one in the queue a write is already under way, and its handler takes the next.
  if (unsent_.size() == 1) write();
}

void Connection::write() {
  // Asio asks this before each piece of a frame, so a slow but moving transfer keeps restarting
  // the idle time, unless the client must speak.
  auto some = [self = shared_from_this()](std::error_code error, size_t) -> size_t {
    if (!self->port_.idle_.mustSpeak) self->wait();
    return error ? 0 : kPiece;
  };
  // The buffer points into the front string, which therefore must stay until the handler pops it.
  // Appending to a deque does not move it.
  asio::async_write(socket_, asio::buffer(unsent_.front()), some,
                    [self = shared_from_this()](std::error_code error, size_t) {
                      if (error) return self->close();
                      self->unsent_.pop_front();
                      if (!self->unsent_.empty()) return self->write();
                      self->take({});  // what came behind the request that is answered now
                      self->read();
                    });
}

void Connection::wait() {
  // Setting a new expiry cancels the wait before it, so one wait counts at a time.
  idle_.expires_after(isKnown || isWaiting ? port_.idle_.time : port_.idle_.stranger);
  idle_.async_wait([weak = weak_from_this()](std::error_code error) {
    auto self = weak.lock();
    if (error || !self) return;
    // While the server was busy, something has come.
    if (self->idle_.expiry() > std::chrono::steady_clock::now()) return;
    if (self->port_.hushed_)
      self->isBroken_ = true;
    else
      self->close();
  });
}

void Connection::close() {
  std::error_code ignored;
  socket_.close(ignored);
  idle_.cancel();
}
