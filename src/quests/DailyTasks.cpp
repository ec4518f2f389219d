/*
 * Keeps the daily tasks: their counts, who may do them, and their chests. Records lie in
 * playerInfo.dailyTask and rules in gameSettings.dailyTask, both under the task ID. frame starts a
 * new day when it is due, count raises the numbers as the player does things, and accessTo,
 * isReady and claimRewards build on one another to decide and pay. Changes to the records are
 * followed by a call to i_.sync.
 */
#include "quests/DailyTasks.h"

#include "core/Analytics.h"
#include "core/Chest.h"
#include "core/Format.h"
#include "core/Goods.h"
#include "core/Loot.h"
#include "core/Membership.h"
#include "core/Path.h"
#include "core/Period.h"
#include "core/Sync.h"
#include "core/VIP.h"
#include "engine/Platform.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

namespace {

constexpr std::string_view kDailyRewards = "task13";  // among the quests

BSONObject newRecord() { return {{"current", 0}, {"rewarded", false}}; }

}  // namespace

// Gives task1 to task19. An ID without rules may be among them, since accessTo turns it away.
std::vector<std::string> DailyTasks::all() {
  std::vector<std::string> ids;
  for (int n = 1; n <= 19; ++n) ids.push_back("task" + std::to_string(n));
  return ids;
}

FieldView DailyTasks::settings(const std::string& taskID) const {
  return FieldView(i_.d.db)["gameSettings"]["dailyTask"][taskID];
}
FieldView DailyTasks::record(const std::string& taskID) const {
  return FieldView(i_.d.db)["playerInfo"]["dailyTask"][taskID];
}

// --- The day

Value DailyTasks::nextDay() const { return i_.d.db["playerInfo"]["dailyNoticeUntil"].GetNumber(); }

// The new day comes first, because it clears the records; membership is then counted again in the
// same frame.
void DailyTasks::frame() {
  beginDay();
  constexpr const char* kInBrotherhood = "task8";
  // The comparison with 1 keeps this from writing and syncing on every frame.
  if (isPlayerInBrotherhood(i_) && current(kInBrotherhood) != 1) setDailyTaskNumber(kInBrotherhood, 1);
}

void DailyTasks::beginDay() {
  // Until the stored time is reached, nothing happens.
  if (i_.d.serverTime < nextDay()) return;
  Field playerInfo = i_.d.db["playerInfo"];
  // Counts from now and not from the old time, so a player who was away for three days gets one
  // new day and not three.
  playerInfo["dailyNoticeUntil"] = i_.d.serverTime + Period::day;
  // Clears counts and claimed marks alike; a chest that was ready but not claimed is lost.
  for (const std::string& taskID : all()) putAt(playerInfo, "dailyTask.#", newRecord(), taskID);
  i_.sync.setDailyTaskData();
  // Sets a mark and adds nothing up: pay left from the day before does not double.
  putAt(i_.d.db, "tasks.#.assigned", 1, kDailyRewards);
  i_.sync.setTask(kDailyRewards);
  i_.goods.incVIPPoints(1);
}

// --- Counting

void DailyTasks::count(const Worth& worth, Value amount) {
  // Not everything that is counted belongs to a daily task.
  if (worth.dailyTask.empty()) return;
  std::string taskID(worth.dailyTask);
  // Worth that does not add sets the number to 1, whatever the amount.
  worth.how == Worth::adds ? incDailyTaskNumber(taskID, amount) : setDailyTaskNumber(taskID, 1);
}

void DailyTasks::incDailyTaskNumber(const std::string& taskID, Value inc) {
  setDailyTaskNumber(taskID, safeAdd(current(taskID), inc));
}

// What nobody has counted before begins with nothing.
void DailyTasks::setDailyTaskNumber(const std::string& taskID, Value nr) {
  if (record(taskID))
    i_.d.db["playerInfo"]["dailyTask"][taskID]["current"] = nr;
  else
    putAt(i_.d.db, "playerInfo.dailyTask.#", newRecord(), taskID);
  i_.sync.setDailyTaskData();
}

// --- Who may

