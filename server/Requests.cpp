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
  auto numbers = [](const std::string& text) {
    std::array<int, 4> all{};
    std::istringstream in(text);
    for (int& number : all) in >> number, in.ignore();
    return all;
  };
  return numbers(version) < numbers(than);
}

// Names come from players: they are not to play tricks on the terminal.
std::string printable(std::string line) {
  std::ranges::replace_if(
      line, [](unsigned char c) { return c < ' ' || c == 0x7f; }, '?');
  return line.substr(0, 300);
}

// Where a client that reached us at this address finds the connections that stay open.
void nameLines(const Realm& realm, const std::string& address, BSONObject& naked) {
  std::string host = address.substr(0, address.find('@') + 1);
  naked["msgServerURI"] = host + std::to_string(realm.lines.at("chat")->number());
  naked["rtsServerURI"] = host + std::to_string(realm.lines.at("map")->number());
}

BSONObject errorReply(std::string_view reason) { return {{"c", "error"}, {"failReason", reason}}; }

std::string outcomeOf(FieldView answer) {
  FieldView reason = answer["failReason"];
  return answer["request"].str() + (reason ? ": " + reason.str() : "");
}

bool isHeartbeat(const Service& service) {
  return service == service::heartbeat || service == service::heartbeatInit;
}

}  // namespace

void Requests::take(Connection& from, std::string_view body) {
  if (realm_.switches.silent) {
    from.isKnown = true;  // whoever it is, he may wait
    return;
  }
  if (from.hasHungUp()) return putOff(from, body);
  auto frame = carryOut([&] { return answer(from, body); });
  // Without an answer the client will ask again.
  if (!frame || realm_.switches.lose) return from.close();
  from.send(*std::move(frame));
}

// What was changed is on disk then. Nothing: it can't be saved.
std::optional<std::string> Requests::carryOut(const std::function<Reply()>& work) {
  Reply reply;
  bool saved = true;
  try {
    reply = work();
    saved = realm_.store.save();
    if (!saved) reply.outcome += ", but it can't be saved";
  } catch (const std::exception& error) {
    realm_.store.undo();
    reply = {encodeFrame(errorReply("internalError")), "?", "", error.what()};
  }
  std::string player = reply.player.empty() ? "-" : reply.player;
  realm_.log.info(printable(realm_.time.text() + "  " + player + "  " + reply.asked + "  " + reply.outcome));
  if (!saved) return {};
  return std::move(reply.frame);
}

bool Requests::takesLong(std::string_view begunBody) {
  auto session = realm_.sessions.find(nakedPart(begunBody)["i"].text());
  return session && !session->uuid.empty();
}

// --- When there is more to do than the server can

// Who plays on asks again. But a heartbeat can be a player's last.
void Requests::putOff(const Connection& from, std::string_view body) {
  auto session = realm_.sessions.find(nakedPart(body)["i"].text());
  if (!session || session->uuid.empty()) return;
  const Service* service = serviceOf(secretPart(body, session->key));
  if (!service || !isHeartbeat(*service)) return;
  std::erase_if(putOff_, [&](const Late& one) { return one.session.id == session->id; });
  putOff_.push_back({*session, from.itsAddress(), std::string(body)});
}

bool Requests::catchUp() {
  if (putOff_.empty()) return false;
  takeLate(putOff_.begin());
  return true;
}

// What a player has told comes before what he asks for now, on whatever device. In the same session he has told it
// again since, or does so now.
void Requests::catchUp(const Call& call) {
  std::erase_if(putOff_, [&](const Late& one) { return one.session.id == call.session.id; });
  if (putOff_.empty()) return;
  std::string uuid = call.body["uuid"].text();
  if (uuid.empty()) uuid = realm_.players.find(realm_.players.meant(call.body["username"].text()));
  auto isHis = [&](const Late& one) { return one.session.uuid == uuid; };
  for (auto his = putOff_.begin(); (his = std::ranges::find_if(putOff_, isHis)) != putOff_.end();)
    takeLate(his);
}

