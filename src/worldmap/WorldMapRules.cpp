/*
 * Keeps the arena on the map in step with the server and sends what the player does there, which
 * is to join and to move troops. A whole arena comes in through keepArena(), single changes
 * through patch() and apply(), and the outcome of the player's own deployment through deployed().
 * All of them report through placeChanged, with the id of a place, or an empty one for everything.
 * Versions keep a change from being applied twice. Until the first patch is heard, keepUp()
 * fetches the arena anew from time to time.
 */
#include "worldmap/WorldMapRules.h"

#include "battle/BattleRules.h"
#include "core/Accounts.h"
#include "core/ArenaPrice.h"
#include "core/Ask.h"
#include "core/Goods.h"
#include "core/Parcels.h"
#include "core/Path.h"
#include "core/RTSX.h"
#include "core/StartOptions.h"
#include "core/Sync.h"
#include "core/Units.h"
#include "engine/Platform.h"
#include "net/RemoteDatabaseX.h"
#include "storage/Database.h"
#include "storage/LngManager.h"
#include "worldmap/ArenaPatches.h"
#include "worldmap/ArenaTroops.h"
#include "worldmap/ArenaWay.h"

namespace {

// Those for which there is a text of the same name.
constexpr std::array kReasons = {"noSuchArena",   "arenaClosed", "joinedBefore", "tooPoor",
                                 "notJoined",     "noTroops",    "rallyFirst",   "troopsFight",
                                 "channelClosed", "channelFull"};

// What was asked before has no answer yet.
const Refusal kUnderway{.reason = Refusal::upgrading, .key = "MapWaitServer"};

}  // namespace

WorldMapRules::WorldMapRules(DataEngine& i) : Feature(i, "worldmap") {
  i.battle.add(way::arenaList);
  addAnswers();
  auto refused = [this](FieldView, FieldView answer) {
    showReason(answer);
    // Joining and deploying share this handler. joining_ is filled by joinArena() and emptied here
    // in the same step, so a refused deployment doesn't fetch the list when no join is waiting.
    if (!std::exchange(joining_, "").empty()) getRTSInitData();  // it may have closed
  };
  i.parcels.add(service::joinRTSArena,
                {.arrived = [this](FieldView request, FieldView answer) { joined(request, answer); },
                 .refused = refused,
                 .tellsPrice = true});
  i.parcels.add(service::rtsDeploy, {.arrived = [this](FieldView, FieldView answer) { deployed(answer); },
                                     .refused = refused,
                                     .tellsPrice = true});
}

void WorldMapRules::addAnswers() {
  i_.r.answer(service::initRTSSession, [this](const BSONObject& a, Handled) {
    bool isOpen = a["request"] == "success";
    i_.platform.log.info(isOpen ? "NIO server 返回 RTS INIT OK!"
                                : "NIO server 返回 RTS INIT 失败 --------------- ");
    i_.enableRTSUpdate = isOpen && i_.options.isRTSOk;
  });
  i_.r.answer(service::initRTSData, [this](const BSONObject& a, Handled) {
    if (a["request"] != "success") return;
    arenaList = a["availableArenas"]["arenaList"];
    countdownArenas = a["availableArenas"]["countdownArenas"];
    playerArenas = a["playerArenas"];
    initRTSDataReceieved = true;
  });
  i_.r.answer(service::getRTSArenaStandardData, [this](const BSONObject& a, Handled) {
    // Must be asked before the reset, which ends the fetching. If the arena was being fetched
    // again and that is refused, the copy at hand is given up and the player leaves the map;
    // otherwise the reason alone is shown.
    const bool isAgain = isFetching();
    fetching_.reset();
    if (a["request"] == "success") return keepArena(a["activeArenaData"]);
    showReason(a);
    if (!isAgain) return;
    i_.rtsArenaData.RemoveField(i_.activeUAID);
    i_.shell.exitRTS();
  });
  // Who was cut off may have missed something.
  i_.rtsX.answer("InitRTSSessionPhase2", [this](const BSONObject&, Handled) { fetchAgain(); });
  i_.rtsX.answer("PatchArena", [this](BSONObject message, Handled) { patch(std::move(message)); });
}

void WorldMapRules::showReason(FieldView answer) const {
  std::string reason = answer["failReason"].text();
  if (std::ranges::find(kReasons, reason) != kReasons.end())
    i_.shell.toast(i_.lng.getText(reason), "red");
  else
    i_.accounts.showErrorInfo(answer);
}

// --- The way in

void WorldMapRules::getRTSInitData() { i_.r.request(service::initRTSData); }

FieldView WorldMapRules::listed(std::string_view uaid) const {
  for (FieldView arena : arenaList)
    if (arena["uaid"] == uaid) return arena;
  return {};
}

