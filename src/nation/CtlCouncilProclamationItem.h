// A policy of the council: what it does, what it needs, and how long a mission still runs.
#pragma once

#include "engine/Button.h"
#include "nation/NationRules.h"
#include "ui/Countdown.h"
#include "ui/ListRow.h"

// Holds the number of one policy and lays its row out from both ends towards the middle: star and
// number at the left, the button column and the column of needs at the right, and the description
// in what remains. inside_ gives up a strip with each call, so the order of these fields is the
// layout.
class CtlCouncilProclamationItem : public ListRow {
 public:
  explicit CtlCouncilProclamationItem(Parent parent) : ListRow(parent, 88) {}

  void bind(int policy) { policy_ = policy; }
  std::string caption() const override { return desc_.caption(); }

 protected:
  void update() override;

 private:
  std::string getCouncilPolicyDesc() const;
  void activePolicy();
  void switchToMission();

  int policy_ = 1;
  Room inside_ = Place::inside({12, 8, 12, 8});
  Image star_{this, "star", inside_.left({34, 34})};
  Text index_{this, {}, inside_.left(34), look::centred(look::heading)};
  // activate_, active_ and mission_ lie in this one place, so no two of them can be shown together
  // without overlapping.
  Place act_ = inside_.right(170);
  Button activate_{this, "BtnActivate"_t, [this] { activePolicy(); }, act_.middle({0, look::line}),
                   look::yes};
  Text active_{this, "PolicyActivatedHint"_t, act_, look::centred(look::in(look::yes, look::heading))};
  Button mission_{this, "Mission"_t, [this] { switchToMission(); }, act_.middle({0, look::line})};
  Room need_ = inside_.right(170);
  Image sign_{this, {}, need_.right({28, 28})};
  Text needed_{this, {}, need_.rest(), look::atEnd(look::small)};
  Countdown left_{this, Countdown::clock, need_.rest(), look::atEnd(look::heading)};
  Text desc_{this, {}, inside_.rest()};
};
