// A client made of nothing but frames and a socket: it sends what a test wants to be sent.
#pragma once

#include <asio.hpp>

#include "net/FrameReader.h"
#include "net/Frames.h"
#include "net/PublicKey.h"
#include "net/Services.h"

class Caller {
 public:
  explicit Caller(int port) : port_(static_cast<uint16_t>(port)) {}

  // Sends bytes over a connection of their own. The body of
  // the reply; nothing if the server closes without one.
  std::optional<std::string> send(std::string_view bytes) const {
    asio::io_context io;
    asio::ip::tcp::socket socket(io, {asio::ip::make_address(from), 0});
    socket.connect({asio::ip::make_address("127.0.0.1"), port_});
    std::error_code error;
    asio::write(socket, asio::buffer(bytes), error);
    ++written;
    if (hangsUp) return {};
    FrameReader reader;
    std::array<char, 4096> piece;
    while (true) {
      size_t count = socket.read_some(asio::buffer(piece), error);
      if (error) return {};
      reader.add({piece.data(), count});
      if (auto body = reader.next()) return body;
    }
  }
  ResponseData ask(const BSONObject& naked) const { return reply(send(encodeFrame(naked))); }
  ResponseData ask(const BSONObject& naked, const BSONObject& secret) const {
    return reply(send(encodeFrame(naked, secret, key)));
  }

  // The stages up to the first service.
  ResponseData begin() {
    ResponseData hands = ask({{"c", "bluemoon"}, {"v", "1.0.0"}});
    session = hands.naked["sessionID"].text();
    auto serverKey = PublicKey::read(hands.naked["xmlPubicKey"].text());
    if (!serverKey) throw std::runtime_error("no session: " + hands.naked.Print());
    return ask({{"c", "sandbird"}, {"i", session}, {"v", "1.0.0"}, {"r", serverKey->wrap(key)}});
  }

  // Asks for a service. Of what tells who asks, `fields` holds only what is not the account's.
  ResponseData serve(const Service& service, BSONObject fields = BSONObject::obj()) const {
    const std::tuple<unsigned, std::string_view, std::string> identity[] = {
        {Service::uuid, "uuid", uuid},
        {Service::password, "password", password},
        {Service::username, "username", name},
        {Service::ubid, "ubid", ""},
        {Service::sessionID, "sessionID", session},
        {Service::heartbeatInitSession, "heartbeatInitSession", session},
        {Service::sessionKey, "sessionKey", key},
        {Service::newKeys, "permKey", "ABCDEFGHIJKLMNOP"},
        {Service::newKeys, "memKey", "1"},
        {Service::gameSettingsVersion, "gameSettingsVersion", "1"}};
    for (const auto& [field, member, value] : identity)
      if (service.identity & field) fields.AddField(member, value);
    fields["serviceClass"] = service.serviceClass;
    if (auto [operation, value] = service.operation; !operation.empty()) fields[operation] = value;
    return ask({{"c", "bluebird"}, {"i", session}, {"v", "1.0.0"}}, fields);
  }

  std::string key = "PALISADEPALISADE", session;
  std::string uuid, name, password;
  std::string from = "127.0.0.1";              // another one of this machine's addresses is another place
  bool hangsUp = false;                        // without waiting for the reply, which is empty then
  static inline std::atomic<int> written = 0;  // requests, of all callers

 private:
  ResponseData reply(const std::optional<std::string>& body) const {
    if (hangsUp) return {};
    if (!body) throw std::runtime_error("the server closed without a reply");
    return decodeResponse(*body, key);
  }

  uint16_t port_;
};
