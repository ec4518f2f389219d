/*
 * Holds the lessons as one table, built once, and the rules for choosing a step from it. A lesson
 * has steps, and may have an aim, steps that follow it, and a need that sends the player to
 * another lesson or makes him wait. GuideRules asks for the need first, then for a step by
 * Lesson::at, and for Lesson::outro once the aim is reached. The conditions only read the game's
 * data and what can be seen at the moment; it is act and begins that change the game.
 */
#include "guide/Lessons.h"

#include "army/Training.h"
#include "battle/BattleRules.h"
#include "city/City.h"
#include "core/Format.h"
#include "core/Goods.h"
#include "core/KingKind.h"
#include "core/ScrollKind.h"
#include "core/Units.h"
#include "guide/GuideRules.h"
#include "inventory/Activation.h"
#include "inventory/InventoryRules.h"
#include "quests/QuestRules.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

namespace {

constexpr std::string_view kSwordsmen = "heavyInfantry";
constexpr std::string_view kGotIt = "GotItBtn", kNext = "NextBtn";

bool isDone(const DataEngine& i, std::string_view task) {
  // Compares by order, so a state that comes after done in the enum counts as done, too.
  return i.quests.tasks.stateOf(task) >= Tasks::State::done;
}

// --- What has to be there first

// A building that stands: else the lesson of how to get one, or the one that is being built.
Need standing(const DataEngine& i, const BuildingKind& kind) {
  // Only barrack and camp are told apart here; whatever else is asked for gets "task6", the lesson
  // of the bank. A call with a further kind needs its own case.
  if (i.city.count(kind) == 0)
    return {.lesson = kind == kind::barrack ? kFirstBuilding : kind == kind::camp ? "task1" : "task6"};
  auto all = i.city.buildings();
  // One on level 0 is counted but does not stand yet. If there is no better one, the need names
  // the building as work to wait for.
  bool isThere =
      std::ranges::any_of(all, [&](const Building& one) { return one.kind() == kind && one.lv() > 0; });
  return isThere ? Need() : Need{.work = kind.name};
}

bool isNeeded(const Need& need) { return !need.lesson.empty() || need.good || !need.work.empty(); }

// What time brings: gold takes a bank.
Need toPay(const DataEngine& i, const Cost& cost) {
  // The first missing good that time brings decides. Goods other than money, material and time
  // sand are passed over, so an empty need does not mean that the cost can be paid.
  for (const Lot& lot : i.goods.missing(cost)) {
    if (lot.good == &good::money)
      if (Need bank = standing(i, kind::bank); isNeeded(bank)) return bank;
    if (lot.good == &good::money || lot.good == &good::material || lot.good == &good::timeSand)
      return {.good = lot.good};
  }
  return {};
}

// Asks in the order in which the player can act: the barrack, then a camp if population is
// missing, then the price. If a camp stands and population is still missing, toPay passes over it
// and looks at the other goods.
Need forTroops(const Moment& moment) {
  const DataEngine& i = moment.i;
  if (Need barrack = standing(i, kind::barrack); isNeeded(barrack)) return barrack;
  Cost price = trainPrice(i, kCityArmy, kSwordsmen);
  for (const Lot& lot : i.goods.missing(price))
    if (lot.good == &good::population)
      if (Need camp = standing(i, kind::camp); isNeeded(camp)) return camp;
  return toPay(i, price);
}

bool hasTroops(const DataEngine& i) {
  return std::ranges::any_of(kUnitTypes,
                             [&](std::string_view type) { return i.goods.held(good::unit, type) > 0; });
}

Need forBattle(const Moment& moment) {
  const DataEngine& i = moment.i;
  if (!hasTroops(i)) return {.lesson = "task2"};
  // An opponent who is still there has been found already, so the price of a search matters only
  // when he is gone.
  return i.battle.search.isStillThere() ? Need() : toPay(i, attack::normal.searchPrice(i));
}

bool hasRewards(const DataEngine& i) {
  return std::ranges::any_of(i.quests.tasks.getAvaiableQuests(),
                             [&](const Quest* quest) { return i.quests.tasks.isQuestFinished(quest->key); });
}

Need forPalace(const Moment& moment) {
  const DataEngine& i = moment.i;
  Building palace = i.city.find(kind::palace);
  // An upgrade that is already running comes before all else; otherwise the cost of the level
  // after the present one would be asked for.
  if (palace.isUpgrading()) return {.work = kind::palace.name};
  Cost cost = i.city.requirements(kind::palace, palace.lv() + 1);
  // Time does not bring player levels: he claims finished quests if there are any, and else is
  // sent to fight. This is looked at before the goods, so he isn't made to wait for gold first.
  for (const Lot& lot : i.goods.missing(cost))
    if (lot.good == &good::playerLevel) return {.lesson = hasRewards(i) ? "rewards" : "task4"};
  if (Need pay = toPay(i, cost); isNeeded(pay)) return pay;
  // With a free place for an upgrade nothing is in the way. Without one, the first building found
  // upgrading is what he waits for.
  if (i.city.getBuildingUpgradeQuota() > 0) return {};
  for (const Building& one : i.city.buildings())
    if (one.isUpgrading()) return {.work = one.kind().name};
  return {};
}

// --- Scrolls

// The one that the player can get furthest with: he can activate it, or lacks least. Empty: he has none.
std::string firstScroll(const DataEngine& i) {
  std::string best;
  // Read only once best is set, so its starting value never counts as a result.
  size_t fewest = 0;
  FieldView db = i.d.db;
  for (const ScrollKind& kind : kScrollKinds)
    for (auto [id, scroll] : db[kind.section]) {
      std::string unit = db[kind.table][id]["unlockUnit"].str();
      // A scroll he doesn't hold, or one for a unit that is not unlocked, is no candidate, however
      // little it lacks.
      if (!scroll.IsObject() || i.inventory.held(id).amount < 1 || !i.units.isUnitUnlocked(unit)) continue;
      Refusal why = i.inventory.whyNotActivate(id);
      // Missing goods can still be got; a refusal for another reason rules the scroll out.
      if (why && why.reason != Refusal::missing) continue;
      // On a tie the earlier one stays. If three scrolls lack 3, 1 and 1 goods, the second is
      // chosen.
      if (!best.empty() && why.lacks.size() >= fewest) continue;
      best = id;
      fewest = why.lacks.size();
    }
  return best;
}

std::string pageOfFirstScroll(const DataEngine& i) {
  FieldView db = i.d.db;
  std::string scroll = firstScroll(i);
  if (scroll.empty()) return {};
  std::string unit = db[scrollKindOf(scroll).table][scroll]["unlockUnit"].str();
  // Must match the landmark's name letter by letter, as in "Scrolls heavyInfantry" of "task5".
  // Without a scroll the result is empty, and stepOf passes over the step.
  return "Scrolls " + db["Units"][unit]["unitType"].str();
}

bool hasActivated(const DataEngine& i) {
  for (const ScrollKind& kind : kScrollKinds)
    for (auto [id, scroll] : FieldView(i.d.db)[kind.section])
      if (scroll["power"] > 0 || kActivation.isRunning(scroll)) return true;
  return false;
}

// Whether he knows what his last attack has brought, or threw the report away.
bool hasReadReport(const DataEngine& i) {
  // "n32" is the step that explains the report. Without any report of an attack there is nothing
  // left to read, so that counts as read, too; otherwise the loot lesson would wait for a report
  // that is gone.
  return i.guide.isFinished("n32") || i.battle.reports(Report::attacker).empty();
}

bool hasFought(const DataEngine& i) {
  FieldView battles = i.d.db["battles"];
  return battles["battleCount"] > 0 || battles["aiBattleCount"] > 0;
}

// The report comes when the battle is over. Time brings gold and sand, too; what else is missing can be bought.
Need forScroll(const Moment& moment) {
  // While the battle runs there is no report to lead to, so this comes before any question of
  // scrolls.
  if (moment.i.d.db["battles"]["matchBattling"].b()) return {.work = "RunningBattle"};
  // The cost is looked at only when the scroll's needs are on the screen. Asked for earlier, a
  // missing good would replace the steps that lead there with a mere wait.
  if (!moment.sees("ScrollNeeds")) return {};
  std::string scroll = firstScroll(moment.i);
  return scroll.empty() ? Need() : toPay(moment.i, moment.i.inventory.activationCost(scroll));
}

bool isActivatable(const DataEngine& i) {
  std::string scroll = firstScroll(i);
  return !scroll.empty() && !i.inventory.whyNotActivate(scroll);
}

// --- What words leave open

std::array<std::string, 2> priceOfPalace(const DataEngine& i) {
  // The second name stays empty, as words always passes two to the text.
  return {getNumberText(kind::palace.level(i.d.db, 1)["buildMaterial"].GetNumber(), i.lng)};
}

std::array<std::string, 2> kingsPages(const DataEngine& i) {
  return {i.lng.getText(king::policy.text), i.lng.getText(king::equipment.text)};
}

// --- Lessons that are alike

template <const BuildingKind& kind, int number = 1>
bool has(const DataEngine& i) {
  // A building that is still under way counts, too, so the lesson is reached as soon as it has
  // been placed. "task8" asks for 2 factories and is not reached with one.
  return i.city.count(kind) >= number;
}

template <const BuildingKind& kind>
Need toBuild(const Moment& moment) {
  // Level 1 is what a new building is built to, so its requirements are the price of building.
  return toPay(moment.i, moment.i.city.requirements(kind, 1));
}

// The ground, the shop, and the place that was chosen; then the guide line, and what else follows.
template <const BuildingKind& kind, int number = 1>
Lesson building(std::string_view task, std::array<std::string_view, 4> index, std::string_view words,
                std::vector<Step> after = {}) {
  std::string name(kind.name);
  // The guide line goes to the front, so that a later step wins when both can be shown. In "task1"
  // the camp stays lit as long as its level is 0, and only then comes the guide line.
  after.insert(after.begin(), {.index = index[3], .place = "GuideLine"});
  return {.name = task,
          .steps = {{.index = index[0], .place = "Ground", .words = words},
                    {.index = index[1], .place = "BtnBuild " + name},
                    {.index = index[2], .place = "Sure " + name},
                    {.index = "n3a", .place = "Astray", .drags = true}},
          .reached = has<kind, number>,
          .after = std::move(after),
          .need = toBuild<kind>,
          .kind = &kind};
}

// From the main screen to the attack. What is said of the ways to fight differs.
Lesson battle(std::string_view task, std::vector<Step> steps) {
  // The common steps follow the caller's own, since a later step has precedence. "TimeoutRematch"
  // is last for that reason: once the opponent is gone and "BtnMatch" can be seen, it replaces the
  // plain steps before it.
  steps.insert(
      steps.end(),
      {{.index = "n10a", .place = "MatchBattle", .words = "N10ATitle"},
       {.index = "n25", .place = "Opponent", .words = "Notice25", .answer = kGotIt},
       {.index = "n26", .place = "Victory", .words = "Notice26", .answer = kGotIt},
       {.index = "n27", .place = "BtnAttack", .words = "Notice27", .answer = "BtnBattle!", .presses = true},
       {.index = "n10a", .place = "BtnMatch", .words = "TimeoutRematch", .when = [](const Moment& m) {
          return !m.i.battle.search.isStillThere();
        }}});
  // "task3" and "task4" share this aim. Whoever has "task4" done is past both and goes on to the
  // loot, whichever of the two he was in.
  return {.name = task,
          .steps = std::move(steps),
          .reached = [](const DataEngine& i) { return isDone(i, "task4"); },
          .next = kLoot,
          .need = forBattle};
}

// The order of steps is part of the rules: stepOf prefers later ones, and finishing one finishes
// those before it in its list. Flags go by index, not by lesson, so "n21" finished under "rewards"
// is finished in the last lesson as well. The named fields must be written in the order in which
// the struct declares them, or this won't compile.
std::vector<Lesson> makeLessons() {
  // clang-format off
  return {
      {.name = kPages,
       .steps = {
           {.index = "Tutorial1", .words = "Tutorial1", .answer = kNext},
           {.index = "Tutorial2", .words = "Tutorial2", .answer = kNext},
           {.index = "Tutorial3", .place = "Ground", .words = "Tutorial3"},
           {.index = "Tutorial4", .place = "Row Palace", .words = "Tutorial4", .answer = kNext},
           {.index = "Tutorial5", .place = "BtnBuild Palace", .words = "Tutorial5", .names = priceOfPalace},
           {.index = "Tutorial6", .place = "Sure Palace", .words = "Tutorial6"},
           {.index = "Tutorial7", .place = "Palace", .words = "Tutorial7", .answer = "BtnClaim",
            .when = [](const Moment& m) { return has<kind::palace>(m.i); },
            .act = [](DataEngine& i) { i.city.find(kind::palace).complete(); }},
           {.index = "Tutorial8", .words = "Tutorial8", .onFirstDay = "TutorialHand", .answer = "TutorialFinishBtn",
            .when = [](const Moment& m) { return m.i.city.find(kind::palace).lv() > 0; },
            .act = [](DataEngine& i) { i.guide.finishTutorial(); }}},
       .reached = [](const DataEngine& i) { return i.d.db["playerInfo"]["tutorialFinished"].b(); },
       .next = kFirstBuilding, .isForAll = true, .kind = &kind::palace},

      {.name = kFirstBuilding,
       .steps = {
           {.index = "n1", .place = "Ground", .words = "Notice1"},
           {.index = "n2", .place = "BtnBuild Barrack", .words = "BtnClick"},
           {.index = "n4", .place = "Barrack", .words = "Notice4", .answer = kGotIt, .drags = true,
            .when = [](const Moment& m) { return m.sees("Sure Barrack"); }},
           {.index = "n3", .place = "Sure Barrack"},
           {.index = "n3a", .place = "Astray", .drags = true}},
       .reached = has<kind::barrack>,
       .after = {{.index = "n5", .place = "GuideLine", .words = "Notice5"}},
       .need = toBuild<kind::barrack>, .kind = &kind::barrack},

      // It is lit until it stands: nobody can sleep in it before.
      building<kind::camp>("task1", {"n6", "n6a", "n6b", "n6c"}, "Notice6",
                           {{.index = "n6d", .place = "Camp", .waits = true,
                             .when = [](const Moment& m) { return m.i.city.find(kind::camp).lv() == 0; }}}),

      {.name = "task2",
       .steps = {
           {.index = "n7", .place = "Barrack", .words = "Notice7"},
           {.index = "n7a", .place = "BtnTrain Barrack"},
           {.index = "n7b", .place = "Train heavyInfantry"}},
       .reached = hasTroops, .next = "task3", .need = forTroops},

      battle("task3",
             {{.index = "n8", .place = "BtnBattle", .words = "Notice8"},
              {.index = "n9", .place = "Campaign", .words = "Notice9", .answer = kGotIt},
              {.index = "n10", .place = "MatchBattle", .words = "Notice10", .answer = kGotIt}}),
      battle("task4",
             {{.index = "n11", .place = "BtnBattle", .words = "Notice11"},
              {.index = "n12", .place = "MatchBattle", .words = "Notice12", .answer = kGotIt}}),

      {.name = kLoot,
       .steps = {
           {.index = "n28", .place = "BtnMsg", .words = "Notice28"},
           {.index = "n29", .place = "AttackReports"},
           {.index = "n29", .place = "AttackReport", .words = "Notice29"},
           {.index = "n32", .words = "Notice32", .answer = kGotIt,
            .when = [](const Moment& m) { return m.sees("Report"); }},
           {.index = "n30", .place = "BtnInventory", .words = "Notice30", .answer = "BtnInventory", .presses = true,
            .when = [](const Moment& m) { return hasReadReport(m.i) && hasScroll(m.i); }},
           {.index = "n31", .find = pageOfFirstScroll},
           {.index = "n31", .words = "Notice31", .find = firstScroll},
           {.index = "n33", .place = "ScrollNeeds", .words = "Notice33", .answer = kGotIt},
           {.index = "n33e", .place = "BtnBuy", .when = [](const Moment& m) { return !isActivatable(m.i); }},
           {.index = "n33a", .place = "BtnActivate", .when = [](const Moment& m) { return isActivatable(m.i); }}},
       .reached = [](const DataEngine& i) {
         bool isBattling = i.d.db["battles"]["matchBattling"].b();
         // Without hasFought, a player with neither reports nor scrolls would have reached the aim
         // before his first battle.
         bool hasNothingMore = hasFought(i) && hasReadReport(i) && !hasScroll(i);
         // An activated scroll is enough even if the report is unread, but a running battle holds
         // the aim back in both cases.
         return !isBattling && (hasActivated(i) || hasNothingMore);
       },
       .after = {
           {.index = "n33b", .place = "ScrollBonus", .words = "Notice33b", .answer = kGotIt},
           {.index = "n14a", .place = "GuideLine"}},
       .need = forScroll},

      {.name = "task5",
       .steps = {{.index = "n13", .place = "BtnInventory", .words = "Notice13"}},
       .reached = [](const DataEngine& i) { return isDone(i, "task5"); },
       .after = {
           {.index = "n14", .place = "Scrolls heavyInfantry", .words = "Notice14", .answer = kGotIt},
           {.index = "n14a", .place = "GuideLine"}}},

      building<kind::bank>("task6", {"n15", "n15a", "n15b", "n15c"}, "Notice15"),
      building<kind::treasury>("task7", {"n16", "n16a", "n16b", "n16c"}, "Notice16"),
      building<kind::factory, 2>("task8", {"n17", "n17a", "n17b", "n17c"}, "Notice17"),
      building<kind::warehouse>("task9", {"n18", "n18a", "n18b", "n18c"}, "Notice18"),
      building<kind::evolutionLab>("task10", {"n19", "n19a", "n19b", "n19c"}, "Notice19"),

      {.name = "task11",
       .steps = {
           {.index = "n20", .place = "Palace", .words = "Notice20"},
           {.index = "n20a", .place = "BtnUpgrade Palace"},
           {.index = "n20b", .place = "Upgrade Palace"}},
       .reached = [](const DataEngine& i) { return i.city.find(kind::palace).lv() >= 2; },
       .next = kLastLesson, .need = forPalace,
       // The palace needs its place among those that are under way.
       .begins = [](DataEngine& i) {
         if (Building lab = i.city.find(kind::evolutionLab); lab.isUpgrading()) lab.complete();
       }},
      // What a palace needs of its player.
      {.name = "rewards",
       .steps = {
           {.index = "n21", .place = "BtnMission", .words = "Notice21"},
           {.index = "n22", .place = "BtnClaim", .words = "Notice22"}}},

      {.name = kLastLesson,
       .steps = {
           {.index = "n21", .place = "BtnMission", .words = "Notice21"},
           {.index = "n22", .place = "BtnClaim", .words = "Notice22", .answer = kGotIt},
           {.index = "n23", .place = "DailyTitle", .words = "Notice23", .answer = kGotIt},
           {.index = "n24", .words = "Notice24", .answer = "FantasticBtn",
            .when = [](const Moment& m) { return m.i.guide.isFinished("n23"); }}}},

      {.name = kKing,
       .steps = {
           {.index = "n34", .place = "BtnMajesty", .words = "Notice34"},
           {.index = "n35", .place = "KingSlot", .words = "Notice35", .answer = kGotIt, .names = kingsPages},
           {.index = "n36", .place = "KingItems", .words = "Notice36", .answer = kGotIt},
           {.index = "n37", .place = "BtnChest", .words = "Notice37", .answer = kGotIt, .presses = true,
            .when = [](const Moment& m) { return m.i.guide.isFinished("n36"); }}},
       .isForAll = true},

      {.name = kWorldWar,
       .steps = {
           {.index = "n38", .place = "WorldWarCities", .words = "Notice38", .answer = kGotIt, .names = kingsPages},
           {.index = "n39", .place = "CityAtWar", .words = "Notice39", .answer = kGotIt}},
       .isForAll = true},
  };
  // clang-format on
}

// The last whose place can be seen, unless one before it is to be read first.
const Step* stepOf(const std::vector<Step>& steps, const Moment& moment) {
  // Say A, B and C stand in the list, and A and B can be seen. If none of them explains, the
  // result is B; if A explains and is unread, it is A. Null means that no step fits.
  const Step* last = nullptr;
  for (const Step& step : steps) {
    // An explanation is read once. Plain steps are not skipped when finished, because the player
    // may have to take the same way again.
    if (step.explains() && moment.i.guide.isFinished(step.index)) continue;
    if (step.when && !step.when(moment)) continue;
    // A step with neither a place nor a find function depends on its condition alone and can be
    // shown anywhere, as "Tutorial1" is.
    if (step.find || !step.place.empty()) {
      std::string place = step.landmark(moment.i);
      if (place.empty() || !moment.sees(place)) continue;
    }
    last = &step;
    // Stops so that later steps that can be seen, too, don't push aside an explanation he hasn't
    // read.
    if (step.explains()) break;
  }
  return last;
}

}  // namespace

