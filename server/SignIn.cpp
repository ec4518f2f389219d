// How players come: registration, guest play, login, and a name for a guest.
#include "core/BroRights.h"
#include "core/Censor.h"
#include "core/DeviceTables.h"
#include "core/Path.h"
#include "core/Period.h"
#include "engine/Utf8.h"
#include "net/ClientSession.h"
#include "server/Brotherhoods.h"
#include "server/Call.h"
#include "server/Examples.h"
#include "server/Features.h"
#include "server/Invitation.h"
#include "server/Mail.h"
#include "server/Versions.h"

namespace {

// Where a guest's city stands: in the capital of a nation that speaks his language.
std::string nationOf(std::string_view clientLng) {
  // "EN" leads to "US" and "AR" to "SA"; a language that is not listed gets "US" as well.
  static const std::map<std::string_view, const char*> nations = {{"CN", "CN"}, {"TW", "TW"}, {"JP", "JP"},
                                                                  {"EN", "US"}, {"DE", "DE"}, {"FR", "FR"},
                                                                  {"ES", "ES"}, {"RU", "RU"}, {"AR", "SA"}};
  auto found = nations.find(clientLng);
  return found == nations.end() ? "US" : found->second;
}

struct Capital {
  Value longitude, latitude;
};
Capital capitalOf(Realm& realm, const std::string& nation) {
  // Two steps: the nation gives the key of its capital, and that key gives the city with its place
  // on the map.
  FieldView city = realm.tables["cities/citiesHash"][realm.tables["cities/countryCapitalMap"][nation].str()];
  return {city["lo"].GetNumber(), city["la"].GetNumber()};
}

std::string randomText(Random& random, std::string_view letters, int length) {
  std::string text;
  while (length-- > 0) text += random.oneOf(letters);
  return text;
}

// The whole player, as he signs in at this moment. The password goes back only as it was just typed or made.
BSONObject welcome(Call& call, const std::string& uuid, std::string_view password) {
  Realm& realm = call.realm;
  int64_t now = realm.time.now();
  Field account = realm.store.change(record::account, uuid);
  // settleExample takes this field as the sign that somebody has signed in to the account.
  account["session"] = call.session.id;
  account.RemoveField("resync");
  noteAnswer(realm, uuid, 0, now);
  deliverAgain(account);
  handOver(realm, uuid);
  Field player = realm.store.change(record::player, uuid);
  player["playerInfo"]["serverTime"] = now;
  startExampleWork(realm, uuid);
  // From here on refuse accepts this session for the player, also for services that don't ask for
  // a password.
  realm.sessions.prove(call.session, uuid);
  realm.players.settleAt(uuid, call.address);

  // Put together after the steps above, so that what they change in the player goes along.
  BSONObject answer{{"request", "success"}, {"player", player}};
  answer["player"].RemoveField("answered");  // that is the server's
  installTables(answer["player"], newTables(realm, uuid, 0, now));
  Field playerInfo = answer["player"]["playerInfo"];
  playerInfo["password"] = password;
  playerInfo["permKey"] = account["permKey"];
  playerInfo["memKey"] = account["memKey"];
  return answer;
}

// What registration, guest play and the examples have in common, so that settle serves them all.
// isAuto marks a guest, who may still choose a name in bindAccount.
struct Newcomer {
  std::string name, password, nation;
  Value longitude = 0, latitude = 0;
  bool isAuto = false;
};

// His uuid; empty: the name is taken.
std::string settle(Realm& realm, const Newcomer& who, std::string permKey, Value memKey) {
  std::string uuid = realm.players.make(
      {.name = who.name, .password = who.password, .permKey = std::move(permKey), .memKey = memKey});
  // Leaves before the player's record is touched, so a taken name changes nothing in it.
  if (uuid.empty()) return uuid;
  Field playerInfo = realm.store.change(record::player, uuid)["playerInfo"];
  playerInfo["uuid"] = uuid;
  playerInfo["username"] = who.name;
  playerInfo["nation"] = who.nation;
  playerInfo["isAuto"] = who.isAuto;
  playerInfo["location"] = BSONObject{{"longitude", who.longitude}, {"latitude", who.latitude}};
  playerInfo["createTime"] = realm.time.now();
  // Read back and not asked of the clock again, so that both times are the same.
  playerInfo["lastServerTime"] = playerInfo["createTime"];
  playerInfo["pvpData"]["nextReset"] = realm.time.now() + Period::day;
  return uuid;
}

// When an answer was lost, the client asks again with the same new keys: it gets the same player again, with
// the password of this answer.
BSONObject enrol(Call& call, const Newcomer& who) {
  Players& players = call.realm.players;
  std::string permKey = call.body["permKey"].text(), uuid = call.session.uuid;
  // The player of this session must already have the key that is sent. An empty key doesn't count:
  // it could equal that of an account made without one.
  bool isRepeat = !permKey.empty() && call.realm.store.read(record::account, uuid)["permKey"] == permKey;
  if (isRepeat) {
    // The name stays and the password changes. A guest who asks again has been given a new name
    // and password by autoRegister: if he was Guest1234567 and Guest7654321 is drawn now, he stays
    // Guest1234567, with the new password.
    players.rename(uuid, players.name(uuid), who.password);
  } else {
    // Checked before settle, whose uuid is used below without a look at whether it is empty.
    if (players.isTaken(who.name)) return failed("usernameTaken");
    uuid = settle(call.realm, who, permKey, call.body["memKey"].GetNumber());
    setInviter(call.realm, uuid, call.body["invitationCode"].text());
  }
  return welcome(call, uuid, who.password);
}

}  // namespace