DailyTasks::Access DailyTasks::accessTo(const std::string& taskID) const {
  FieldView rules = settings(taskID), player = i_.d.db;
  // No rule or no record: the default Access, as for a task the player is not to see.
  if (!rules || !record(taskID)) return {};
  Access access{.state = Access::open, .isForVIP = rules.HasField("unlockVIP")};
  // Changes access and returns it, so that a refusal and its reason leave in one step.
  auto lock = [&](std::string need) {
    access.state = Access::locked;
    access.need = std::move(need);
    return access;
  };

  if (access.isForVIP) {
    Value level = getVIPLevel(player), needed = rules["unlockVIP"].GetNumber();
    // At VIP level 3 a task for level 4 is shown locked, and one for level 5 gets the default
    // Access. One for level 3 goes on to the unlock rule, which has to be met as well.
    if (needed > level + 1) return {};
    if (needed > level) return lock("VIP Lv. " + std::to_string(needed));
  }
  std::string unlock = rules["unlock"].str();
  bool isMember = isPlayerInBrotherhood(i_);
  if (unlock == "any") return access;
  // Members of a brotherhood do not get this task even as a locked one.
  if (unlock == "nobro") return isMember ? Access() : access;
  if (unlock == "inbro") return isMember ? access : lock(i_.lng.getText("BtnBrotherhood"));
  // Any other rule is the name of a setting.
  FieldView palaceLv = player["gameSettings"]["pvpControl"][unlock];
  // The setting must exist and its name must have this ending, as its value is taken for a palace
  // level.
  if (!palaceLv || !unlock.ends_with("UnlockPalaceLv")) {
    // accessTo is asked again and again; the set lets each unknown rule be logged just once.
    if (reported_.insert(unlock).second) i_.platform.log.fail("未知task解锁类型 " + unlock);
    return {};
  }
  if (player["buildings"]["palaceLv"] >= palaceLv.GetNumber()) return access;
  return lock(i_.lng.getText("TownHallLv") + std::to_string(palaceLv.GetNumber()));
}

// --- Chests

bool DailyTasks::isReady(const std::string& taskID) const {
  // Access is asked first, so a task without a record is not ready, whatever its numbers say.
  return accessTo(taskID).state == Access::open && !isRewarded(taskID) && current(taskID) >= target(taskID);
}

bool DailyTasks::claimRewards(const std::string& taskID) {
  // Asked again here, so a second press after the first has paid grants nothing.
  if (!isReady(taskID)) return false;
  // Marked and synced before the chest is opened, so the task no longer counts as ready while the
  // reward is being granted.
  i_.d.db["playerInfo"]["dailyTask"][taskID]["rewarded"] = true;
  i_.sync.setDailyTaskData();
  i_.goods.grant(i_.loot().open(chest::dailyTask), "dailyTask", Goods::Telling::popup,
                 chest::dailyTask.picture);
  return true;
}

bool DailyTasks::hasDailyRewards() const { return i_.d.db["tasks"][kDailyRewards]["assigned"] == 1; }

// "Tasks" and "tasks" are two entries: the amounts come from the first, the assigned mark from the
// second.
FieldView DailyTasks::dailyRewards() const { return FieldView(i_.d.db)["Tasks"][kDailyRewards]; }

bool DailyTasks::getDailyRewards() {
  if (!hasDailyRewards()) return false;
  // The mark is cleared before anything is paid, so a further call returns false.
  Field(i_.d.db)["tasks"][kDailyRewards]["assigned"] = 0;
  i_.sync.setTask(kDailyRewards);
  Value exp = dailyRewards()["expGained"].GetNumber(), timeSand = dailyRewards()["timeSand"].GetNumber(),
        gem = dailyRewards()["gem"].GetNumber();
  // What really finds room, for the message: of 500 time sand with room for 300, withoutRoom names
  // 200 and 300 remain. It has to be worked out before gain, which fills that room.
  Value stored = timeSand;
  for (const Lot& lost : i_.goods.withoutRoom({{&good::timeSand, "", timeSand}})) stored -= lost.amount;
  i_.goods.gain({{&good::exp, "", exp}, {&good::timeSand, "", timeSand}, {&good::gem, "", gem}}, "daily",
                Goods::Telling::lost);
  std::string received =
      i_.lng.getText("DailyRewardHint", {std::to_string(exp), std::to_string(stored), std::to_string(gem)});
  addToList(received, "VIP x1", i_.lng);
  i_.shell.toast(std::move(received), "green");
  i_.goods.incVIPPoints(1);
  i_.d.syncLocalDB();
  i_.analytics.event("DailyRewardGem", "", "", gem);
  i_.analytics.event("DailyRewardExp", "", "", exp);
  // Reports the full amount, not the part that was stored.
  i_.analytics.event("DailyRewardTimesand", "", "", timeSand);
  return true;
}

// Covers the daily pay too, so it can be true without any finished task.
bool DailyTasks::anyReady() const {
  return hasDailyRewards() ||
         std::ranges::any_of(all(), [this](const std::string& id) { return isReady(id); });
}
