/*
 * Updates the session from the clear part of a reply, and makes new session keys. A handshake that
 * refuses the version ends early and leaves session, key and addresses as they were.
 */
#include "net/ClientSession.h"

#include <openssl/rand.h>

#include "net/Frames.h"

namespace {

// Nothing: the reply names no server.
std::optional<Address> address(FieldView uri) {
  std::string text = uri.text();
  if (text.empty()) return std::nullopt;
  auto address = Address::read(text);
  if (!address) throw FrameError("no address of a server: " + text);
  return address;
}

}  // namespace

void ClientSession::take(FieldView naked) {
  bool gateway = naked["c"] == "zol", handshake = naked["c"] == "bluemoon";
  if (handshake) {
    needUpgrade = !naked["versionAllow"].b(true);
    if (needUpgrade && naked.HasField("lastestURL")) lastestURL = naked["lastestURL"].text();
    if (needUpgrade) return;
    sessionID = naked.at("sessionID").text();
    publicKey = naked.at("xmlPubicKey").text();
  }
  // A reply without allowIPV6 keeps the earlier value.
  if (!gateway && (!handshake || naked.HasField("versionAllow")))
    serverAllowIPV6 = naked["allowIPV6"].b(serverAllowIPV6);

  // A gateway reply without this address clears the old one, while the servers for chat and map
  // keep theirs until a new address comes.
  xioServer = address(naked["xioServerURI"]);
  if (!xioServer && !gateway) throw FrameError("a reply without the server's address");
  if (auto server = address(naked["msgServerURI"])) msgServer = server;
  if (auto server = address(naked["rtsServerURI"])) rtsServer = server;
}

std::string newKey() {
  std::string key;
  while (key.size() < 16) {
    unsigned char byte = 0;
    if (RAND_bytes(&byte, 1) != 1) throw std::runtime_error("The system gives no random numbers");
    // Bytes from 250 to 255 are drawn again, as they would favour A to F.
    if (byte < 250) key += static_cast<char>('A' + byte % 25);  // each letter ten times
  }
  return key;
}
