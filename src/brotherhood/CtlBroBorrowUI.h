// A member borrows units of one type from the army of his brotherhood.
#pragma once

#include "brotherhood/MemberPanel.h"
#include "ui/Requirement.h"
#include "ui/UnitPicker.h"

class CtlBroBorrowHistory;

class CtlBroBorrowUI : public MemberPanel {
 public:
  explicit CtlBroBorrowUI(UIEngine& u);

 protected:
  void onShown() override { choose(""); }
  void update() override;

 private:
  BroLoan chosen() const;
  void choose(std::string_view type);  // the others are cleared
  void borrow();

  PerUnit<UnitPicker*> rows_{};
  Text hint_{this, {}, page.top(30), look::small};
  Requirement room_{this};
  Button history_{this, "History"_t, [this] { u.openOver<CtlBroBorrowHistory>(); }};
  Button borrow_{this, "BtnBorrow"_t, [this] { borrow(); }, {}, look::yes};
};