bool hasScroll(const DataEngine& i) { return !firstScroll(i).empty(); }

const std::vector<Lesson>& allLessons() {
  // Built at the first call and never changed afterwards. GuideRules and the panel keep pointers
  // to lessons and steps and compare them by address, so the table must not be copied, rebuilt or
  // added to.
  static const std::vector<Lesson> kLessons = makeLessons();
  return kLessons;
}

const Lesson* findLesson(std::string_view name) {
  auto found = std::ranges::find(allLessons(), name, &Lesson::name);
  // Null for an unknown or empty name. That is how a chain ends: begin is then left with no
  // lesson.
  return found == allLessons().end() ? nullptr : &*found;
}

// A place can be hidden by what the player has opened. Then he is led back to the first one.
const Step* Lesson::at(const Moment& moment) const {
  const Step* step = stepOf(steps, moment);
  // The first step is returned even if its place can't be seen, and the panel looks for a way to
  // it. If the first one explains, null is returned, and now ends the lesson. The list must not be
  // empty, because front is read without a check.
  return step || steps.front().explains() ? step : &steps.front();
}

// Here there is no falling back to the first step: null tells now that nothing is left to show and
// the next lesson can begin.
const Step* Lesson::outro(const Moment& moment) const { return stepOf(after, moment); }
