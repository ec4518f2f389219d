// The tables of the world's cities and nations, packed as
// clients keep them, and music. A client fetches what it lacks.
#pragma once

#include "datatree/BSONObject.h"

struct Realm;

class ServedFiles {
 public:
  explicit ServedFiles(Realm& realm);

  // What a client has to know of them before: their key, and the checksum of each.
  const BSONObject& forClients() const { return forClients_; }

 private:
  BSONObject forClients_;
  std::map<std::string, std::string, std::less<>> packed_;
};
