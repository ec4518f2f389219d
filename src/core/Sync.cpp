/*
 * Runs the exchange of heartbeats with the server and keeps the game's clock between them.
 * periodUpdate starts a heartbeat when one is due; send takes the marks and the queued requests,
 * waits for the answer and lets receive judge it. An accepted heartbeat releases the queued
 * requests, while a refused one puts marks and requests back for the next. frameUpdate moves the
 * clock on, and has a heartbeat sent early if the device seems to have slept. Keys of spendings go
 * into the tree before a save and leave memory after it.
 */
#include "core/Sync.h"

#include "core/Accounts.h"
#include "core/Analytics.h"
#include "core/Goods.h"
#include "core/HeartbeatAnswer.h"
#include "core/Level.h"
#include "core/Milestones.h"
#include "core/Path.h"
#include "core/StartOptions.h"
#include "core/TimeService.h"
#include "core/Upload.h"
#include "engine/Platform.h"
#include "net/RemoteDatabaseX.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

namespace {
constexpr Value kFullEvery = kDay / 10, kLag = 10 * kSecond;
constexpr int kMostLags = 14;
constexpr double kLate = 39;  // seconds

// The application in the store that takes the place of this one. Empty: there is none.
std::string redirectIn(const DataEngine& i, FieldView gameSettings) {
  std::string id =
      gameSettings["googlePlayRevControl"][i.options.link.activeGoogleInternalID]["redirect"].text();
  std::ranges::replace(id, '#', '.');
  auto isPlain = [](char c) {
    return std::isalnum(static_cast<unsigned char>(c)) || c == '.' || c == '_' || c == '-';
  };
  // "com#shop#game" becomes "com.shop.game", while an id with a slash in it counts as none.
  return std::ranges::all_of(id, isPlain) ? id : "";
}
}  // namespace

Sync::Sync(DataEngine& i) : SyncMarks(i.d.db), i_(i) {}

// --- Heartbeats

RoutineOf<Sync::Outcome> Sync::heartbeatInit() {
  while (true) {
    markAll();  // nobody knows what the last session could not send any more
    auto outcome = co_await send(service::heartbeatInit);
    // Only a refusal is tried again, after one interval; the other outcomes are for the caller to
    // handle.
    if (outcome != Outcome::refused) co_return outcome;
    co_await seconds(i_.options.heartbeatInterval);
  }
}

RoutineOf<Sync::Outcome> Sync::heartbeat() { return send(service::heartbeat); }

// Goods whose amounts went with the last accepted heartbeat are compared with those amounts. For
// other goods, or without a price, the server is up to date only if nothing is marked.
bool Sync::isKnown(const Cost& price) const {
  bool needsMarks = price.lots().empty();
  for (const Lot& lot : price.lots()) {
    auto told = told_.find(lot.good);
    if (told == told_.end())
      needsMarks = true;
    else if (told->second < lot.amount)
      return false;
  }
  return !needsMarks || marked() == Marks{};
}

RoutineOf<bool> Sync::beInStep(Cost price) {
  if (isKnown(price)) co_return true;
  auto outcome = co_await heartbeat();
  co_return goesOn(outcome);
}

// A refused or stopped heartbeat still lets the caller go on.
bool Sync::goesOn(Outcome outcome) {
  if (outcome == Outcome::resync) resyncWanted();
  if (outcome == Outcome::unknown) signInWanted();
  return outcome != Outcome::resync && outcome != Outcome::unknown;
}

RoutineOf<Sync::Outcome> Sync::send(const Service& service) {
  // One heartbeat at a time: a second caller waits here, and takes its marks only when the first
  // is done.
  co_await until([this] { return inFlight_ == 0; });
  Busy inFlight(inFlight_);
  waited_ = 0;
  late_ = kLate;
  auto outcome = std::make_shared<Outcome>(Outcome::stopped);
  auto waiting = std::make_shared<int>();  // until the answer is handled, or none is to come
  // The request holds the only strong pointer, so this one expires when the request is dropped,
  // with or without an answer. The outcome then still reads stopped if no answer was handled.
  std::weak_ptr<int> answered = waiting;
  i_.t.update();
  {
    // Marks and requests are taken together, before the body is built. What comes in later belongs
    // to the next heartbeat.
    News news{take(), std::exchange(atOnce_, {}), {}, i_.platform.clock.utc()};
    for (const Good* good :
         {&good::money, &good::material, &good::timeSand, &good::civilizationRes, &good::gem})
      news.amounts[good] = i_.goods.held(*good);
    isUrgent_ = false;
    BSONObject body{{"playerData", playerUpload(i_, news.marks)},
                    {"brotherhoodData", brotherhoodUpload(i_, news.marks)}};
    Value honor = i_.goods.held(good::honor);
    i_.r.answer(service, [this, outcome, honor, news = std::move(news)](const BSONObject& answer, Handled) {
      // The server counts the honour, but does not know
      // what has come and gone since it was asked.
      Value change = i_.goods.held(good::honor) - honor;
      *outcome = receive(answer, news);
      // If honour was 100 when asked and is 130 now, and the server answers 105, the player ends
      // with 135.
      if (*outcome == Outcome::answered && change != 0) numberAt(i_.d.db, good::honor.path).IncNumber(change);
    });
    i_.r.request(service, std::move(body), {.holds = std::move(waiting)});
  }
  co_await until([&] { return answered.expired(); });
  co_return *outcome;
}

