// A mission in which the player takes part: his points, and what the phases pay.
#pragma once

#include "engine/Button.h"
#include "quests/QuestRules.h"
#include "ui/Bar.h"
#include "ui/Countdown.h"
#include "ui/IconAmount.h"
#include "ui/ListRow.h"

// One mission in the list. It holds a pointer to its kind and no copy of points or phases, which
// update reads again.
class CtlMissionItem : public ListRow {
 public:
  explicit CtlMissionItem(Parent parent) : ListRow(parent, 136) {}

  // Keeps the address, so the kind has to outlive the row. The row shows its data with the next
  // update.
  void bind(const MissionKind& kind) { kind_ = &kind; }
  std::string caption() const override { return title_.caption(); }

 protected:
  void update() override;

 private:
  std::string getMissionTitle() const;

  // Null until bind; update then does nothing.
  const MissionKind* kind_ = nullptr;
  Room inside_ = Place::inside({12, 8, 12, 8});
  Room act_ = inside_.right(190);
  Countdown countdown_{this, Countdown::readable, act_.top(26), look::centred(look::heading)};
  // Dereferences kind_, so the row must be bound before the button can be pressed.
  Button claim_{this, "BtnClaim"_t, [this] { i.quests.missions.claimMissionRewards(*kind_); },
                act_.rest().middle({0, look::line}), look::yes};
  Room head_ = inside_.top(28);
  Text points_{this, {}, head_.right(150), look::heading};
  Text title_{this, {}, head_.rest(), look::heading};
  Text content_{this, {}, inside_.top(24), look::small};
  // Cut off the bottom before process_ takes the rest of the room.
  Place rewards_ = inside_.bottom(30);
  Bar process_{this, inside_.rest()};
  std::array<IconAmount, 3> phases_{IconAmount(this, {}, rewards_.column(0, 3)),
                                    IconAmount(this, {}, rewards_.column(1, 3)),
                                    IconAmount(this, {}, rewards_.column(2, 3))};
};
