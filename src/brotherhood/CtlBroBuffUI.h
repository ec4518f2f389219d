// The boosts of a brotherhood. Its president raises them, from the treasury.
#pragma once

#include "brotherhood/BroTreasury.h"
#include "brotherhood/MemberPanel.h"
#include "engine/RowList.h"
#include "ui/Bar.h"
#include "ui/ListRow.h"
#include "ui/Lock.h"
#include "ui/Requirement.h"

// The right end holds the button or the note of the highest level, then the price; name, bar and
// description share the rest.
class CtlBroBuffItem : public ListRow {
 public:
  explicit CtlBroBuffItem(Parent parent) : ListRow(parent, 124) {}

  void bind(const BroBuff& buff);
  std::string caption() const override { return name_.caption(); }

 protected:
  void update() override;

 private:
  std::string index_;
  Room inside_ = Place::inside({12, 8, 12, 8});
  // cost_ takes a strip of 288 but uses its right 276, which leaves 12 between the price and the
  // texts.
  Place act_ = inside_.right(170), cost_ = Room(inside_.right(288)).right(276);
  // index_ is read at the press, so the button raises the buff that the row was last bound to.
  Button upgrade_{this, "BtnUpgrade"_t, [this] { u.refused(i.brotherhood.upgradeBuff(index_)); },
                  act_.middle({0, look::line}), look::yes};
  // Shares act_ with the button; update() hides the button whenever this is shown.
  Text max_{this, "MaxedLv"_t, act_, look::centred(look::heading)};
  CostView price_{this, Stack::down, cost_, 33};
  Room head_ = inside_.top(30);
  Text boost_{this, {}, head_.right(80), look::atEnd(look::heading)};
  Text name_{this, {}, head_.rest(), look::heading};
  Bar level_{this, inside_.bottom(26)};
  Text desc_{this, {}, inside_.rest(), look::small};
  Lock lock_{this};
};

class CtlBroBuffUI : public MemberPanel {
 public:
  explicit CtlBroBuffUI(UIEngine& u);

 protected:
  void onShown() override { fill(); }

 private:
  void fill();

  BroTreasury treasury_{this, page.top(30), BroTreasury::line};
  RowList<CtlBroBuffItem> buffs_{this, page.rest()};
};
