/*
 * Turns the rows of the table "Tasks" into quests and words their titles and descriptions.
 * readQuests() looks up each row's category in questKinds(), and the `read` function found there
 * sets when the quest opens and when it is reached; if it throws, the quest is left out. The Quest
 * keeps a pointer to its kind, through which getQuestText() later picks the text and the names to
 * fill in.
 */
#include <charconv>

#include "battle/BattleRules.h"
#include "core/BuildingKind.h"
#include "core/Format.h"
#include "core/Goods.h"
#include "core/ScrollKind.h"
#include "core/ScrollPower.h"
#include "core/Units.h"
#include "engine/Platform.h"
#include "quests/Quest.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

class CtlBattleEntranceUI;
class CtlCivilizationUI;
class CtlCouncilUI;
class CtlInventoryUI;
class CtlResearchUI;

namespace {

using Names = QuestKind::Names;

// For names that must exist: the throw reaches readQuests(), which drops the quest. step() calls
// findCounter() itself for its target, because there an unknown name is allowed.
const Counter& counter(const std::string& name) {
  if (const Counter* found = findCounter(name)) return *found;
  throw std::runtime_error("there is no counter " + name);
}

// --- Conditions

// The first steps follow each other. They count buildings where others look at their level.
void step(Quest& quest, FieldView) {
  int number = std::stoi(quest.key.substr(std::string_view("task").size()));
  if (number == 1) {
    quest.opens = {counter("palaceLv").atLeast(1), Counter{"playerInfo.notice.n3Finished"}.atLeast(1)};
  } else {
    // task5 opens once task4 is both assigned and done, so a gap in the numbers would hold up the
    // steps after it.
    std::string before = "tasks.task" + std::to_string(number - 1);
    quest.opens = {Counter{before + ".assigned"}.is(1), Counter{before + ".done"}.is(1)};
  }
  std::string name = quest.targetObj;
  // A targetObj of "barrackLv" is looked up as "barrackNr", while "palaceLv" stays as it is.
  if (name.ends_with("Lv") && name != "palaceLv") name.replace(name.size() - 2, 2, "Nr");
  if (const Counter* found = findCounter(name)) quest.reached = found->atLeast(quest.targetLv);
}

// It opens at exactly that number: who is already past it has no use for it.
void exactly(Quest& quest, FieldView) {
  quest.opens = {counter(quest.unlockObj).is(quest.unlockLv)};
  quest.reached = counter(quest.targetObj).atLeast(quest.targetLv);
}

void building(Quest& quest, FieldView tables) {
  exactly(quest, tables);
  // readQuests() has already set the kind's text, "QuestUpgrade". A target that counts buildings
  // replaces it, so that getQuestText() asks for "QuestBuildName" and "QuestBuildDesc".
  if (quest.targetObj.ends_with("Nr")) quest.text = "QuestBuild";
}

void atLeast(Quest& quest, FieldView) {
  quest.opens = {counter(quest.unlockObj).atLeast(quest.unlockLv)};
  quest.reached = counter(quest.targetObj).atLeast(quest.targetLv);
}

// No `reached` is set, so no counter can finish these quests; that is left to the deeds that
// QuestRules passes on.
void byDeed(Quest& quest, FieldView) { quest.opens = {counter(quest.unlockObj).atLeast(quest.unlockLv)}; }

void civilization(Quest& quest, FieldView) {
  quest.opens = {counter("civUnlocked" + std::to_string(quest.unlockLv)).is(1)};
  quest.reached = counter("civStat" + quest.targetObj).is(1);
}

std::string scrollOf(const Quest& quest) {
  return (quest.kind->category == "scrolls" ? "scroll" : "compoundScroll") + quest.targetObj;
}

// While its unit is the one that the player trains, until the scroll has that quality.
void scroll(Quest& quest, FieldView tables) {
  std::string id = scrollOf(quest);
  FieldView row = tables[scrollKindOf(id).table][id];
  if (!row) throw std::runtime_error("there is no " + id);
  // With "any" no condition is set, so nothing holds the quest back. Otherwise the scroll's row
  // must name the same unit, or the quest is left out.
  if (quest.unlockObj != "any") {
    if (row["unlockUnit"] != quest.unlockObj) throw std::runtime_error(id + " is not for " + quest.unlockObj);
    FieldView unit = tables["Units"].at(quest.unlockObj);
    quest.opens = {
        Counter{"units." + unit["unitType"].str() + ".unitPhase"}.is(unit["unitPhase"].GetNumber())};
  }
  // targetLv counts qualities from 1, and the scroll's power must exceed the most that the quality
  // below allows. A targetLv of 3 has index 2, so the one below is 1 and the power needed is
  // kScrollQualities[1].most + 1. A targetLv of 1 gives -1, for which there is no entry, and a
  // power of 0 is enough.
  auto below = std::clamp<Value>(quest.targetLv - 2, -1, std::ssize(kScrollQualities) - 1);
  Value power = below < 0 ? 0 : kScrollQualities[static_cast<size_t>(below)].most + 1;
  quest.reached = Counter{std::string(scrollKindOf(id).section) + '.' + id + ".power"}.atLeast(power);
}

// --- Words

Names buildingNames(const DataEngine& i, const Quest& quest) {
  // Cuts off the "Lv" or "Nr": "barrackLv" and "barrackNr" both give "barrack". If no building has
  // that key, the names stay empty and getQuestText() pads them.
  std::string key = quest.targetObj.substr(0, quest.targetObj.size() - 2);
  for (const BuildingKind* kind : allBuildingKinds())
    if (kind->key() == key) return {i.lng.getText(kind->name), std::to_string(quest.targetLv)};
  return {};
}

Names civilizationNames(const DataEngine& i, const Quest& quest) {
  return {i.lng.getText("civilizationName" + quest.targetObj)};
}

Names scrollNames(const DataEngine& i, const Quest& quest) {
  std::string id = scrollOf(quest);
  const Good& good = isCompound(id) ? good::compoundScroll : good::scroll;
  // From a level that starts at 1 to an index that starts at 0: a targetLv of 3 gives
  // kQualities[2], and values outside the range take the nearest one.
  auto quality = static_cast<size_t>(std::clamp<Value>(quest.targetLv, 1, std::ssize(kQualities)) - 1);
  return {i.goods.getShowName({&good, id, 1}), i.lng.getText("Quality" + std::string(kQualities[quality]))};
}

// A server's own texts name the unit that the scroll is for.
Names scrollAndUnit(const DataEngine& i, const Quest& quest) {
  const std::string id = scrollOf(quest);
  FieldView row = i.d.db[scrollKindOf(id).table][id];
  return {scrollNames(i, quest).front(), i.lng.getText(row["unlockUnit"].str())};
}

Names battleNames(const DataEngine& i, const Quest& quest) {
  static const std::map<std::string, const char*> kModes = {{"matchBattleCount", "MatchBattle"},
                                                            {"campaignBattleCount", "Campaign"},
                                                            {"broBattleCount", "BroWar"},
                                                            {"wwBattleCount", "WorldWar"}};
  auto mode = kModes.find(quest.targetObj);
  // The number has to come first, because isNumberRed colours the first name. A counter without a
  // mode leaves the second place empty.
  return {std::to_string(quest.targetLv), mode == kModes.end() ? "" : i.lng.getText(mode->second)};
}

Names numberNames(const DataEngine& i, const Quest& quest) { return {getNumberText(quest.targetLv, i.lng)}; }

Names strategyNames(const DataEngine& i, const Quest& quest) {
  return {i.lng.getText(quest.targetObj + "Name"), i.lng.getText("Intelligence"),
          std::to_string(quest.targetLv)};
}

Refusal whyNotFight(const DataEngine& i) { return i.battle.attacks.whyNotEnter(); }

// --- The table

const std::vector<QuestKind>& questKinds() {
  // clang-format off
  static const std::vector<QuestKind> kKinds{
      {.category = "guide", .read = step, .inOneCheck = true},
      {.category = "scrolls", .read = scroll, .most = 1, .text = "QuestScroll", .names = scrollNames, .ownNames = scrollAndUnit,
       .isForUnit = true, .way = "BtnInventory", .panel = panelKey<CtlInventoryUI>()},
      {.category = "compoundScrolls", .read = scroll, .most = 1, .text = "QuestScroll", .names = scrollNames, .ownNames = scrollAndUnit,
       .isForUnit = true, .way = "BtnInventory", .panel = panelKey<CtlInventoryUI>()},
      {.category = "buildings", .read = building, .text = "QuestUpgrade", .names = buildingNames},
      {.category = "civilizations", .read = civilization, .text = "QuestCivilization", .names = civilizationNames,
       .way = "Civilization", .panel = panelKey<CtlCivilizationUI>()},
      {.category = "battles", .read = exactly, .text = "QuestBattle", .names = battleNames, .isNumberRed = true,
       .way = "BtnBattle", .panel = panelKey<CtlBattleEntranceUI>(), .whyNot = whyNotFight},
      {.category = "gloryMedals", .read = atLeast, .text = "QuestHonor", .names = numberNames,
       .way = "BtnBattle", .panel = panelKey<CtlBattleEntranceUI>(), .whyNot = whyNotFight},
      {.category = "strategy", .read = exactly, .text = "QuestStrategy", .names = strategyNames,
       .way = "Strategy", .panel = panelKey<CtlResearchUI>()},
      {.category = "interact", .read = atLeast, .text = "QuestDonation", .names = numberNames},
      {.category = "council", .read = byDeed, .isTold = false, .way = "BtnCouncil", .panel = panelKey<CtlCouncilUI>()},
  };
  // clang-format on
  return kKinds;
}

// The whole rest of the key has to be the number: "task41" gives 41, while "task4b" stops at the b
// and gives none.
std::optional<int> numberOf(const std::string& key) {
  constexpr std::string_view kTask = "task";
  int number = 0;
  const char* end = key.data() + key.size();
  bool isOne = key.starts_with(kTask) && std::from_chars(key.data() + kTask.size(), end, number).ptr == end;
  return isOne ? std::optional(number) : std::nullopt;
}

std::string getQuestText(const DataEngine& i, const Quest& quest, const char* what, bool isMarked) {
  const std::string own = quest.key + what;
  const bool hasOwn = i.lng.hasText(own);
  // The names must match the text they go into: a scroll quest's own text gets the unit in the
  // second place, where the general one gets the quality.
  const auto namesOf = hasOwn ? quest.kind->ownNames : quest.kind->names;
  Names names = namesOf ? namesOf(i, quest) : Names();
  if (isMarked)
    for (std::string& name : names)
      name = quest.kind->isNumberRed && &name == &names[0] ? getRedText(name) : getGreenText(name);
  // Three places are read below whatever the kind gave, so missing names become empty strings.
  names.resize(3);
  return i.lng.getText(hasOwn ? own : std::string(quest.text) + what, {names[0], names[1], names[2]});
}

}  // namespace

