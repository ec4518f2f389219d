// The ladder of honour: its stages with what each brings, and the groups to which they belong. The player's own are
// marked.
#pragma once

#include "engine/RowList.h"
#include "ui/IconAmount.h"
#include "ui/ListRow.h"
#include "ui/Panel.h"

struct HonorPlace {
  std::string picture;  // of the stage
  std::string title;    // of the group
};
HonorPlace getCurrentHonor(const DataEngine& i);

class CtlHonorStageItem : public ListRow {
 public:
  explicit CtlHonorStageItem(Parent parent) : ListRow(parent, 72) {}

  void bind(int index);

 private:
  Image icon_{this, {}, row.left({56, 56})};
  Place brings_ = row.right(370);
  Text range_{this, {}, row.rest(), look::heading};
  Room reward_ = brings_.row(0, 2, 0), limit_ = brings_.row(1, 2, 0);
  IconAmount rewardNr_{this, good::money.picture, reward_.right(130)},
      limitNr_{this, good::money.picture, limit_.right(130)};
  Text rewardTitle_{this, "HonorReward"_t, reward_.rest(), look::small},
      limitTitle_{this, "HonorLootLimit"_t, limit_.rest(), look::small};
};

class CtlHonorGroup : public ListRow {
 public:
  explicit CtlHonorGroup(Parent parent) : ListRow(parent, 66) {}

  void bind(int index);

 private:
  Place lines_ = Place::inside({12, 5, 12, 5});
  Text title_{this, {}, lines_.row(0, 2, 0), look::heading},
      range_{this, {}, lines_.row(1, 2, 0), look::small};
};

class CtlHonorStageUI : public Panel {
 public:
  explicit CtlHonorStageUI(UIEngine& u) : Panel(u, "HonorStage"_t) {
    stages_.keepsPlace = groups_.keepsPlace = true;  // it begins at the player's own
  }

 protected:
  void onShown() override;

 private:
  RowList<CtlHonorGroup> groups_{this, page.left(220)};
  RowList<CtlHonorStageItem> stages_{this, page.rest()};
};
