/*
 * Lists the civilisations on one side and the details of the chosen one on the other. activeIndex_
 * ties the two together: a press on a row only changes it, and update() rebuilds the rows and
 * details from it. The fixed data comes from the table "Civilizations" and the player's progress
 * from "civilizations", both under the key "civilization" and the number. The rules of evolving
 * itself are left to Evolution.
 */
#include "city/CtlCivilizationUI.h"

#include "city/Evolution.h"
#include "core/Format.h"
#include "core/GemUsage.h"
#include "storage/Database.h"
#include "ui/Usable.h"

CtlCivilizationItem::CtlCivilizationItem(Parent parent) : Button(parent, {}, {}, {}, look::row) {
  breath_.add("still", 0, [](float) { return Pose(); });
  breath_.addEndless("evolving", 1.6f, [](float t) {
    // The scale is 1 at t = 0, 1.16 at t = 0.5 and 1 again at t = 1, so the endless motion has no
    // jump where it starts over.
    return Pose{.scale = 1 + 0.08f * (1 - std::cos(2 * std::numbers::pi_v<float> * t))};
  });
}

void CtlCivilizationItem::bind(const Shown& shown) {
  name_.set(Words::key("civilizationName" + shown.index));
  icon_.set(shown.picture);
  // Being evolved outweighs being locked: a picture is grey only if neither applies.
  icon_.grey = !shown.isOpen && !shown.evolved;
  evolved_.show(shown.evolved);
  face = icon_.grey ? look::unusable : look::row;
  breath_.play(shown.evolving ? "evolving" : "still");
  chosen_ = shown.chosen;
}

void CtlCivilizationItem::draw(Canvas& canvas) {
  Button::draw(canvas);
  if (chosen_) canvas.frame({0, 0, box().w, box().h}, look::accent, 4, look::round);
}

CtlCivilizationUI::CtlCivilizationUI(UIEngine& engine) : Panel(engine, "Civilization"_t) {
  desc_.down = Align::start;
  evolve_.action = [this] { evolve(i, activeIndex_); };
}

// With the one that comes next.
void CtlCivilizationUI::onShown() {
  activeIndex_ = getNextCivilizationID(i);
  // The rows have to be filled before the loop below can find the chosen one and bring it into
  // view.
  update();
  for (int n = 0; n < items_.count(); ++n)
    if (items_.row(n).chosen()) items_.startAt(items_.row(n));
}

void CtlCivilizationUI::update() {
  FieldView table = i.d.db["Civilizations"], records = i.d.db["civilizations"];
  items_.fill([&](auto& rows) {
    for (int n = 1; n <= kCivilizations; ++n) {
      std::string index = std::to_string(n), key = "civilization" + index;
      // A number without a row in the table is skipped, so a row's position in the list needn't be
      // its number less one.
      if (!table[key]) continue;
      rows.add([&](CtlCivilizationItem& item) {
        // index is copied, because the action runs long after this turn of the loop has ended.
        item.action = [this, index] { activeIndex_ = index; };
        item.bind({index, table[key]["civName"].str(), records[key]["curStat"] == 1,
                   records[key]["unlocked"] != 0, kEvolution.isRunning(records[key]), index == activeIndex_});
      });
    }
  });

  std::string key = "civilization" + activeIndex_;
  FieldView row = table[key], record = records[key];
  // Without table row or record the details stay as they were; only the list is new.
  if (!row || !record) return;
  bool isEvolved = record["curStat"] == 1, isEvolving = kEvolution.isRunning(record);
  icon_.set(row["civName"].str());
  name_.set(text("civilizationName" + activeIndex_));
  desc_.set(text("civilizationDesc" + activeIndex_) + (isEvolved ? getGreenText(' ' + text("Evolved")) : ""));

  cost_.show(!isEvolved && !isEvolving);
  cost_.set(evolutionCost(i, activeIndex_));
  // evolve_ follows cost_, which is hidden while the work runs. It shares its place with left_, so
  // this keeps them from being shown together.
  evolve_.show(cost_.on());
  setUsable(evolve_, whyNotEvolve(i, activeIndex_));

  evolving_.show(isEvolving);
  left_.show(isEvolving);
  left_.until(record["upgradeUntil"].GetNumber());
}

void CtlCivilizationUI::finishNow() {
  i.gemUsage.gemRequest("finishCivilizationUpgrading", "GemRequestCiv", {{"civilizationID", activeIndex_}});
}