Cost WorldMapRules::joinPrice(const std::string& arenaType) const {
  FieldView db = i_.d.db;
  Cost price;
  for (const Lot& lot : arenaPrice(db["gameSettings"], arenaType, db["buildings"]["barrackLv"].GetNumber()))
    price.add({*lot.good, lot.id, lot.amount});
  return price;
}

Refusal WorldMapRules::joinArena(const std::string& uaid, const std::string& arenaType) {
  if (Refusal why =
          i_.parcels.send(service::joinRTSArena, joinPrice(arenaType), "joinArena", {{"uaid", uaid}}))
    return why;
  // Set only when the request was taken. joined() compares it with the arena in the answer: after
  // a restart it is empty, so the arena is kept but not entered.
  joining_ = uaid;
  return {};
}

// After a restart he stays where he is.
void WorldMapRules::joined(FieldView request, FieldView answer) {
  std::string uaid = request["uaid"].text();
  // The data is stored before enterRTS(), so that the map finds its arena when it opens.
  keepArena(answer["activeArenaData"]);
  playerArenas[uaid] = true;
  if (std::exchange(joining_, "") == uaid) i_.shell.enterRTS(uaid);
}

// --- The arena on the map

FieldView WorldMapRules::arena() const { return FieldView(i_.rtsArenaData)[i_.activeUAID]; }

void WorldMapRules::keepArena(FieldView arena) {
  std::string uaid = arena["ctl"]["uaid"].text();
  if (uaid.empty()) return;
  fetched_ = i_.d.serverTime;
  i_.rtsArenaData[uaid] = arena;
  // Patches that came before the arena are caught up on now. With version 7 just stored and 6, 7
  // and 8 waiting, apply() passes over the first two and uses 8.
  for (const BSONObject& message : std::exchange(early_, {}))
    if (message["uaid"] == uaid) apply(message);
  if (uaid == i_.activeUAID) placeChanged("");
}

// The others are fetched when he enters them.
void WorldMapRules::fetchAgain() {
  if (i_.rtsArenaData.Count() == 0) return;
  // Before the first one is on show it is the only one.
  const BSONObject known = arena() ? arena() : FieldView(i_.rtsArenaData)[0];
  const std::string uaid = known["ctl"]["uaid"].text();
  i_.rtsArenaData = BSONObject::obj();
  i_.rtsArenaData[uaid] = known;
  early_.clear();
  // Counted from the asking and not from the answer, so that keepUp(), which the map calls in each
  // frame, doesn't ask again at once when a request fails.
  fetched_ = i_.d.serverTime;
  auto fetching = std::make_shared<char>();
  if (i_.r.request(service::getRTSArenaStandardData, {{"uaid", uaid}}, {.holds = fetching}))
    fetching_ = fetching;
}

void WorldMapRules::keepUp() {
  constexpr Value kSoon = 5 * kSecond, kLater = 20 * kSecond;
  // The first patch shows that the server tells changes by itself, and from then on asking at
  // intervals ends.
  if (hearsChanges || isFetching()) return;
  const Value now = i_.d.serverTime;
  // A march that should have arrived over a second ago but is still listed means that the copy is
  // behind. Fetched at second 100 with an arrival at 110, the arena is fetched again just after
  // 111 and not at 120.
  const bool isOverdue = firstArrival(arena()) < now - kSecond;
  if (now >= fetched_ + (isOverdue ? kSoon : kLater)) fetchAgain();
}

// One without changes begins a new round.
void WorldMapRules::patch(BSONObject message) {
  constexpr size_t kMostEarly = 100;
  const std::string uaid = message["uaid"].text();
  hearsChanges = true;
  // One that comes late doesn't set the clock back: the next heartbeat would seem older than what the server knows.
  if (message["serverTime"] > i_.d.serverTime) i_.sync.setClock(message["serverTime"].GetNumber());
  const bool isShown = uaid == i_.activeUAID;
  if (!message.HasField("updates")) {
    if (isShown) return fetchAgain();
    i_.rtsArenaData.RemoveField(uaid);
  } else if (i_.rtsArenaData.HasField(uaid) && !(isShown && isFetching())) {
    apply(message);
  } else {
    early_.push_back(std::move(message));
    if (early_.size() > kMostEarly) early_.pop_front();
  }
}

void WorldMapRules::apply(FieldView message) {
  Field arena = i_.rtsArenaData[message["uaid"].text()];
  if (message["version"] <= arena["ctl"]["version"].GetNumber()) return;
  std::set<std::string> touched = handleUpdates(arena, message["updates"]);
  // Written after the updates and before the notices: the same patch is then refused if it comes
  // again, and whoever listens finds the arena complete. An arena that isn't on show changes
  // without a notice.
  putAt(arena, "ctl.version", message["version"]);
  if (message["uaid"] != i_.activeUAID) return;
  for (const std::string& place : touched) placeChanged(place);
}

