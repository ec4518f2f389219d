/*
 * Runs a small server on the loopback address, in a thread of its own, and answers the game's
 * requests one connection after another. A connection is read until one whole frame is in; the
 * frame is decoded, answered by the next queued reaction or else by proper(), and recorded for
 * requests(). The session key arrives in the "sandbird" stage and then opens and seals the secret
 * parts of later ones. The test's thread and the server's share the recorded requests, the
 * reactions and the kept connection under one mutex.
 */
#include "tests/net/Peer.h"

#include <openssl/pem.h>
#include <openssl/rsa.h>

#include <asio.hpp>

#include "engine/Owned.h"
#include "net/FrameReader.h"
#include "storage/Packing.h"
#include "tests/net/FixedFrames.h"

using asio::ip::tcp;

namespace {

std::string unwrap(const std::string& wrapped) {
  std::string pem = readWhole("frames/key.pem"), secret(256, '\0');
  Owned<BIO, BIO_free> text(BIO_new_mem_buf(pem.data(), -1));
  Owned<EVP_PKEY, EVP_PKEY_free> key(PEM_read_bio_PrivateKey(text.get(), nullptr, nullptr, nullptr));
  Owned<EVP_PKEY_CTX, EVP_PKEY_CTX_free> context(EVP_PKEY_CTX_new(key.get(), nullptr));
  // On the way in this is the room in secret, on the way out the number of bytes decrypted, so the
  // resize below cuts off the unused zeros.
  size_t length = secret.size();
  EVP_PKEY_decrypt_init(context.get());
  EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING);
  if (EVP_PKEY_decrypt(context.get(), reinterpret_cast<unsigned char*>(secret.data()), &length,
                       reinterpret_cast<const unsigned char*>(wrapped.data()), wrapped.size()) != 1)
    throw std::runtime_error("The session key was wrapped for somebody else");
  secret.resize(length);
  return secret;
}

}  // namespace

struct Peer::Sockets {
  explicit Sockets(int port)
      : acceptor(io, tcp::endpoint(asio::ip::make_address("127.0.0.1"), static_cast<uint16_t>(port))) {}

  // Declared before the acceptor and the kept socket, which are built on it and so have to be
  // destroyed before it.
  asio::io_context io;
  tcp::acceptor acceptor;
  std::string key;  // of the session
  std::thread thread;

  std::mutex mutex;  // for what follows
  std::condition_variable changed;
  std::vector<Request> requests;
  std::deque<Reaction> reactions;
  std::optional<tcp::socket> silent;

  // Waits for the next connection only after serve() has finished with this one, so requests are
  // recorded in the order in which they are served. An error of the acceptor ends the chain.
  void accept(const Peer& peer) {
    acceptor.async_accept([this, &peer](std::error_code error, tcp::socket socket) {
      if (error) return;
      try {
        serve(peer, std::move(socket));
      } catch (const std::system_error&) {
        // The client went away.
      }
      accept(peer);
    });
  }

  void serve(const Peer& peer, tcp::socket socket) {
    FrameReader reader;
    std::optional<std::string> body;
    // next() is asked after each piece, as a frame may come in several. When the client closes
    // early, read_some throws a system_error, which accept() catches.
    for (std::string piece(4096, '\0'); !body; body = reader.next())
      reader.add(std::string_view(piece).substr(0, socket.read_some(asio::buffer(piece))));

    Request request{.naked = nakedPart(*body)};
    // Has to come before the reaction, since proper() already seals its reply to this very stage
    // with the new key.
    if (request.naked["c"] == "sandbird")
      key = unwrap(packing::fromBase64(request.naked["r"].text()).value());
    if (request.naked["c"] == "bluebird") request.secret = secretPart(*body, key);
    std::unique_lock lock(mutex);
    Reaction react = [&](const Request& one) { return peer.proper(one); };
    if (!reactions.empty()) {
      react = std::move(reactions.front());
      reactions.pop_front();
    }
    // The reaction runs unlocked: it may take its time or call next(), which locks the same mutex.
    lock.unlock();
    auto bytes = react(request);
    lock.lock();
    // Kept before the waiting test is woken, so that it can call say() as soon as requests()
    // returns. The reply goes out last: a client that has it can rely on its request being
    // recorded.
    if (!bytes) silent = std::move(socket);
    requests.push_back(std::move(request));
    changed.notify_all();
    lock.unlock();
    if (bytes) asio::write(socket, asio::buffer(*bytes));
  }
};

const std::string Peer::kPublicKey = readWhole("frames/key.xml");

Peer::Peer(int port) : sockets_(std::make_unique<Sockets>(port)) {
  // Goes before the thread starts, because run() returns at once when there is nothing to wait
  // for.
  sockets_->accept(*this);
  sockets_->thread = std::thread([this] { sockets_->io.run(); });
}

Peer::~Peer() {
  // Keeps further handlers from starting; the join then waits for one that is still running and
  // uses this object.
  sockets_->io.stop();
  sockets_->thread.join();
}

int Peer::port() const { return sockets_->acceptor.local_endpoint().port(); }

// Hands over the whole list and empties it, so the next call counts from zero. With atLeast 0 it
// doesn't wait; otherwise it throws after 10 seconds.
std::vector<Peer::Request> Peer::requests(size_t atLeast) {
  std::unique_lock lock(sockets_->mutex);
  auto& requests = sockets_->requests;
  if (!sockets_->changed.wait_for(lock, std::chrono::seconds(10), [&] { return requests.size() >= atLeast; }))
    throw std::runtime_error("No request came");
  return std::exchange(requests, {});
}

void Peer::next(Reaction reaction) {
  std::lock_guard lock(sockets_->mutex);
  sockets_->reactions.push_back(std::move(reaction));
}

void Peer::say(std::string_view bytes) {
  std::lock_guard lock(sockets_->mutex);
  asio::write(sockets_->silent.value(), asio::buffer(bytes));
}

std::string Peer::proper(const Request& request) const {
  std::string stage = request.naked["c"].text();
  if (stage == "bluemoon")
    return encodeFrame(
        naked(stage, {{"sessionID", "s1"}, {"xmlPubicKey", publicKey}, {"versionAllow", true}}));
  if (stage == "sandbird") return encodeFrame(naked(stage), trust, sockets_->key);
  if (stage != "bluebird") return encodeFrame(naked(stage));
  // A file that isn't in the map falls through to the ordinary answer below.
  if (request.naked.HasField("b"))
    if (auto file = files.find(request.secret["fileName"].text()); file != files.end())
      return encodeFileFrame(naked(stage, {{"b", 1}, {"fileName", file->first}}), file->second);
  return encodeFrame(naked(stage), answer(request.secret), sockets_->key);
}

BSONObject Peer::naked(std::string_view stage, BSONObject more) const {
  // The client is sent back to this same server, at the port that the system picked if the
  // constructor was given 0.
  BSONObject naked{
      {"c", stage}, {"xioServerURI", "127.0.0.1@" + std::to_string(port())}, {"msgServerURI", ""}};
  naked.Merge(more);
  naked.Merge(clear);
  return naked;
}
