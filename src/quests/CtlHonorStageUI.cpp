/*
 * Fills the two lists of the honour ladder, stages and groups, from gameSettings.honorControl.
 * Both kinds of row lie in the same table, numbered from 1, and a prefix tells them apart. The
 * player's own stage and group follow from the honour he holds, and getCurrentHonor gives other
 * panels the same result as a picture and a title.
 */
#include "quests/CtlHonorStageUI.h"

#include "combat/Estimates.h"
#include "core/ByLevel.h"
#include "core/Format.h"
#include "core/Goods.h"
#include "storage/Database.h"

namespace {

constexpr std::string_view kStage = "", kGroup = "group";

FieldView rowOf(const DataEngine& i, std::string_view prefix, int index) {
  return byLevel(i.d.db["gameSettings"]["honorControl"], prefix, index);
}

// Counts up from row 1 until one is missing, so the numbers must have no gap: with rows 1, 2, 3
// and 5 the result is 3.
int countOf(const DataEngine& i, std::string_view prefix) {
  int count = 0;
  while (rowOf(i, prefix, count + 1)) ++count;
  return count;
}

// The last one has no end.
std::string getSection(const DataEngine& i, std::string_view prefix, int index) {
  // A row with min 100 and max 199 gives "100 - 199" if another follows, else "100+".
  FieldView row = rowOf(i, prefix, index);
  std::string min = row["min"].Print();
  return rowOf(i, prefix, index + 1) ? min + " - " + row["max"].Print() : min + '+';
}

int currentStage(const DataEngine& i) {
  return getHonorStageNr(i.d.db["gameSettings"], i.goods.held(good::honor));
}
int currentGroup(const DataEngine& i) {
  return getHonorGroupNr(i.d.db["gameSettings"], i.goods.held(good::honor));
}

std::string getHonorStageIcon(int index) { return "Honor" + std::to_string(index); }
std::string getHonorGroupTitle(const DataEngine& i, int index) {
  return i.lng.getText("HonorGroup" + std::to_string(index));
}

}  // namespace

HonorPlace getCurrentHonor(const DataEngine& i) {
  return {getHonorStageIcon(currentStage(i)), getHonorGroupTitle(i, currentGroup(i))};
}

void CtlHonorStageItem::bind(int index) {
  FieldView stage = rowOf(i, kStage, index);
  chosen = index == currentStage(i);
  icon_.set(getHonorStageIcon(index));
  range_.set(getSection(i, kStage, index));
  rewardNr_.set(stage["reward"].GetNumber());
  limitNr_.set(stage["limit"].GetNumber());
}

void CtlHonorGroup::bind(int index) {
  chosen = index == currentGroup(i);
  title_.set(getHonorGroupTitle(i, index));
  range_.set(getSection(i, kGroup, index));
}

void CtlHonorStageUI::onShown() {
  // The list counts its rows from 0, the settings from 1.
  groups_.fill(countOf(i, kGroup), [](CtlHonorGroup& row, int n) { row.bind(n + 1); });
  stages_.fill(countOf(i, kStage), [](CtlHonorStageItem& row, int n) { row.bind(n + 1); });
  // Stage 5 is row 4. A stage beyond the filled rows leaves the list where it is.
  int own = currentStage(i) - 1;
  if (own < stages_.count()) stages_.startAt(stages_.row(own));
}
