// Who talks to the server. A session outlasts a restart: its key is kept as the client wrapped it.
#pragma once

#include "std.h"

class ServerKey;
class Store;

struct Session {
  std::string id;
  std::string key;   // of the secret parts; empty until the client has sent one
  std::string uuid;  // the player whose password was proved here; may be empty
};

class Sessions {
 public:
  Sessions(Store& store, const ServerKey& serverKey);

  std::string begin();  // a new session's id
  std::optional<Session> find(std::string_view id);
  // False: there is no such session, it has another key already, or this is none.
  bool setKey(std::string_view id, const std::string& wrapped);
  void prove(Session& session, const std::string& uuid);

 private:
  const std::string& open(const std::string& wrapped);

  Store& store_;
  const ServerKey& serverKey_;
  std::map<std::string, std::string>
      opened_;  // keys, by how clients have wrapped them: opening one takes long
};
