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
  Requests(Realm& realm, const ServedFiles& files, std::string knownAs, std::chrono::milliseconds patience)
      : realm_(realm), files_(files), knownAs_(std::move(knownAs)), patience_(patience) {}

  // What a client asks waits for its turn, and the client for the answer.
  void take(Connection& from, std::string body);
  // Long frames come only from players: from a session in which a password was proved.
  bool takesLong(std::string_view begunBody);

  // Answers one request, in the order in which they have come. False: there is none.
  //
  // Who has waited for longer than `patience` is about to give up, and is put off, so that the others are answered in
  // time. What a client has asked that hung up is left out, but for the last heartbeat of each session.
  bool answerNext();
  // Once nobody else waits: takes one of those that were put off. False: there is none.
  bool catchUp();
  size_t count() const { return waiting_.size() + putOff_.size(); }

 private:
  struct Reply {
    std::string frame;
    std::string asked, player, outcome;  // for the log
  };
  struct Asked {
    std::shared_ptr<Connection> from;
    std::string body;
    std::chrono::steady_clock::time_point since;
    bool isLate = false;  // it was put off. Then, if a player asks:
    std::string session, uuid;
    bool isHeartbeat = false;
  };
  using Queue = std::deque<Asked>;  // in the order in which they have come

  void respond(const Asked& asked);
  std::optional<std::string> carryOut(const std::function<Reply()>& work);
  void putOff(Asked asked);
  void catchUp(const Call& call);
  void takeLate(Queue::iterator which);

  Reply answer(const Asked& asked);
  Reply handshake(BSONObject naked, FieldView request);
  Reply buildtrust(BSONObject naked, FieldView request);
  Reply serve(const Asked& asked, BSONObject naked, FieldView request);
  BSONObject run(const Service& service, Call& call);
  // Why it is not the one who he says. Nothing: he is.
  std::optional<std::string_view> refuse(const Service& service, Call& call);

  Realm& realm_;
  const ServedFiles& files_;
  const std::string knownAs_;
  const std::chrono::milliseconds patience_;
  Queue waiting_, putOff_;
};