// Makes the example at the first call and finds him again later, so it can be called at each
// login. Empty: the name belongs to somebody who is no example, or the tables have no such
// example.
std::string settleExample(Realm& realm, const std::string& name) {
  if (std::string uuid = realm.players.find(name); !uuid.empty()) {
    if (!realm.players.isThere(uuid)) return {};
    FieldView account = realm.store.read(record::account, uuid);
    // Earlier versions have left no mark; but whoever came otherwise has played.
    return account["isExample"].b() || !account.HasField("session") ? uuid : "";
  }
  FieldView example = realm.tables["players"][name];
  if (!example) return {};
  std::string nation = example["nation"].text();
  Capital home = capitalOf(realm, nation);
  Newcomer who{.name = name,
               .password = example["password"].text(),
               .nation = nation,
               .longitude = home.longitude,
               .latitude = home.latitude};
  std::string uuid = settle(realm, who, newKey(), realm.random.between(1, 999'999));
  // The first login gives the account a session. After that, this mark alone tells him from a real
  // player.
  realm.store.change(record::account, uuid)["isExample"] = true;
  // He has been there for two days: his palace stands, and nobody has to teach him anything.
  Field player = realm.store.change(record::player, uuid);
  // Comes after settle, which has filled in the basics: first what settled players share, then
  // what is particular to this one.
  player.Merge(realm.tables["settledPlayer"]);
  player.Merge(example["player"]);
  // settle has set it to now, so on day 10 he appears to have come on day 8.
  player["playerInfo"]["createTime"].IncNumber(-2 * kDay);
  for (FieldView message : example["messages"]) sendMessage(realm, uuid, message);
  return uuid;
}

void settleExamples(Realm& realm) {
  // Who is settled already is left as he is, so this can run again.
  for (auto [name, example] : realm.tables["players"]) settleExample(realm, std::string(name));
}

namespace {

// The table of capitals serves as the list of nations, so one that passes here has an entry for
// its capital.
bool isNation(Realm& realm, const std::string& nation) {
  return realm.tables["cities/countryCapitalMap"].HasField(nation);
}

BSONObject registerAccount(Call& call) {
  // Name and password are brought into their final form first, so that what is checked below is
  // also what is kept.
  Newcomer who{.name = withoutDirectionMarks(call.body["username"].text()),
               .password = asSeen(call.body["password"].text()),
               .nation = call.body["nation"].text(),
               .longitude = call.body["longitude"].GetNumber(),
               .latitude = call.body["latitude"].GetNumber()};
  if (!isFitName(who.name) || !isFitPassword(who.password) || !isNation(call.realm, who.nation))
    return failed("verificationFailed");
  return enrol(call, who);
}

BSONObject autoRegister(Call& call) {
  Random& random = call.realm.random;
  std::string nation = nationOf(call.body["clientLng"].text());
  Capital home = capitalOf(call.realm, nation);
  // Draws again until the name is free, out of ten million with seven digits.
  while (true) {
    // The letters for the password leave out l, o, 0 and 1, which are easily mistaken when copied
    // by hand.
    Newcomer who{.name = "Guest" + randomText(random, "0123456789", 7),
                 .password = randomText(random, "abcdefghijkmnpqrstuvwxyz23456789", 16),
                 .nation = nation,
                 .longitude = home.longitude,
                 .latitude = home.latitude,
                 .isAuto = true};
    if (!call.realm.players.isTaken(who.name)) return enrol(call, who);
  }
}

// For whoever knows a player's name and password. What he gets has both as they are kept.
template <class Answer>
BSONObject withPassword(Call& call, Answer answer) {
  std::string name = call.realm.players.meant(call.body["username"].text());
  std::string password = call.body["password"].text();
  // Has to come before find, or the first login under an example's name would find nobody.
  settleExample(call.realm, name);
  std::string uuid = call.realm.players.find(name);
  // An unknown name is not sorted out beforehand: its empty uuid goes to proveTyped too, and what
  // is neither right nor notNow gets the same reason.
  switch (call.realm.players.proveTyped(uuid, password, call.address)) {
    case Players::Proof::right:
      return answer(uuid, password);
    case Players::Proof::notNow:
      return failed("TooManyTries");
    default:
      return failed("authenticationFailed");
  }
}

BSONObject login(Call& call) {
  return withPassword(call, [&](const std::string& uuid, const std::string& password) {
    return welcome(call, uuid, password);
  });
}

// Proves the password like login, but doesn't call welcome: the session is not tied to the player,
// and his record is not sent.
BSONObject loginTest(Call& call) {
  return withPassword(call, [&](const std::string& uuid, const std::string& password) -> BSONObject {
    return {{"request", "success"},
            {"username", call.realm.players.name(uuid)},
            {"password", password},
            {"uuid", uuid}};
  });
}

BSONObject bindAccount(Call& call) {
  Field player = call.changePlayer();
  std::string name = withoutDirectionMarks(call.body["username"].text());
  std::string password = asSeen(call.body["password"].text());
  std::string nation = call.body["nation"].text();
  // Name, nation and password must all be those of the account. Then the client is asking again
  // for what was done, and gets the same answer in place of "alreadyBind".
  bool isRepeat = name == call.realm.players.name(call.uuid) && player["playerInfo"]["nation"] == nation &&
                  call.realm.players.hasPassword(call.uuid, password);  // the answer was lost
  if (!player["playerInfo"]["isAuto"].b() && !isRepeat) return failed("alreadyBind");
  if (!isFitName(name) || !isFitPassword(password) || !isNation(call.realm, nation))
    return failed("verificationFailed");
  // The first change, made after the checks: if the name is taken, playerInfo is still that of the
  // guest.
  if (!call.realm.players.rename(call.uuid, name, password)) return failed("usernameTaken");
  Field playerInfo = player["playerInfo"];
  playerInfo["username"] = name;
  playerInfo["nation"] = nation;
  playerInfo["isAuto"] = false;
  playerInfo["location"] =
      BSONObject{{"longitude", call.body["longitude"]}, {"latitude", call.body["latitude"]}};
  std::string ubid = brotherhoods::of(call.realm, call.uuid);
  // The nation chosen here may differ from the one the guest was given by his language. A
  // president takes his brotherhood along to it; other members don't.
  if (broRank(call.realm.store.read(record::brotherhood, ubid), call.uuid) == BroRank::president)
    brotherhoods::setNation(call.realm, ubid, playerInfo["nation"]);
  setInviter(call.realm, call.uuid, call.body["invitationCode"].text());
  return {{"request", "success"},
          {"username", name},
          {"password", password},
          {"nation", nation},
          {"isAuto", false},
          {"longitude", call.body["longitude"]},
          {"latitude", call.body["latitude"]}};
}

}  // namespace

// Enters the services under the names by which Requests::run looks them up. A name without an
// entry is answered with "serviceUnavailable".
void addSignIn(Realm& realm) {
  realm.services[service::registerAccount.name] = registerAccount;
  realm.services[service::autoRegister.name] = autoRegister;
  realm.services[service::login.name] = login;
  realm.services[service::loginTest.name] = loginTest;
  realm.services[service::bindAccount.name] = bindAccount;
}
