// What client and server have agreed on: the key under which they talk, the name of the session, and where
// the servers are. It outlasts connections, and restarts of the server.
#pragma once

#include "datatree/BSONObject.h"
#include "net/Address.h"

struct ClientSession {
  std::string tempkey;  // the session key
  std::string sessionID;
  std::string publicKey;                                   // of the server, as it travels
  std::optional<Address> xioServer, msgServer, rtsServer;  // for requests, for chat, for the map
  bool serverAllowIPV6 = true;
  bool needUpgrade = false;  // the server does not take this version of the game
  std::string lastestURL;    // where a newer one is found

  // Takes what the clear part of a reply tells. Throws if it makes no sense.
  void take(FieldView naked);
};

// A key for AES: 16 random letters from A to Y.
std::string newKey();
