// The road of a request: first the stages in which a session begins, then one service after the other.
#pragma once

#include "datatree/BSONObject.h"
#include "server/Sessions.h"

class Connection;
class ServedFiles;
struct Call;
struct Service;
struct Realm;

class Requests {
 public:
  // `knownAs` is where players from elsewhere find the server, if not where they have reached it.
  Requests(Realm& realm, const ServedFiles& files, std::string knownAs)
      : realm_(realm), files_(files), knownAs_(std::move(knownAs)) {}

  void take(Connection& from, std::string_view body);
  // Long frames come only from players: from a session in which a password was proved.
  bool takesLong(std::string_view begunBody);

  // Whatever a client has asked that hung up before its turn is left out. Only the last heartbeat of each session is put
  // off until nobody waits: this takes one of them. False: there is none.
  bool catchUp();

 private:
  struct Reply {
    std::string frame;
    std::string asked, player, outcome;  // for the log
  };
  struct Late {
    Session session;
    std::string address, body;
  };
  std::optional<std::string> carryOut(const std::function<Reply()>& work);
  void putOff(const Connection& from, std::string_view body);
  void catchUp(const Call& call);
  void takeLate(std::deque<Late>::iterator which);

  Reply answer(Connection& from, std::string_view body);
  Reply handshake(BSONObject naked, FieldView request);
  Reply buildtrust(BSONObject naked, FieldView request);
  Reply serve(Connection& from, BSONObject naked, FieldView request, std::string_view body);
  BSONObject run(const Service& service, Call& call);
  // Why it is not the one who he says. Nothing: he is.
  std::optional<std::string_view> refuse(const Service& service, Call& call);

  Realm& realm_;
  const ServedFiles& files_;
  const std::string knownAs_;
  std::deque<Late> putOff_;
};
