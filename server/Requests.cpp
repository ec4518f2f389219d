/*
 * Queues the bodies that connections hand in and answers them one by one, oldest first; what has
 * waited too long moves to a second queue for idle moments. The naked part of a body names its
 * stage: zol gives out addresses, bluemoon begins a session, sandbird gives it a key, and bluebird
 * runs a service with it. The session's id ties the stages together, and its key opens the secret
 * part. Work runs inside carryOut, which saves the store before the frame goes out, so that no
 * client is told of a change that could not be saved.
 */
#include "server/Requests.h"

#include "engine/Log.h"
#include "net/Frames.h"
#include "server/Call.h"
#include "server/Offers.h"
#include "server/Port.h"
#include "server/ServedFiles.h"

namespace {

// "1.9" is older than "1.10".
bool isOlder(const std::string& version, const std::string& than) {
  // Missing parts stay 0, as the array starts zeroed: "1.9" gives {1, 9, 0, 0}. The ignore() skips
  // one separator, whatever character it is.
  auto numbers = [](const std::string& text) {
    std::array<int, 4> all{};
    std::istringstream in(text);
    for (int& number : all) in >> number, in.ignore();
    return all;
  };
  // Arrays compare from the left, number by number, so {1, 9, 0, 0} is below {1, 10, 0, 0}, though
  // as texts "1.9" is the greater. Equal versions are not older.
  return numbers(version) < numbers(than);
}

// Names come from players: they are not to play tricks on the terminal.
std::string printable(std::string line) {
  // The unsigned char matters: where char is signed, the bytes of UTF-8 letters would be negative,
  // and turn into question marks.
  std::ranges::replace_if(
      line, [](unsigned char c) { return c < ' ' || c == 0x7f; }, '?');
  return line.substr(0, 300);
}

// Where a client that reached us at this address finds the connections that stay open.
void nameLines(const Realm& realm, const std::string& address, BSONObject& naked) {
  // Keeps the '@', to which a number is appended: "host@80" and a chat line numbered 81 give
  // "host@81".
  std::string host = address.substr(0, address.find('@') + 1);
  // at() throws if a line has not been entered, so both have to be there before clients reach zol
  // or sandbird.
  naked["msgServerURI"] = host + std::to_string(realm.lines.at("chat")->number());
  naked["rtsServerURI"] = host + std::to_string(realm.lines.at("map")->number());
}

BSONObject errorReply(std::string_view reason) { return {{"c", "error"}, {"failReason", reason}}; }

std::string outcomeOf(FieldView answer) {
  FieldView reason = answer["failReason"];
  return answer["request"].str() + (reason ? ": " + reason.str() : "");
}

// Heartbeats are treated apart twice: putOff keeps them after the client has hung up, and run
// doesn't weigh what they change.
bool isHeartbeat(const Service& service) {
  return service == service::heartbeat || service == service::heartbeatInit;
}

}  // namespace

void Requests::take(Connection& from, std::string body) {
  if (realm_.switches.silent) {
    from.isKnown = true;  // whoever it is, he may wait
    return;
  }
  // The shared pointer keeps the connection's object alive while its request waits, even if the
  // client leaves. Patience counts from this moment.
  from.isWaiting = true;
  waiting_.push_back({from.shared_from_this(), std::move(body), std::chrono::steady_clock::now()});
}

bool Requests::answerNext() {
  if (waiting_.empty()) return false;
  Asked next = std::move(waiting_.front());
  waiting_.pop_front();
  // Those who have hung up go to putOff as well, since a heartbeat among them still has to be
  // carried out. It counts as a request taken, though nothing was sent.
  if (next.from->hasHungUp() || std::chrono::steady_clock::now() - next.since > patience_)
    putOff(std::move(next));
  else
    respond(next);
  return true;
}

void Requests::respond(const Asked& asked) {
  // The work is done and saved before the switch for lost answers is looked at: that switch drops
  // the frame and leaves the changes.
  auto frame = carryOut([&] { return answer(asked); });
  // Without an answer the client will ask again.
  if (!frame || realm_.switches.lose) return asked.from->close();
  asked.from->send(*std::move(frame));
}

