/*
 * Moves each quest through the states closed, open, done and rewarded, which are read from three
 * flags in the player's database rather than kept in memory. start() must run first, since it
 * reads the quests that the other methods go through. From then on frame() decides when
 * checkTasks() looks for quests to assign or finish, while finishTask() marks those that a deed
 * finishes. Collecting goes through claim(), which marks a quest and gathers its lots; its callers
 * then pay and save.
 */
#include "quests/Tasks.h"

#include "core/Analytics.h"
#include "core/Goods.h"
#include "core/Path.h"
#include "core/Sync.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

void Tasks::start() {
  quests_ = readQuests(i_);
  for (const Quest& quest : quests_) i_.badges.newTaskDone |= isQuestFinished(quest.key);
  checkTasks();
}

void Tasks::frame(double dt) {
  // Guide steps are looked at each second until they are over, the rest only when a check was
  // asked for. The flag is cleared only when check_ is due, so a request made between two checks
  // is kept.
  if (step_.due(dt) && !isGuideOver()) checkTasks(true);
  if (ask_.due(dt)) needUpdate_ = true;
  if (check_.due(dt) && std::exchange(needUpdate_, false)) checkTasks();
}

// The pointer leads into quests_ and ends with the next start().
const Quest* Tasks::find(std::string_view key) const {
  auto quest = std::ranges::find(quests_, key, &Quest::key);
  return quest == quests_.end() ? nullptr : &*quest;
}

// --- What becomes of a quest

Tasks::State Tasks::stateOf(std::string_view key) const {
  // The flags count in order: a quest with "done" at 1 but not "assigned" is still closed.
  FieldView record = FieldView(i_.d.db)["tasks"][key];
  if (record["assigned"] != 1) return State::closed;
  return record["done"] != 1 ? State::open : record["rewarded"] != 1 ? State::done : State::rewarded;
}

void Tasks::set(const Quest& quest, std::string_view flag) {
  numberAt(i_.d.db, "tasks.#." + std::string(flag), quest.key).SetNumber(1);
  i_.sync.setTask(quest.key);
}

// A quest without conditions in `opens` is assigned at the first check, as all_of holds for an
// empty list. One without `reached` is never finished here.
void Tasks::checkTasks(bool onlySteps) {
  FieldView player = i_.d.db;
  for (const Quest& quest : quests_) {
    if (onlySteps && !quest.kind->inOneCheck) continue;
    State state = stateOf(quest.key);
    if (state == State::closed &&
        std::ranges::all_of(quest.opens, [&](const Condition& one) { return one.holds(player); })) {
      set(quest, "assigned");
      if (quest.kind->isTold) i_.analytics.event("TaskAssign" + quest.key, "Assign", quest.key, 1);
      needUpdate_ = true;  // it can have been reached before
      // finishTask() may have marked it done while it was closed; only now can it be collected.
      if (isQuestFinished(quest.key)) i_.badges.newTaskDone = true;
      // Reading the state again lets a guide step be assigned and done in one pass. For other
      // kinds it stays closed here, and they wait for the next check.
      if (quest.kind->inOneCheck) state = stateOf(quest.key);
    }
    if (state == State::open && quest.reached && quest.reached->holds(player)) {
      set(quest, "done");
      i_.badges.newTaskDone = true;
      i_.analytics.event("TaskFinish" + quest.key, "Finish", quest.key, 1);
    }
  }
}

void Tasks::finishTask(Deed deed) {
  for (const Quest& quest : quests_) {
    // Closed quests are marked too, so a deed done early isn't lost.
    if (quest.targetObj != deed.name || i_.d.db["tasks"][quest.key]["done"] == 1) continue;
    set(quest, "done");
    if (isQuestFinished(quest.key)) i_.badges.newTaskDone = true;
  }
}

// --- What the player sees

std::vector<const Quest*> Tasks::getAvaiableQuests() const {
  std::vector<const Quest*> finished, open;
  std::map<const QuestKind*, size_t> shown;
  for (const Quest& quest : quests_) {
    State state = stateOf(quest.key);
    if (state == State::done) finished.push_back(&quest);
    // Only open quests raise the count of their kind: with `most` at 2 the counts 0 and 1 pass,
    // and the third quest is left out.
    if (state == State::open && shown[quest.kind]++ < quest.kind->most) open.push_back(&quest);
  }
  finished.insert(finished.end(), open.begin(), open.end());
  return finished;
}

bool Tasks::isGuideOver() const {
  return std::ranges::none_of(quests_, [this](const Quest& quest) {
    // Relies on the order of State: closed and open come before done. A finished step needn't be
    // collected for the guide to be over.
    return quest.kind->inOneCheck && stateOf(quest.key) < State::done;
  });
}

const Quest* Tasks::getAvaiableGuideTask() const {
  for (const Quest& quest : quests_)
    if (quest.kind->inOneCheck && stateOf(quest.key) == State::open) return &quest;
  return nullptr;
}

const Quest* Tasks::getAvaiableQuestsNotice() const {
  std::map<const QuestKind*, const Quest*> first;
  // emplace keeps the first open quest of a kind, so the draw is among kinds: one with ten open
  // quests has a single entry, like one with a single quest.
  for (const Quest& quest : quests_)
    if (stateOf(quest.key) == State::open) first.emplace(quest.kind, &quest);
  if (first.empty()) return nullptr;
  return std::next(first.begin(), i_.random.below(std::ssize(first)))->second;
}

// --- Rewards

// The mark comes first, and the reward in the same step: whatever is saved holds both or neither.
bool Tasks::claim(const Quest& quest, std::vector<Lot>& rewards) {
  // Once "rewarded" is set this test fails, so a second claim adds nothing.
  if (!isQuestFinished(quest.key)) return false;
  set(quest, "rewarded");
  rewards.insert(rewards.end(), {{&good::exp, "", quest.expGained},
                                 {&good::gem, "", quest.gem},
                                 {&good::timeSand, "", quest.timeSand}});
  i_.analytics.event("TaskRewarded" + quest.key, "Rewarded", quest.key, 1);
  if (quest.gem >= 10) i_.analytics.event("GemFromTask", "0", quest.key, quest.gem);
  return true;
}

bool Tasks::getReward(const std::string& key) {
  const Quest* quest = find(key);
  std::vector<Lot> rewards;
  if (!quest || !claim(*quest, rewards)) return false;
  i_.goods.gain(rewards, "task");
  i_.d.syncLocalDB();
  checkSoon();
  return true;
}

int Tasks::getAllRewards() {
  std::vector<Lot> rewards;
  // The predicate does the claiming, once for each quest, and all lots end in one list for a
  // single gain.
  auto claimed = static_cast<int>(
      std::ranges::count_if(quests_, [&](const Quest& quest) { return claim(quest, rewards); }));
  if (claimed == 0) return 0;
  i_.goods.gain(rewards, "task");
  i_.d.syncLocalDB();
  checkTasks();
  return claimed;
}