Sync::Outcome Sync::receive(FieldView answer, const News& sent) {
  // Refusals restart the interval too, so they are not repeated at once unless something urgent is
  // waiting.
  i_.d.timer = 0;
  if (answer.HasField("needResync")) {
    i_.platform.log.info("$$$$$$$$$$$$$$$$$$$$$$ 老设备登录，需要重新登录拉取数据 ");
    return Outcome::resync;
  }
  if (answer["request"] != "success") {
    putBack(sent.marks);
    // Older requests go in front of those queued since, which keeps their order.
    atOnce_.insert(atOnce_.begin(), sent.atOnce.begin(), sent.atOnce.end());
    if (std::string redirect = redirectIn(i_, answer["newGameSettings"]); !redirect.empty()) {
      redirect_ = std::move(redirect);
      return Outcome::stopped;
    }
    bool isUnknown = Accounts::isUnknown(answer);
    if (!isUnknown || !i_.enableHeartbeat)
      i_.accounts.showErrorInfo(answer);  // in play the next way in says it
    return isUnknown ? Outcome::unknown : Outcome::refused;
  }
  told_ = sent.amounts;
  // These run before the answer is applied, so an answer that fails to apply doesn't hold them
  // back.
  for (const auto& request : sent.atOnce) request();
  try {
    applyHeartbeat(i_, answer);
    // Reckoned from the time of asking; the present time would count such a sleep as part of the
    // normal lead, and hasSlept would miss it.
    deviceAhead_ = sent.asked - i_.d.serverTime;  // the answer may have waited while the device slept
    return Outcome::answered;
  } catch (const std::exception& error) {
    i_.platform.log.fail(std::string("ExceptionHandler ") + error.what());
    return Outcome::refused;
  }
}

void Sync::periodUpdate(double dt) {
  if (inFlight_ > 0) {
    waited_ += dt;
    // One event is sent after 39 seconds, the next after 78, and so on, while the timer for the
    // next heartbeat stands still.
    if (waited_ <= late_) return;
    late_ += kLate;
    return i_.analytics.event("HeartbeatTimeout", "", "", truncWhole(waited_));
  }
  i_.d.timer += static_cast<float>(dt);
  if (!isDue() || !i_.r.globalStatus()) return;
  if (errorTimes_ > kMostLags && i_.options.allowTimeDetect) return i_.r.stop(i_.lng.getText("TimeLagError"));
  i_.platform.guard("milestones", [this] { tellMilestones(i_); });
  i_.platform.game().start([this]() -> Routine {
    auto outcome = co_await heartbeat();
    goesOn(outcome);
  });
}

bool Sync::isDue() const { return isUrgent_ || i_.d.timer >= i_.options.heartbeatInterval; }

std::string Sync::grandRedirectID() const {
  if (!redirect_.empty()) return redirect_;
  if (!hasAnswer()) return {};  // what the device has stored may have been taken back
  return redirectIn(i_, i_.d.db["gameSettings"]);
}

// --- The clock

void Sync::frameUpdate(double dt) {
  // The fraction is carried over: frames of 16.7 ms add 16, then 17, so the clock doesn't fall
  // behind.
  part_ += dt * 1000;
  Value whole = truncWhole(part_);
  part_ -= static_cast<double>(whole);
  i_.d.serverTime += whole;
  if (hasSlept() && waking_ == 0) i_.platform.game().start(wakeUp());
  if (save_.due(dt) && takeUnsaved()) i_.d.syncLocalDB();

  Field playerInfo = i_.d.db["playerInfo"];
  if (fullCheck_.due(dt) && i_.d.serverTime >= playerInfo["nextFullHearbeat"].GetNumber()) {
    // This only marks the data; the next heartbeat carries it. The due time is kept in the
    // player's tree.
    fullHeartbeat();
    playerInfo["nextFullHearbeat"] = i_.d.serverTime + kFullEvery;
  }
  int level = Level(playerInfo["prestige"].GetNumber()).number;
  if (playerInfo["prestigeLv"] != level) playerInfo["prestigeLv"] = level;
}

