/*
 * Keeps the one lesson the player is in and records which steps he has finished. Events of the
 * game, the guide line and start choose the lesson; now then moves it on when its aim is reached
 * and says which step to show, and answered and pressed report back what the player did. Steps are
 * kept as flags in the player's data, while pages are remembered only in memory until the next
 * start. A quarter-second check also finishes steps whose aim was met without the guide.
 */
#include "guide/GuideRules.h"

#include "battle/BattleRules.h"
#include "city/City.h"
#include "core/Analytics.h"
#include "inventory/InventoryRules.h"
#include "nation/NationRules.h"
#include "storage/Database.h"

namespace {

constexpr std::string_view kFirstStep = "n3";  // opens the tasks

bool isPage(std::string_view step) { return step.starts_with("Tutorial"); }
// "n5" becomes "n5Finished", the field under "notice" in the player's data.
std::string flagOf(std::string_view step) { return std::string(step) + "Finished"; }

bool hasBuilt(const DataEngine& i) {
  auto all = i.city.buildings();
  // One building besides the palace is not enough; it takes two.
  return std::ranges::count_if(all, [](const Building& one) { return one.kind() != kind::palace; }) > 1;
}

}  // namespace

GuideRules::GuideRules(DataEngine& i) : Feature(i, "guide") {
  // Unlike the scroll and news lessons below, this one takes the place of a lesson that is
  // running, though not of the pages.
  i.battle.attacks.credited.connect([this](const Report&) { beginOnce(kLoot, "n28"); });
  i.inventory.scrollShown.connect([this] {
    if (!lesson_ && hasScroll(i_)) beginOnce(kLoot, "n31");
  });
  i.nation.news.seen.connect([this] {
    if (!lesson_) beginOnce(kWorldWar, "n38");
  });
  i.city.changed.connect([this](const BuildingChange& change) {
    if (change.kind != kind::palace) return;
    if (hasPages() && change.what == BuildingChange::created)
      i_.analytics.event("tutorialBuildTownHall", "", "", 0);
    if (change.what == BuildingChange::reached && isKingThere()) beginOnce(kKing, "n34");
  });
}

void GuideRules::start() {
  lesson_ = nullptr;
  read_.clear();
  page_ = 1;
  Field playerInfo = i_.d.db["playerInfo"];
  if (!playerInfo["notice"].IsObject()) playerInfo["notice"] = BSONObject::obj();
  if (!playerInfo["tutorialFinished"].b()) {
    // Without a palace the pages begin. A palace with the flag still unset means that they are
    // behind him, so the tutorial is closed here and the first building follows.
    if (!i_.city.find(kind::palace)) return begin(kPages);
    finishTutorial();
    begin(kFirstBuilding);
  }
  if (isKingThere()) beginOnce(kKing, "n34");
}

void GuideRules::frame(double dt) {
  if (check_.due(dt)) checkAims();
}

// --- Lessons

bool GuideRules::isFirstDay() const {
  return i_.d.serverTime - i_.d.db["playerInfo"]["createTime"].GetNumber() < kDay;
}

bool GuideRules::isKingThere() const {
  FieldView db = i_.d.db;
  return db["buildings"]["palaceLv"] >=
         db["gameSettings"]["pvpControl"]["kingshipUnlockPalaceLv"].GetNumber();
}

bool GuideRules::hasPages() const { return lesson_ && lesson_->name == kPages; }

void GuideRules::begin(std::string_view name) {
  lesson_ = findLesson(name);
  // After the first day only lessons for all can begin. Any other name leaves no lesson at all,
  // even if one was running.
  if (lesson_ && !lesson_->isForAll && !isFirstDay()) lesson_ = nullptr;
  if (lesson_ && lesson_->begins) lesson_->begins(i_);
}

void GuideRules::beginOnce(std::string_view lesson, std::string_view step) {
  if (!hasPages() && !isFinished(step)) begin(lesson);
}

bool GuideRules::lead(std::string_view task) {
  lesson_ = nullptr;
  if (!isFirstDay()) return false;
  if (!task.empty()) {
    begin(task);
  } else if (!isFinished(kFirstStep)) {
    begin(kFirstBuilding);
  } else if (!isFinished("n24")) {
    begin(kLastLesson);
  }
  // Here a lesson whose aim is already met is dropped at once, so the guide line shows neither its
  // outro nor the one after it.
  if (lesson_ && lesson_->reached && lesson_->reached(i_)) lesson_ = nullptr;
  return lesson_;
}

void GuideRules::finishTutorial() {
  i_.d.db["playerInfo"]["tutorialFinished"] = true;
  i_.d.syncLocalDB();
  i_.analytics.event("tutorialFinished", "", "", 0);
}