void Requests::takeLate(std::deque<Late>::iterator which) {
  Late late = std::move(*which);
  putOff_.erase(which);
  carryOut([&]() -> Reply {
    Call call{.realm = realm_,
              .body = secretPart(late.body, late.session.key),
              .session = late.session,
              .address = late.address};
    const Service& service = *serviceOf(call.body);
    std::string outcome = outcomeOf(run(service, call));
    return {.asked = std::string(service.name) + ", late",
            .player = realm_.players.name(late.session.uuid),
            .outcome = std::move(outcome)};
  });
}

// --- What is asked

Requests::Reply Requests::answer(Connection& from, std::string_view body) {
  BSONObject request = nakedPart(body);
  std::string stage = request["c"].text(), address = from.address();
  if (!knownAs_.empty() && from.itsAddress() != "127.0.0.1") address.replace(0, address.find('@'), knownAs_);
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
  if (stage == "bluebird") return serve(from, std::move(naked), request, body);
  throw FrameError("there is no stage \"" + stage + "\"");
}

Requests::Reply Requests::handshake(BSONObject naked, FieldView request) {
  FieldView settings = realm_.tables["settings"];
  bool allowed =
      !realm_.switches.refuse && !isOlder(request["v"].text(), settings["lowestClientVersion"].text());
  naked["versionAllow"] = allowed;
  naked["allowIPV6"] = false;
  if (allowed) {
    naked["sessionID"] = realm_.sessions.begin();
    naked["xmlPubicKey"] = realm_.key.xml();
    naked["msgServerURI"] = "";
  } else {
    naked["lastestURL"] = settings["lastestURL"];
  }
  return {encodeFrame(naked), "handshake", "", allowed ? "success" : "version refused"};
}

Requests::Reply Requests::buildtrust(BSONObject naked, FieldView request) {
  std::string id = request["i"].text();
  if (!realm_.sessions.setKey(id, request["r"].text()))
    return {encodeFrame(errorReply("unknownSession")), "buildtrust", "", "unknown session or key"};
  return {encodeFrame(naked, files_.forClients(), realm_.sessions.find(id)->key), "buildtrust", "",
          "success"};
}

Requests::Reply Requests::serve(Connection& from, BSONObject naked, FieldView request,
                                std::string_view body) {
  auto session = realm_.sessions.find(request["i"].text());
  if (!session || session->key.empty())
    return {encodeFrame(errorReply("unknownSession")), "service", "", "unknown session"};
  naked["globalSettings"] = realm_.tables["settings"]["globalSettings"];
  if (realm_.switches.closed) naked["globalSettings"]["globalStatus"] = false;

  from.isKnown = true;
  size_t largest = session->uuid.empty() ? kLargestClear : kLargestText;
  Call call{.realm = realm_,
            .body = secretPart(body, session->key, largest),
            .session = *session,
            .address = from.itsAddress()};
  catchUp(call);
  const Service* service = serviceOf(call.body);
  Reply reply{.asked = std::string(service ? service->name : "unknown service")};
  if (FieldView which = call.body[service ? "fileName" : "serviceClass"])
    reply.asked.append(" ").append(which.str());
  BSONObject answer = service ? run(*service, call) : failed("serviceUnavailable");
  if (call.file) {
    naked["b"] = 1;
    naked["fileName"] = call.body["fileName"];
    reply.frame = encodeFileFrame(naked, *call.file);
  } else {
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
    if (auto why = refuse(service, call)) return failed(*why);
    auto function = realm_.services.find(service.name);
    if (function == realm_.services.end()) return failed("serviceUnavailable");
    BSONObject answer = function->second(call);
    auto fits = [&](std::string_view kind) { return realm_.store.fits(kind, call.uuid); };
    if (!isWeighed || (fits(record::player) && fits(record::account) && fits(record::offers))) return answer;
    realm_.store.undo();
    return failed("tooMuchData");
  } catch (const std::exception& error) {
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
  if (!asksFor(Service::uuid)) return {};

  call.uuid = whom;
  if (asksFor(Service::username) && call.body["username"] != realm_.players.name(call.uuid)) return kStranger;
  if (asksFor(Service::password)) {
    auto proof = realm_.players.prove(call.uuid, call.body["password"].text(), call.address);
    if (proof == Players::Proof::notNow) return "TooManyTries";
    if (proof == Players::Proof::wrong) return kStranger;
    realm_.sessions.prove(call.session, call.uuid);
  }
  if (call.uuid.empty() || call.uuid != call.session.uuid) return kStranger;
  return {};
}
