/*
 * Keeps the king's chests in the player's record, from earning through preparing to opening. A
 * chest enters by add() if a slot is free, prepare() starts its time, and frame() or a gem
 * purchase makes it ready through getReady(). open() then grants its rewards, or for the special
 * chest opens a panel, while beginTapping() takes that one out of the list. One preparation runs
 * at a time, and its chest is noted by its place in the list.
 */
#include "king/KingChests.h"

#include "core/BuffManager.h"
#include "core/ByLevel.h"
#include "core/GemPrices.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "core/Loot.h"
#include "core/NotYet.h"
#include "core/Sync.h"
#include "core/VIP.h"
#include "storage/Database.h"

class CtlSpecialChestClaim;

namespace {

constexpr TimedWork kPreparing{"openingChest", "openingChestUntil", &SyncMarks::setKingData};

// What a new day resets. The chests themselves are not among it, so those still waiting stay.
constexpr Period kToday{
    .until = "nextChestReset",
    .fresh = R"({"campaignChestGot":false, "matchChestGot":false, "worldWarChestGot":false,
    "shareChestGot":false, "specialChestGot":false, "campaignChestOpened":false, "matchChestOpened":false,
    "worldWarChestOpened":false, "specialChestOpened":false})"};

// What brings a chest, and the text that tells so.
struct Way {
  std::string_view kind, text;
};
// The order in which the texts appear on the free slots.
constexpr Way kWays[] = {{"campaign", "ChestCampaignUnlock"},
                         {"match", "ChestMatchUnlock"},
                         {"worldWar", "ChestWWUnlock"},
                         {"share", "ChestShareUnlock"},
                         {"special", "ChestSpecialUnlock"}};

std::string typeOf(std::string_view kind) { return std::string(kind) + "Chest"; }

}  // namespace

KingChests::KingChests(DataEngine& i) : i_(i) {
  i.gemUsage.add(
      {.mode = "openChest",
       .valid =
           [this](FieldView info) {
             // The end time noted with the request must still be the current one. Otherwise a late
             // confirmation could pay for another preparation that has since begun in the same
             // place.
             return isPreparing(info["slotIndex"].GetNumber()) && info["until"] == preparingUntil();
           },
       .price = [this](FieldView) { return calcTimeToGem(i_, kPreparing.left(i_, record())); },
       .effect =
           [this](FieldView info) {
             // Has to come first: open() refuses a chest that isn't ready, and refuses any while a
             // preparation runs.
             getReady();
             open(info["slotIndex"].GetNumber());
           },
       .event =
           [](FieldView info) {
             return GemPurchase::Event{"gemOpenChest", std::to_string(info["slotIndex"].GetNumber()), 1};
           }});
}

FieldView KingChests::record() const { return FieldView(i_.d.db)["playerInfo"]["king"]["chest"]; }
Field KingChests::record() { return i_.d.db["playerInfo"]["king"]["chest"]; }
FieldView KingChests::settings() const { return FieldView(i_.d.db)["gameSettings"]["dailyChestControl"]; }

// --- Slots

Slots KingChests::slots() const {
  FieldView db = i_.d.db;
  return {settings()["slotUnlockCondition"], db["buildings"]["palaceLv"].GetNumber(), getVIPLevel(db)};
}

void KingChests::start() {
  countSlots();
  for (Value id = 0; id < list().Count(); ++id) i_.badges.isChestReadyToOpen |= isReady(id);
}

void KingChests::countSlots() {
  if (!settings() || !FieldView(i_.d.db)["playerInfo"]["king"]["chest"]) return;
  // Written before the gifts, because hasFreeSlot() compares against it.
  record()["unlockedSlot"] = slots().open;
  if (kToday.renew(record(), i_.d.serverTime)) {
    // Gifts stop when the slots are full, and the rest is not kept: of 3 gifts with 1 free slot, 1
    // is added.
    Value gifts = byLevel(settings()["slotUnlockCondition"], "v", getVIPLevel(i_.d.db)).GetNumber();
    while (gifts-- > 0 && hasFreeSlot()) add("vip");
  }
  i_.sync.setKingData();
  i_.d.syncLocalDB();
}

// --- Earning

bool KingChests::isEarned(std::string_view kind) const { return record()[typeOf(kind) + "Got"].b(); }

bool KingChests::hasFreeSlot() const { return record()["unlockedSlot"] > list().Count(); }

