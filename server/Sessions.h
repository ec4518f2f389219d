// Who talks to the server. A session outlasts a restart: its key is kept as the client wrapped it. One that nobody has
// used for a month is forgotten.
#pragma once

#include "std.h"

class GameTime;
class ServerKey;
class Store;

struct Session {
  std::string id;
  std::string key;   // of the secret parts; empty until the client has sent one
  std::string uuid;  // the player whose password was proved here; may be empty
};

class Sessions {
 public:
  Sessions(Store& store, GameTime& time, const ServerKey& serverKey)
      : store_(store), time_(time), serverKey_(serverKey) {}

  std::string begin();  // a new session's id
  std::optional<Session> find(std::string_view id);
  // False: there is no such session, it has another key already, or this is none.
  bool setKey(std::string_view id, const std::string& wrapped);
  void prove(Session& session, const std::string& uuid);

 private:
  const std::string& open(const std::string& wrapped);

  Store& store_;
  GameTime& time_;
  const ServerKey& serverKey_;
  // Since the last clearing, once a day:
  int64_t nextClearing_ = 0;
  std::set<std::string, std::less<>> used_;
  std::map<std::string, std::string> opened_;  // keys, by how clients have wrapped them: opening takes long
};