void Sync::setClock(Value serverTime) {
  // A lead of 10 seconds or more counts as a lag. periodUpdate acts on it from the fifteenth on.
  if (i_.d.serverTime >= safeAdd(serverTime, kLag))
    i_.platform.log.info("检测到时间加速，或网络严重延迟 次数", ++errorTimes_);
  // With a free clock, the later of the two times wins, so game time doesn't jump back.
  i_.t.setClock(i_.options.isClockFree ? std::max(i_.d.serverTime, serverTime) : serverTime);
}

bool Sync::hasSlept() const {
  // With a lead of 2 seconds at the last answer, a lead of more than 62 seconds now means that the
  // device slept.
  return hasAnswer() && i_.platform.clock.utc() - i_.d.serverTime > *deviceAhead_ + kMinute;
}

// The game's clock stood still while the device slept: what is begun now would be over too soon.
Routine Sync::wakeUp() {
  Busy waking(waking_);
  // The cover lasts until the routine ends: when an answer has set the lead anew, or heartbeats
  // are switched off.
  Waiting cover = i_.shell.wait();
  beatSoon();
  co_await until([this] { return !hasSlept() || !i_.enableHeartbeat; });
}

// --- What is told at once

void Sync::tellAtOnce(std::function<void()> request) {
  atOnce_.push_back(std::move(request));
  isUrgent_ = true;
}

void Sync::forgetSpendings() {
  atOnce_.clear();
  i_.ramSynckeys = {};
}

void Sync::updateGem(std::string syncKey, Value usedGem) {
  tellAtOnce([this, syncKey = std::move(syncKey), usedGem] {
    // The gems are read when the request leaves, but the key and the amount used are those of the
    // spending.
    BSONObject body{{"gem", i_.d.db["playerInfo"]["gem"]}, {"syncKey", syncKey}, {"usedGem", usedGem}};
    i_.r.request(service::updateGem, std::move(body));
  });
}

void Sync::uploadSyncData(std::string syncKey, BSONObject reduceData) {
  tellAtOnce([this, body = BSONObject{{"syncKey", syncKey}, {"reduceData", reduceData}}] {
    i_.r.request(service::uploadSyncData, body);
  });
}

void Sync::updateVIPPoints() {
  tellAtOnce([this] {
    FieldView points = i_.d.db["playerInfo"]["vip"]["currentPoints"];
    i_.r.request(service::updateVIPPoints, {{"currentPoints", points}});
  });
}

// Keys stay in memory until syncKeysStored, which removes only those listed here. A key added
// during the save therefore waits for the next one.
void Sync::storeSyncKeys() {
  storing_.clear();
  for (auto [key, time] : FieldView(i_.ramSynckeys)) {
    putAt(i_.d.db, "playerInfo.syncKeys.#", time, key);
    storing_.push_back(key);
  }
}

void Sync::syncKeysStored() {
  for (const std::string& key : storing_) i_.ramSynckeys.RemoveField(key);
  storing_.clear();
}

void Sync::trimSyncKeys() {
  Field playerInfo = i_.d.db["playerInfo"], spent = playerInfo["spentHonor"];
  for (const char* list : {"syncKeys", "handledMessages"}) {
    Field times = playerInfo[list];
    // Backwards, because a removal shifts the entries behind it. A key that still has a parcel is
    // kept however old it is.
    for (Value n = times.Count(); n-- > 0;)
      if (times[n].GetNumber() <= i_.d.serverTime - kDay && !playerInfo["parcels"].HasField(times[n].key()))
        times.RemoveAt(n);
  }
  // Runs after the keys are trimmed, so that an entry goes together with its key. Keys still in
  // memory protect theirs too.
  for (Value n = spent.Count(); n-- > 0;)
    if (std::string key = spent[n].key();
        !playerInfo["syncKeys"].HasField(key) && !i_.ramSynckeys.HasField(key))
      spent.RemoveAt(n);
}

bool Sync::isFirst(std::string_view id) {
  Field playerInfo = i_.d.db["playerInfo"];
  playerInfo.AddField("handledMessages", DataTree::obj());
  Field handled = playerInfo["handledMessages"];
  bool isFirst = !handled.HasField(id);
  handled[id] = i_.d.serverTime;
  return isFirst;
}