void KingChests::add(std::string_view kind) {
  if (!hasFreeSlot() || isEarned(kind)) return;
  const std::string type = typeOf(kind);
  // The time goes into the chest's own entry, and prepare() reads it from there.
  BSONObject chest{{"openTime", settings()[type]["openTime"]}, {"type", type}, {"canActivate", false}};
  if (kind == "special")
    for (const char* field : {"lastSeconds", "maxClickPerSecond", "maxItemRound", "maxKingAdvantageRound"})
      chest[field] = settings()[type][field];
  record()["slotData"].Add(chest);
  // VIP chests leave no such mark, so isEarned() doesn't stop the second gift of a day.
  if (kind != "vip") record()[type + "Got"] = true;
  i_.badges.newChestAdded = true;
  i_.sync.setKingData();
}

void KingChests::earn(std::string_view kind) {
  add(kind);
  // Tried after each earning, so a special chest that found no free slot gets another chance with
  // the next call that day. add() prevents a second one.
  if (isEarned("match") && isEarned("campaign") && isEarned("worldWar")) add("special");
}

std::vector<std::string_view> KingChests::waysToMore() const {
  std::vector<std::string_view> ways;
  for (const Way& way : kWays)
    if (!isEarned(way.kind) && (canShare || way.kind != "share")) ways.push_back(way.text);
  return ways;
}

// --- Preparing and opening

Value KingChests::preparingUntil() const {
  return kPreparing.isRunning(record()) ? record()[kPreparing.until].GetNumber() : 0;
}

Refusal KingChests::whyWait() const {
  const Value until = preparingUntil();
  return until ? notYet(i_, until, "ChestIsWaiting") : Refusal();
}

Refusal KingChests::prepare(Value id) {
  if (!list()[id] || isReady(id)) return {Refusal::gone};
  if (Refusal why = whyWait()) return why;
  // 0 is also a valid place, so this field alone doesn't tell whether something is being prepared;
  // isPreparing() asks for the running time as well.
  record()["openingChestID"] = id;
  kPreparing.start(i_, record(), list()[id]["openTime"].GetNumber());
  i_.d.syncLocalDB();
  return {};
}

void KingChests::frame() {
  // Comes before the check for a finished chest, so that a new day is handled even when nothing is
  // being prepared.
  if (!kToday.read(record(), i_.d.serverTime)) countSlots();
  if (!kPreparing.isDue(i_, record())) return;
  getReady();
  i_.badges.isChestReadyToOpen = true;
  i_.d.syncLocalDB();
}

void KingChests::getReady() {
  // Finds the chest through openingChestID, so this must happen before the field is set back to 0.
  Field chest = record()["slotData"][record()["openingChestID"].GetNumber()];
  if (chest) chest["canActivate"] = true;
  kPreparing.stop(i_, record());
  record()["openingChestID"] = 0;
}

void KingChests::gemRequestOpen(Value id) {
  i_.gemUsage.gemRequest("openChest", "OpenChestConfirm", {{"slotIndex", id}, {"until", preparingUntil()}});
}

Refusal KingChests::open(Value id) {
  if (!isReady(id)) return {Refusal::gone};
  // Applies to ready chests too. Removing one moves the places behind it, and openingChestID would
  // then point to a different chest.
  if (Refusal why = whyWait()) return why;
  if (isSpecial(id)) {
    // The special chest stays in its slot here; beginTapping() removes it.
    i_.shell.open<CtlSpecialChestClaim>(id);
  } else {
    // Read before remove(), after which this place holds the next chest or none.
    const std::string type = list()[id]["type"].str();
    BSONObject rewards = i_.loot().open(type == "vipChest" ? chest::vip : chest::earned);
    // The chest goes, and what was in it comes, with one save.
    remove(id);
    i_.goods.grant(rewards, "openChest", Goods::Telling::popup, type);
  }
  i_.goods.afterPayment([this] { opened(); });
  return {};
}

BSONObject KingChests::beginTapping(Value id) {
  if (!isReady(id) || !isSpecial(id)) return {};
  // Worked out while the chest is still in the list, since its entry holds the limits for tapping.
  BSONObject rewards = special(list()[id]);
  remove(id);
  i_.d.syncLocalDB();
  return rewards;
}

void KingChests::remove(Value id) {
  // Later chests move down by one: without the chest at 1, the one at 2 becomes 1. An id held from
  // before is then out of date.
  record()["slotData"].RemoveAt(id);
  i_.sync.setKingData();
}

BSONObject KingChests::special(FieldView chest) const {
  FieldView gold = FieldView(i_.d.db)["gameSettings"]["betControl"]["goldControl"];
  // At least 1, so that a missing palace level still looks up the first level.
  Value palaceLv = std::max<Value>(1, i_.d.db["buildings"]["palaceLv"].GetNumber());
  // A table value of 1000 gives 330, to which the casino buffs are then applied.
  double third = 0.33 * static_cast<double>(byLevel(gold, "", palaceLv).GetNumber());
  return i_.loot().generateSpecialChestRewards(chest, i_.bm.getCasinoResourceFinal(roundEven(third)));
}
