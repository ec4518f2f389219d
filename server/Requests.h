// The road of a request: first the stages in which a session begins, then one service after the other.
#pragma once

#include "datatree/BSONObject.h"

class Connection;
class ServedFiles;
struct Call;
struct Service;
struct Realm;

class Requests {
 public:
  Requests(Realm& realm, const ServedFiles& files) : realm_(realm), files_(files) {}

  void take(Connection& from, std::string_view body);

 private:
  struct Reply {
    std::string frame;
    std::string asked, player, outcome;  // for the log
  };
  Reply answer(std::string_view body, const std::string& address);
  Reply handshake(BSONObject naked, FieldView request);
  Reply buildtrust(BSONObject naked, FieldView request);
  Reply serve(BSONObject naked, FieldView request, std::string_view body);
  BSONObject run(const Service& service, Call& call);
  bool identify(const Service& service, Call& call);

  Realm& realm_;
  const ServedFiles& files_;
};
