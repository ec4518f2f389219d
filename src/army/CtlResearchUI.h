// What the player's scholars of war work on: strategies and spells.
#pragma once

#include "army/CtlMagicUI.h"
#include "engine/RowList.h"
#include "ui/Bar.h"
#include "ui/ListRow.h"
#include "ui/Lock.h"
#include "ui/Panel.h"
#include "ui/Requirement.h"
#include "ui/TabView.h"
#include "ui/WorkLeft.h"

// A strategy: how strong it is, and the next step of its research.
class CtlStrategyItem : public ListRow {
 public:
  explicit CtlStrategyItem(Parent parent) : ListRow(parent, 136) {}

  void bind(std::string_view strategy);

 protected:
  void update() override;

 private:
  void upgrade();
  void finishNow();

  std::string name_;
  Room inside_ = Place::inside({12, 6, 12, 6});
  Image icon_{this, {}, inside_.left({104, 104})};
  Place actions_ = inside_.right(380);
  Text title_{this, {}, inside_.top(26), look::heading};
  Room power_ = inside_.bottom(26);
  Text strength_{this, {}, power_.left(200), look::small};
  Bar bar_{this, power_.rest()};
  Text desc_{this, {}, inside_.rest(), look::small};

  Node next_{this, actions_};
  Room nextRoom_;
  Button upgrade_{&next_, "BtnUpgrade"_t, [this] { upgrade(); }, nextRoom_.right({184, look::line}),
                  look::yes};
  CostView cost_{&next_, Stack::down, nextRoom_.rest().middle({0, 92})};

  WorkLeft running_{this, actions_.middle({0, look::line}), [this] { finishNow(); }};

  Lock lock_{this};  // until the intelligence building has the level for it
};

class CtlResearchUI : public Panel {
 public:
  explicit CtlResearchUI(UIEngine& u);

  TabView tabs{this, page.rest()};

 protected:
  void onShown() override;

 private:
  RowList<CtlStrategyItem> strategies_{&tabs.page("Strategy"_t), Place::inside()};
  CtlMagicUI magic_{tabs.page("Magic"_t)};
};
