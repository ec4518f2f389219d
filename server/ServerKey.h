// The key pair by which clients know this server. It is made at the first start, and stays. The public half
// lies in "serverKey.xml", for clients to expect.
#pragma once

#include "std.h"

class Files;
class Log;

class ServerKey {
 public:
  ServerKey(Files& files, Log& log);
  ~ServerKey();

  const std::string& xml() const { return xml_; }
  // What a client has wrapped in the public key, in Base64. Nothing if it was another key.
  std::optional<std::string> unwrap(std::string_view wrapped) const;

 private:
  struct Pair;
  std::unique_ptr<Pair> pair_;
  std::string xml_;
};