// --- Steps

GuideRules::Shown GuideRules::now(const Moment& moment) {
  // Goes on through reached lessons until one has an outro to show or is still open. A next name
  // that no lesson bears gives null and ends the loop.
  while (lesson_ && lesson_->reached && lesson_->reached(i_)) {
    if (const Step* outro = lesson_->outro(moment)) return {lesson_, outro};
    begin(lesson_->next);
  }
  const Lesson* lesson = lesson_;
  // Follows needs without touching lesson_, so the player comes back by himself once they are met.
  // With no troops and no barrack, "task3" leads to "task2", and that one to the first building.
  while (lesson) {
    Need need = lesson->need ? lesson->need(moment) : Need();
    if (need.good || !need.work.empty()) return {lesson, nullptr, need};
    if (need.lesson.empty()) break;
    lesson = findLesson(need.lesson);
  }
  const Step* step = lesson ? lesson->at(moment) : nullptr;
  if (!step) lesson_ = nullptr;
  return {lesson, step};
}

void GuideRules::tellShown(const Step& step) {
  // The page number is the last character, "Tutorial4" giving 4, so pages must keep to one digit.
  if (isPage(step.index)) return tellPage(step.index.back() - '0');
  i_.analytics.event("Notice" + std::string(step.index.substr(1)), "Start", step.index, 0);
}

// Who closes the shop is led back to a page that he knows.
void GuideRules::tellPage(int page) {
  if (page <= page_) return;
  page_ = page;
  i_.analytics.event("tutorialNext" + std::to_string(page), "", "", page);
}

void GuideRules::answered(const Step& step) {
  if (isPage(step.index))
    read_.insert(step.index);
  else
    finishUpTo(step);
  // The act may begin or end a lesson, so the one before it is kept for comparison. A lesson with
  // an aim is not ended here; now moves it on when the aim is reached.
  const Lesson* lesson = lesson_;
  if (step.act) step.act(i_);
  bool isLast = lesson && lesson == lesson_ && lesson->after.empty() && &step == &lesson->steps.back();
  if (isLast && !lesson->reached) lesson_ = nullptr;
}

// "Sure" is only a try: the building says whether it stands.
void GuideRules::pressed(const Step& step) {
  if (!isPage(step.index) && step.index != kFirstStep) finishUpTo(step);
}

bool GuideRules::isFinished(std::string_view step) const {
  return isPage(step) ? read_.contains(step) : i_.d.db["playerInfo"]["notice"][flagOf(step)].b();
}

bool GuideRules::setFinished(std::string_view step) {
  if (isFinished(step)) return false;
  i_.d.db["playerInfo"]["notice"][flagOf(step)] = true;
  i_.d.syncLocalDB();
  return true;
}

void GuideRules::finish(std::string_view step) {
  if (!setFinished(step)) return;
  i_.analytics.event("Notice" + std::string(step.substr(1)), "Finish", step, 0);
}

// What comes before it in its lesson has been passed, too.
void GuideRules::finishUpTo(const Step& step) {
  for (const Lesson& lesson : allLessons())
    for (const auto* steps : {&lesson.steps, &lesson.after}) {
      // Compares addresses, because an index can occur more than once: "n29" stands twice in the
      // loot lesson. The step must therefore come from allLessons and not be a copy.
      auto isIt = [&](const Step& one) { return &one == &step; };
      auto found = std::ranges::find_if(*steps, isIt);
      if (found == steps->end()) continue;
      // Answering "n26" in "task4" finishes "n11", "n12", "n10a", "n25" and "n26".
      for (auto one = steps->begin(); one != std::next(found); ++one)
        if (one->index != kFirstStep) finish(one->index);
    }
}

// What a step asks for can be done without having seen it.
void GuideRules::checkAims() {
  if (!isFirstDay()) return endFirstDay();
  if (hasBuilt(i_)) finish(kFirstStep);
  for (const Lesson& lesson : allLessons())
    if (!lesson.isForAll && lesson.reached && lesson.reached(i_))
      for (const Step& step : lesson.steps) finish(step.index);
}

// Nobody is taught the first steps any more. What waits for their end can come, but he hasn't done them.
void GuideRules::endFirstDay() {
  if (lesson_ && !lesson_->isForAll) hide();
  // Uses setFinished, not finish, so that no "Finish" event is sent for steps he never did. Later
  // checks find the flags set and write nothing.
  for (const Lesson& lesson : allLessons()) {
    if (lesson.isForAll) continue;
    for (const auto* steps : {&lesson.steps, &lesson.after})
      for (const Step& step : *steps) setFinished(step.index);
  }
}