std::vector<Quest> readQuests(const DataEngine& i) {
  // Sorted by the number and not by the key: as text, "task10" would come before "task2".
  std::map<int, Quest> quests;
  FieldView tables = i.d.db;
  for (auto [key, row] : tables["Tasks"]) {
    auto number = numberOf(key);
    auto kind = std::ranges::find(questKinds(), row["category"].str(), &QuestKind::category);
    if (!number || kind == questKinds().end()) continue;
    Quest quest{.key = key,
                .kind = &*kind,
                .unlockObj = row["unlockObj"].str(),
                .targetObj = row["targetObj"].str(),
                .unlockLv = row["unlockLv"].GetNumber(),
                .targetLv = row["targetLv"].GetNumber(),
                .expGained = row["expGained"].GetNumber(),
                .timeSand = row["timeSand"].GetNumber(),
                .gem = row["gem"].GetNumber(),
                .text = kind->text};
    // A row that fails costs only its own quest; without this the throw would end the reading of
    // all the others.
    try {
      kind->read(quest, tables);
      quests[*number] = std::move(quest);
    } catch (const std::exception& error) {
      i.platform.log.fail(key + " is left out: " + error.what());
    }
  }
  std::vector<Quest> inOrder;
  for (auto& [number, quest] : quests) inOrder.push_back(std::move(quest));
  return inOrder;
}

std::string getQuestTitle(const DataEngine& i, const Quest& quest) {
  return getQuestText(i, quest, "Name", false);
}
// The names are coloured here, but not in a title.
std::string getQuestDesc(const DataEngine& i, const Quest& quest) {
  return getQuestText(i, quest, "Desc", true);
}