// What was changed is on disk then. Nothing: it can't be saved.
std::optional<std::string> Requests::carryOut(const std::function<Reply()>& work) {
  Reply reply;
  bool saved = true;
  try {
    reply = work();
    // Inside the try, so that an exception from saving is undone and answered like one from the
    // work itself.
    saved = realm_.store.save();
    if (!saved) reply.outcome += ", but it can't be saved";
  } catch (const std::exception& error) {
    // Takes back what the work had changed before it threw, or the next save would write half a
    // request.
    realm_.store.undo();
    reply = {encodeFrame(errorReply("internalError")), "?", "", error.what()};
  }
  std::string player = reply.player.empty() ? "-" : reply.player;
  realm_.log.info(printable(realm_.time.text() + "  " + player + "  " + reply.asked + "  " + reply.outcome));
  if (!saved) return {};
  return std::move(reply.frame);
}

// Reads just the naked part, so it can decide before the rest has arrived. A session has a uuid
// once a password was proved in it; a key alone is not enough.
bool Requests::takesLong(std::string_view begunBody) {
  auto session = realm_.sessions.find(nakedPart(begunBody)["i"].text());
  return session && !session->uuid.empty();
}

// --- When there is more to do than the server can

// Who plays on asks again. But a heartbeat can be a player's last.
void Requests::putOff(Asked asked) {
  asked.isLate = true;
  try {
    auto session = realm_.sessions.find(nakedPart(asked.body)["i"].text());
    if (session && !session->uuid.empty()) {
      // Which service is asked for stands in the secret part, so the session's key is needed to
      // tell a heartbeat from the rest.
      const Service* service = serviceOf(secretPart(asked.body, session->key));
      asked.isHeartbeat = service && isHeartbeat(*service);
      asked.session = session->id;
      asked.uuid = session->uuid;
    }
  } catch (const std::exception&) {
    // If he still waits, he is told so when it is his turn.
  }
  // If the reading above failed, isHeartbeat is still false, and the request of a client who has
  // left ends here.
  if (!asked.isHeartbeat && asked.from->hasHungUp()) return;
  // What is asked again keeps its place: what a player has told stays before his sign-in on another device.
  auto before = std::ranges::find_if(putOff_, [&](const Asked& one) {
    // Strangers have an empty session and must not match each other, or one would push out
    // another's request. A player's session has at most one heartbeat and one other request here.
    return !one.session.empty() && one.session == asked.session && one.isHeartbeat == asked.isHeartbeat;
  });
  if (before == putOff_.end())
    putOff_.push_back(std::move(asked));
  else
    *before = std::move(asked);
  // Clients may have left since their requests were put off. Heartbeats stay, whatever became of
  // their connection.
  std::erase_if(putOff_, [](const Asked& one) { return !one.isHeartbeat && !one.from->isOpen(); });
}

bool Requests::catchUp() {
  if (putOff_.empty()) return false;
  takeLate(putOff_.begin());
  return true;
}

// What a player has told comes before what he asks for now, on whatever device. In the same session he has told it
// again since, or does so now.
void Requests::catchUp(const Call& call) {
  std::erase_if(putOff_, [&](const Asked& one) { return one.session == call.session.id; });
  if (putOff_.empty()) return;
  std::string uuid = call.body["uuid"].text();
  // Who signs in sends a name in place of a uuid. It is looked up as withPassword does it, through
  // meant() and then find().
  if (uuid.empty()) uuid = realm_.players.find(realm_.players.meant(call.body["username"].text()));
  if (uuid.empty()) return;
  auto isHis = [&](const Asked& one) { return one.uuid == uuid; };
  // Searches from the front again after each one: takeLate erases from the deque, which makes
  // iterators invalid. It ends because requests marked late don't come back into this method.
  for (auto his = putOff_.begin(); (his = std::ranges::find_if(putOff_, isHis)) != putOff_.end();)
    takeLate(his);
}

