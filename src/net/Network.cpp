/*
 * Carries one request and its reply over a socket of its own, on a single network thread that runs
 * coroutines. An exchange starts its coroutine from the main thread; the coroutine encodes,
 * connects, sends, receives and decodes, and its outcome is posted back to the main thread. Only
 * the byte count is shared between the threads, so it alone is atomic. The table of found
 * addresses belongs to the network thread and needs no lock.
 */
#include "net/FrameReader.h"
#include "net/Sockets.h"

using asio::awaitable;
using asio::use_awaitable;
using asio::ip::tcp;

Network::Network(Platform& itsPlatform) : platform(itsPlatform), sockets_(std::make_unique<Sockets>()) {
  sockets_->thread = std::thread([io = &sockets_->io] { io->run(); });
}

Network::~Network() {
  // The thread has to leave run() before it can be joined, and only then may the sockets go or
  // change hands.
  sockets_->io.stop();
  sockets_->thread.join();
  // The system can take half a minute to give up on a name, and can't be interrupted. Nobody waits for that.
  if (sockets_->seeking > 0) std::thread([left = std::move(sockets_)] {}).detach();
}

awaitable<std::vector<tcp::endpoint>> Network::Sockets::find(Address address) {
  if (auto known = found.find(address); known != found.end()) co_return known->second;
  tcp::resolver resolver(io);
  Busy one(seeking);
  auto results = co_await resolver.async_resolve(address.host, std::to_string(address.port), use_awaitable);
  co_return found[address] = {results.begin(), results.end()};
}

awaitable<tcp::socket> Network::Sockets::connect(Address address, bool ipv6) {
  auto endpoints = co_await find(address);
  // The preferred kind goes first and the other stays behind it as a fallback: with ipv6 set, v4a,
  // v6a, v4b becomes v6a, v4a, v4b. This sorts a copy, not the remembered list.
  std::ranges::stable_partition(endpoints,
                                [&](auto& endpoint) { return endpoint.address().is_v6() == ipv6; });
  tcp::socket socket(io);
  co_await asio::async_connect(socket, endpoints, use_awaitable);
  co_return socket;
}

namespace {

constexpr size_t kPiece = 64 << 10;

awaitable<void> send(tcp::socket& socket, std::string_view bytes, std::atomic<size_t>& moved) {
  while (!bytes.empty()) {
    // A write may take fewer bytes than it was offered, so only what was sent is cut off. Small
    // pieces let the count grow steadily, by which the main thread tells a slow line from a dead
    // one.
    size_t sent = co_await socket.async_write_some(asio::buffer(bytes.substr(0, kPiece)), use_awaitable);
    moved += sent;
    bytes.remove_prefix(sent);
  }
}

awaitable<std::string> receive(tcp::socket& socket, bool isTrusted, std::atomic<size_t>& moved) {
  FrameReader reader([=](std::string_view) { return isTrusted; });
  std::string piece(kPiece, '\0');
  // Ends with the first whole body, or by the exception that a closed or broken connection raises.
  while (true) {
    size_t received = co_await socket.async_read_some(asio::buffer(piece), use_awaitable);
    moved += received;
    reader.add(std::string_view(piece).substr(0, received));
    if (auto body = reader.next()) co_return *std::move(body);
  }
}

}  // namespace

struct Exchange::State {
  std::atomic<size_t> moved = 0;
  asio::cancellation_signal drop;  // for the network thread

  // For the main thread.
  std::optional<Outcome> outcome;
  Busy busy;

  static awaitable<Outcome> talk(std::shared_ptr<State> state, Network::Sockets& sockets, Request request);
};

awaitable<Exchange::Outcome> Exchange::State::talk(std::shared_ptr<State> state, Network::Sockets& sockets,
                                                   Request request) {
  std::string frame;
  try {
    frame = request.secret ? encodeFrame(request.naked, *request.secret, request.sessionKey)
                           : encodeFrame(request.naked);
  } catch (const std::exception& error) {
    co_return Outcome{.whyNot = error.what(), .isInVain = true};
  }
  try {
    tcp::socket socket = co_await sockets.connect(request.to, request.ipv6);
    co_await send(socket, frame, state->moved);
    std::string body = co_await receive(socket, request.isTrusted, state->moved);
    co_return Outcome{.response = decodeResponse(body, request.sessionKey)};
  } catch (const FrameTooLarge& error) {
    // Has to stand before the general handler, which would catch this type too and let the request
    // be repeated.
    co_return Outcome{.whyNot = error.what(), .isInVain = true};
  } catch (const std::exception& error) {
    // The addresses may be out of date, so the next attempt looks the name up again.
    sockets.found.erase(request.to);
    co_return Outcome{.whyNot = error.what()};
  }
}

Exchange::Exchange(Network& network, Request request) : state_(std::make_shared<State>()), network_(network) {
  state_->busy = network.platform.busy();
  // Runs on the network thread, perhaps after the exchange is gone, so it holds the state and not
  // the exchange.
  auto done = [state = state_, &platform = network.platform](std::exception_ptr, Outcome outcome) {
    auto carried = std::make_shared<Outcome>(std::move(outcome));
    platform.post([state, carried] {
      state->outcome = std::move(*carried);
      state->busy = {};
    });
  };
  asio::co_spawn(network.sockets_->io, State::talk(state_, *network.sockets_, std::move(request)),
                 asio::bind_cancellation_slot(state_->drop.slot(), std::move(done)));
}

Exchange::~Exchange() {
  state_->busy = {};
  // The signal may only be used on the network thread. The posted function keeps the state alive
  // until then.
  asio::post(network_.sockets_->io,
             [state = state_] { state->drop.emit(asio::cancellation_type::terminal); });
}

std::optional<Exchange::Outcome>& Exchange::outcome() { return state_->outcome; }
size_t Exchange::moved() const { return state_->moved; }