// --- Troops

FieldView WorldMapRules::unitsAt(const std::string& city) const {
  // Troops in the camp belong to the player's own data, those in a city to the arena.
  return city == kCamp ? FieldView(i_.d.db)["units"] : getPlayerCityTroops(arena(), city)["units"];
}

BSONObject WorldMapRules::marchData(const Deployment& deployment) const {
  constexpr Value kGuess = 100'000;
  BSONObject units = BSONObject::obj();
  for (const auto& [key, own] : deployment.units) {
    if (own <= 0) continue;
    // Units of the camp are stored by their type, so the type moves into unitType and the key
    // becomes the name that goes with the phase. Units of a city keep their key. In both cases own
    // becomes the number that marches, not the number that is there.
    BSONObject unit = unitsAt(deployment.sourceCity)[key];
    std::string name = key;
    if (deployment.sourceCity == kCamp) {
      unit["unitType"] = key;
      name = i_.units.getUnitNameByTypePhase(key, unit["unitPhase"].GetNumber());
    }
    unit["own"] = own;
    units[name] = unit;
  }
  // A march to a rally is sent with an end of 0, any other with a guess of 100 seconds from now.
  bool toRally = deployment.targetCity.find("rally") != std::string::npos;
  return {{"units", units},
          {"uaid", i_.activeUAID},
          {"sourceCity", deployment.sourceCity},
          {"targetCity", deployment.targetCity},
          {"originalMarchEnd", toRally ? 0 : i_.d.serverTime + kGuess},
          {"ucid", deployment.ucid}};
}

Refusal WorldMapRules::deploy(const Deployment& deployment) {
  const Refusal gone{.reason = Refusal::gone, .key = "noTroops"};
  Value all = 0;
  for (const auto& [key, own] : deployment.units) {
    // Each kind is checked before anything is sent: 50 out of 40 refuses the whole deployment, and
    // so does a negative number. A sum of 0 covers both an empty list and one with nothing but
    // zeros.
    if (own < 0 || unitsAt(deployment.sourceCity)[key]["own"] < own) return gone;
    all = safeAdd(all, own);
  }
  if (all == 0) return gone;
  // One deployment at a time, by either way: marchingOn_ stands for marches from a city, the
  // parcel for those from the camp. Without this the same troops could be sent twice, before the
  // answer lowers their number.
  if (marchingOn_ > 0 || i_.parcels.isUnderway(service::rtsDeploy)) return kUnderway;
  BSONObject request = marchData(deployment);
  if (deployment.sourceCity != kCamp) {
    // Troops that are already in the arena cost nothing from the player's stock, so no parcel is
    // needed. The empty refusal means that the march was begun; what the server thinks of it is
    // shown later by marchOn().
    i_.platform.game().start(marchOn(std::move(request)));
    return {};
  }
  if (Refusal why = i_.battle.attacks.whyNotMarch()) return why;
  // From the camp the troops themselves are the price of the parcel. Kinds with a number of 0 are
  // left out, as in marchData().
  Cost troops;
  for (const auto& [key, own] : deployment.units)
    if (own > 0) troops.add({good::unit, key, own});
  return i_.parcels.send(service::rtsDeploy, troops, "deploy", std::move(request));
}

Routine WorldMapRules::marchOn(BSONObject request) {
  // These two locals last until the routine ends, by whichever way, so a missing answer doesn't
  // leave them behind. The request is taken by value because the routine outlives the call that
  // started it.
  Busy marching(marchingOn_);
  Waiting cover = i_.shell.wait();
  request["syncKey"] = newGuid();
  auto answer = co_await askQuietly(i_, service::rtsDeploy, std::move(request));
  if (!answer) co_return;
  if ((*answer)["request"] == "success")
    deployed(*answer);
  else
    showReason(*answer);
}

// Where the server tells changes, a patch may have told it already.
void WorldMapRules::deployed(FieldView answer) {
  FieldView march = answer["callbackMarchData"];
  std::string uaid = march["uaid"].text();
  // The arena may have been dropped while the answer was on its way; there is then nothing to
  // update.
  if (!i_.rtsArenaData.HasField(uaid)) return;
  Field arena = i_.rtsArenaData[uaid];
  if (FieldView version = answer["version"]; version && version <= arena["ctl"]["version"].GetNumber())
    return;
  const std::string place = addRTSMarchData(arena, march), source = march["sourceCity"].text();
  if (uaid != i_.activeUAID) return;
  placeChanged(place);
  // The city from which the troops left has changed too. The camp is no place in the arena, so
  // nothing is reported for it.
  if (source != kCamp) placeChanged(source);
}