void Requests::takeLate(Queue::iterator which) {
  // Taken out before it is answered, so that nothing relies on the iterator while the request
  // runs.
  Asked late = std::move(*which);
  putOff_.erase(which);
  if (late.isHeartbeat || !late.from->hasHungUp()) respond(late);
}

// --- What is asked

Requests::Reply Requests::answer(const Asked& asked) {
  BSONObject request = nakedPart(asked.body);
  std::string stage = request["c"].text(), address = asked.from->address();
  // Replaces what stands before the '@' and keeps the rest: "inner@80" known as "outer" becomes
  // "outer@80". A client on the same machine keeps the address it has used.
  if (!knownAs_.empty() && asked.from->itsAddress() != "127.0.0.1")
    address.replace(0, address.find('@'), knownAs_);
  BSONObject naked{{"c", stage}, {"xioServerURI", address}};
  if (stage == "zol") {
    nameLines(realm_, address, naked);
    return {encodeFrame(naked), "zol", "", "success"};
  }
  if (stage == "bluemoon") return handshake(std::move(naked), request);
  if (stage == "sandbird") {
    nameLines(realm_, address, naked);
    return buildtrust(std::move(naked), request);
  }
  if (stage == "bluebird") return serve(asked, std::move(naked), request);
  // carryOut logs this text, and the client gets "internalError".
  throw FrameError("there is no stage \"" + stage + "\"");
}

Requests::Reply Requests::handshake(BSONObject naked, FieldView request) {
  FieldView settings = realm_.tables["settings"];
  bool allowed =
      !realm_.switches.refuse && !isOlder(request["v"].text(), settings["lowestClientVersion"].text());
  naked["versionAllow"] = allowed;
  naked["allowIPV6"] = false;
  if (allowed) {
    // Begun for accepted versions alone, so a refused client leaves no session in the store.
    naked["sessionID"] = realm_.sessions.begin();
    naked["xmlPubicKey"] = realm_.key.xml();
    // Empty at this stage; the answer to sandbird fills it in through nameLines.
    naked["msgServerURI"] = "";
  } else {
    naked["lastestURL"] = settings["lastestURL"];
  }
  return {encodeFrame(naked), "handshake", "", allowed ? "success" : "version refused"};
}

Requests::Reply Requests::buildtrust(BSONObject naked, FieldView request) {
  std::string id = request["i"].text();
  // Sending the same key again succeeds, so a client that missed the answer can repeat this stage.
  // Another key for the same session is refused.
  if (!realm_.sessions.setKey(id, request["r"].text()))
    return {encodeFrame(errorReply("unknownSession")), "buildtrust", "", "unknown session or key"};
  // find needs no check here, as setKey has just found this session and kept or confirmed its key.
  return {encodeFrame(naked, files_.forClients(), realm_.sessions.find(id)->key), "buildtrust", "",
          "success"};
}

