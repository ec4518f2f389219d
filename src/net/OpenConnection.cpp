/*
 * Keeps one socket open and passes frames between it and the main thread. The state is split by
 * thread: the inbox is touched only on the main thread and the wire, once its coroutine runs, only
 * on the network thread, and each side reaches the other by posting. The reading coroutine hands
 * over one message, then sleeps until take() wakes it. Writing runs beside it, one frame at a
 * time.
 */
#include "net/OpenConnection.h"

#include "net/FrameReader.h"
#include "net/Sockets.h"

using asio::awaitable;
using asio::use_awaitable;
using asio::ip::tcp;

// For the main thread. What is posted there holds only this: it can outlast the network.
struct OpenConnection::Inbox {
  bool connected = false, writing = false;
  std::optional<std::string> whyOver;
  std::optional<ResponseData> message;
  Busy connects, writes, asks;

  void end(std::string why) {
    // The first reason stays, because the coroutine's own end can report another one later. The
    // writing flag is left as it is, so that a frame cut off in the middle still counts as unsent.
    if (!whyOver) whyOver = std::move(why);
    connects = {};
    writes = {};
    asks = {};
  }
};

// For the network thread.
struct OpenConnection::Wire {
  // A timer that never runs out by itself: it serves only as something to wait on until it is
  // cancelled.
  explicit Wire(asio::io_context& io) : socket(io), taken(io, asio::steady_timer::time_point::max()) {}

  tcp::socket socket;
  asio::steady_timer taken;  // cancelled when the main thread has taken a message
  asio::cancellation_signal drop;

  static awaitable<void> talk(std::shared_ptr<Wire> wire, std::shared_ptr<Inbox> inbox, Network& network,
                              Address to, Decode decode);
};

awaitable<void> OpenConnection::Wire::talk(std::shared_ptr<Wire> wire, std::shared_ptr<Inbox> inbox,
                                           Network& network, Address to, Decode decode) {
  Platform& platform = network.platform;
  wire->socket = co_await network.sockets_->connect(to, false);
  wire->socket.set_option(tcp::no_delay(true));
  wire->socket.set_option(asio::socket_base::keep_alive(true));
  platform.post([inbox] {
    inbox->connected = true;
    inbox->connects = {};
  });

  FrameReader reader;
  std::string piece(64 << 10, '\0');
  while (true) {
    size_t received = co_await wire->socket.async_read_some(asio::buffer(piece), use_awaitable);
    reader.add(std::string_view(piece).substr(0, received));
    // One read can bring several frames, or a part of one. The whole ones are handed over singly
    // before more is read.
    while (auto body = reader.next()) {
      auto message = std::make_shared<ResponseData>();
      try {
        *message = decode(*body);
      } catch (const std::exception& error) {
        platform.log.fail(std::string("a message can't be read: ") + error.what());
        continue;
      }
      platform.post([inbox, message] {
        inbox->message = std::move(*message);
        inbox->asks = {};
      });
      std::error_code cancelled;
      // Being cancelled is the normal way to wake up here, so the error goes into a variable; as
      // an exception it would end the connection. The wait begins before this thread runs anything
      // else, so the cancel from take() can't come too early.
      co_await wire->taken.async_wait(asio::redirect_error(use_awaitable, cancelled));
    }
  }
}

OpenConnection::OpenConnection(Network& network, const Address& to, Decode decode)
    : inbox_(std::make_shared<Inbox>()),
      wire_(std::make_shared<Wire>(network.sockets_->io)),
      network_(network) {
  inbox_->connects = network.platform.busy();
  auto over = [inbox = inbox_, &network, to](const std::exception_ptr& error) {
    std::string why = "it was closed";
    try {
      if (error) std::rethrow_exception(error);
    } catch (const std::exception& reason) {
      why = reason.what();
    }
    network.sockets_->found.erase(to);
    network.platform.post([inbox, why] { inbox->end(why); });
  };
  asio::co_spawn(network.sockets_->io, Wire::talk(wire_, inbox_, network, to, std::move(decode)),
                 asio::bind_cancellation_slot(wire_->drop.slot(), std::move(over)));
}

OpenConnection::~OpenConnection() {
  inbox_->end("it was given up");
  asio::post(network_.sockets_->io, [wire = std::move(wire_)] {
    // The signal stops a lookup or a connection attempt, whose socket is not yet in the wire.
    // Closing the socket also ends a write, which is not bound to the signal.
    wire->drop.emit(asio::cancellation_type::terminal);
    std::error_code ignored;
    wire->socket.close(ignored);
  });
}

bool OpenConnection::connected() const { return inbox_->connected; }
const std::optional<std::string>& OpenConnection::whyOver() const { return inbox_->whyOver; }
bool OpenConnection::writing() const { return inbox_->writing; }

void OpenConnection::send(std::string frame, bool isAsking) {
  if (inbox_->whyOver) return;
  Platform& platform = network_.platform;
  inbox_->writing = true;
  inbox_->writes = platform.busy();
  if (isAsking) inbox_->asks = platform.busy();
  // The bytes have to stay in place until the write has ended, so the completion handler shares
  // them.
  auto bytes = std::make_shared<std::string>(std::move(frame));
  asio::post(network_.sockets_->io, [wire = wire_, inbox = inbox_, bytes, &platform] {
    auto written = [wire, inbox, bytes, &platform](std::error_code error, size_t) {
      platform.post([inbox, error] {
        // On an error the writing flag stays set, from which PersistentLink sees that the frame
        // did not get out.
        if (error) return inbox->end(error.message());
        inbox->writing = false;
        inbox->writes = {};
      });
    };
    asio::async_write(wire->socket, asio::buffer(*bytes), std::move(written));
  });
}

std::optional<ResponseData> OpenConnection::take() {
  if (!inbox_->message) return std::nullopt;
  asio::post(network_.sockets_->io, [wire = wire_] { wire->taken.cancel(); });
  // Moving alone would leave the optional filled, and the same message would seem to be there
  // again.
  return std::exchange(inbox_->message, std::nullopt);
}
