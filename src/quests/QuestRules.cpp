/*
 * Links the three parts that reward what the player does: take() hands each deed to the day's
 * goals, the missions and the quests in turn, and frame() lets each of them work.
 */
#include "quests/QuestRules.h"

#include "city/City.h"
#include "engine/Platform.h"

QuestRules::QuestRules(DataEngine& i) : Feature(i, "quests") {
  i.deeds.done.connect([this](const Done& done) { take(done); });
  i.city.changed.connect([this](const BuildingChange&) { tasks.checkSoon(); });
}

void QuestRules::start() {
  tasks.start();
  missions.start();
}

void QuestRules::frame(double dt) {
  i_.platform.guard("the day", [this] { daily.frame(); });
  i_.platform.guard("missions", [this] { missions.frame(); });
  tasks.frame(dt);
}

void QuestRules::take(const Done& done) {
  for (const Worth& worth : kWorths) {
    // The loop goes on after a match, because a deed may have several rows in kWorths and each one
    // counts.
    if (worth.deed != done.deed) continue;
    i_.platform.guard("daily task", [&] { daily.count(worth, done.amount); });
    i_.platform.guard("mission points", [&] { missions.count(worth, done); });
  }
  i_.platform.guard("quest", [&] { tasks.finishTask(done.deed); });
  tasks.checkSoon();
}