Requests::Reply Requests::serve(const Asked& asked, BSONObject naked, FieldView request) {
  auto session = realm_.sessions.find(request["i"].text());
  // The key is empty if the client left out sandbird, and also if this server's key can't open the
  // one that was kept. Without it no secret part can be read.
  if (!session || session->key.empty())
    return {encodeFrame(errorReply("unknownSession")), "service", "", "unknown session"};
  naked["globalSettings"] = realm_.tables["settings"]["globalSettings"];
  // This just tells the client; the service below is carried out all the same.
  if (realm_.switches.closed) naked["globalSettings"]["globalStatus"] = false;

  asked.from->isKnown = true;
  size_t largest = session->uuid.empty() ? kLargestClear : kLargestText;
  Call call{.realm = realm_,
            .body = secretPart(asked.body, session->key, largest),
            .session = *session,
            .address = asked.from->itsAddress()};
  // Runs within this request's carryOut, but before its service: each late request is saved and
  // answered by itself first.
  if (!asked.isLate) catchUp(call);
  const Service* service = serviceOf(call.body);
  Reply reply{.asked = std::string(service ? service->name : "unknown service")};
  if (asked.isLate) reply.asked += ", late";
  if (FieldView which = call.body[service ? "fileName" : "serviceClass"])
    reply.asked.append(" ").append(which.str());
  BSONObject answer = service ? run(*service, call) : failed("serviceUnavailable");
  // A file goes out without the service's answer, which then serves for the log alone.
  if (call.file) {
    naked["b"] = 1;
    naked["fileName"] = call.body["fileName"];
    reply.frame = encodeFileFrame(naked, *call.file);
  } else {
    // Whether the answer fits into a frame shows only here, after the service has made its
    // changes. They are undone, so that "tooMuchData" means that nothing was done.
    try {
      reply.frame = encodeFrame(naked, answer, session->key);
    } catch (const FrameError& error) {
      realm_.log.fail(reply.asked + ": " + error.what());
      realm_.store.undo();
      answer = failed("tooMuchData");
      reply.frame = encodeFrame(naked, answer, session->key);
    }
  }
  reply.player = realm_.players.name(session->uuid);
  reply.outcome = outcomeOf(answer);
  return reply;
}

BSONObject Requests::run(const Service& service, Call& call) {
  // A heartbeat weighs what the device tells by itself. All else that it changes is for the player, from others. And
  // who only comes in brings nothing.
  const bool isWeighed = !isHeartbeat(service) && service != service::getKeys && service != service::login;
  try {
    // Has to come first: it sets call.uuid, by which the records are measured below.
    if (auto why = refuse(service, call)) return failed(*why);
    auto function = realm_.services.find(service.name);
    if (function == realm_.services.end()) return failed("serviceUnavailable");
    BSONObject answer = function->second(call);
    auto fits = [&](std::string_view kind) { return realm_.store.fits(kind, call.uuid); };
    if (!isWeighed || (fits(record::player) && fits(record::account) && fits(record::offers))) return answer;
    realm_.store.undo();
    return failed("tooMuchData");
  } catch (const std::exception& error) {
    // Caught here and not left to carryOut, so that the client gets the failure as a service's
    // answer, under its session's key, and the log names the service.
    realm_.log.fail(std::string(service.name) + ": " + error.what());
    realm_.store.undo();
    return failed("internalError");
  }
}

std::optional<std::string_view> Requests::refuse(const Service& service, Call& call) {
  constexpr std::string_view kStranger = "authenticationFailed";
  auto asksFor = [&](Service::Identity field) { return (service.identity & field) != 0; };
  if (asksFor(Service::sessionID) && call.body["sessionID"] != call.session.id) return kStranger;
  if (asksFor(Service::heartbeatInitSession) && call.body["heartbeatInitSession"] != call.session.id)
    return kStranger;
  // Who can't be known because of a slip in his account is not told that his password is wrong.
  const std::string whom =
      asksFor(Service::uuid) ? call.body["uuid"].text() : realm_.players.find(call.body["username"].text());
  if (!realm_.store.read(record::account, whom) && realm_.store.isDamaged(record::account, whom))
    return "internalError";
  // A service that asks for no uuid goes on with call.uuid unset, and has to prove the player
  // itself, as withPassword does.
  if (!asksFor(Service::uuid)) return {};

  call.uuid = whom;
  if (asksFor(Service::username) && call.body["username"] != realm_.players.name(call.uuid)) return kStranger;
  if (asksFor(Service::password)) {
    auto proof = realm_.players.prove(call.uuid, call.body["password"].text(), call.address);
    if (proof == Players::Proof::notNow) return "TooManyTries";
    if (proof == Players::Proof::wrong) return kStranger;
    // Ties the session to the player, so that the check below passes, and later services can do
    // without the password.
    realm_.sessions.prove(call.session, call.uuid);
  }
  // The empty uuid is refused by itself, since it would equal that of a session where no password
  // was proved.
  if (call.uuid.empty() || call.uuid != call.session.uuid) return kStranger;
  return {};
}
