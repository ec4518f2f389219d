// A quest in the list: what is to be done, what it pays, and where the player gets on with it.
#pragma once

#include "engine/Button.h"
#include "engine/Stack.h"
#include "quests/QuestRules.h"
#include "ui/IconAmount.h"
#include "ui/Landmark.h"
#include "ui/ListRow.h"

class CtlQuestItem : public ListRow {
 public:
  explicit CtlQuestItem(Parent parent) : ListRow(parent, 118) {}

  void bind(const Quest& quest);
  std::string caption() const override { return title_.caption(); }

 protected:
  void update() override;

 private:
  Quest quest_;
  Room inside_{Place::inside({12, 6, 12, 6}), 4};
  Place act_ = inside_.right({190, look::line});
  Stack rewards_{this, Stack::down, inside_.right(110), 2};
  IconAmount rewardExp_{&rewards_, good::exp.picture, {0, 0, 110, 34}},
      rewardTimeSand_{&rewards_, good::timeSand.picture, {0, 0, 110, 34}},
      rewardGem_{&rewards_, good::gem.picture, {0, 0, 110, 34}};
  Text title_{this, {}, inside_.top(28), look::heading};
  Text hint_{this, {}, inside_.bottom(24), look::small};
  Text content_{this, {}, inside_.rest(), look::small};
  Button claim_{this, "BtnClaim"_t, [this] { i.quests.tasks.getReward(quest_.key); }, act_, look::yes};
  Landmark way_{&claim_};  // "BtnClaim", while there is something
  Button jump_{this, {}, [this] { u.open(quest_.kind->panel); }, act_};
};
