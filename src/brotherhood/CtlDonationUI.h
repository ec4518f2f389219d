// Gives what the player owns to his brotherhood, for coins.
#pragma once

#include "brotherhood/MemberPanel.h"
#include "engine/RowList.h"
#include "ui/AmountPicker.h"
#include "ui/IconAmount.h"
#include "ui/ListRow.h"

// One lot of the stock with a picker for how much of it to give. Binding again does not reset the
// picker.
class CtlDonationItem : public ListRow {
 public:
  explicit CtlDonationItem(Parent parent) : ListRow(parent) {}

  void bind(const Lot& held);
  void reset() { amount_.setAmount(0); }
  // The held good and id with the chosen amount instead of the owned one. An untouched row gives a
  // lot of 0, which the panel leaves out.
  Lot given() const { return {held_.good, held_.id, amount_.amount()}; }
  std::string caption() const override { return name_.caption(); }

 private:
  Lot held_;
  // The picker, the owned amount and the icon are cut from the row before the name, which gets the
  // rest.
  AmountPicker amount_{this, row.right(440), AmountPicker::nearest};
  Text owned_{this, {}, Room(row.right(122)).left(110), look::inColumn(look::body)};
  Image icon_{this, {}, row.left({44, 44})};
  Text name_{this, {}, row.rest()};
};

class CtlDonationUI : public MemberPanel {
 public:
  explicit CtlDonationUI(UIEngine& u) : MemberPanel(u, "BtnDonate"_t) {}

 protected:
  void onShown() override;
  void update() override;

 private:
  void fill();
  std::vector<Lot> given() const;
  void doDonation();

  Room pay_ = page.bottom(look::line);
  Button donate_{this, "BtnDonate"_t, [this] { doDonation(); }, pay_.right(220), look::yes};
  IconAmount coins_{this, good::broCoin.picture, pay_.right({130, 40}), look::heading};
  Text hint_{this, "BroDonationHint"_t, pay_.rest(), look::small};
  RowList<CtlDonationItem> items_{this, page.rest()};
  // What the last fill listed, without amounts. It starts empty, so the first lots to appear reset
  // their rows.
  std::vector<std::pair<const Good*, std::string>> listed_;
};
