/*
 * Lets a member pick an amount of one unit type and borrow it. The constructor makes a picker for
 * each type, and a change in one clears the others through choose(), so that chosen() finds a
 * single loan. update() then works out the room that loan takes and whether it's allowed, and
 * borrow() sends it.
 */
#include "brotherhood/CtlBroBorrowUI.h"

#include "core/Format.h"
#include "storage/Database.h"
#include "ui/Usable.h"

namespace {

constexpr Good kBorrowRoom{
    .name = "borrowRoom",
    .text = "Population",
    .picture = "iconHouse",
    .price = Good::Price::room,
    .amount = [](const DataEngine& i, std::string_view) { return i.units.getMaxBorrowPopulation(); }};

}  // namespace

CtlBroBorrowUI::CtlBroBorrowUI(UIEngine& engine) : MemberPanel(engine, "Borrow"_t) {
  constexpr int kColumns = 2;
  Place line;
  for (size_t n = 0; n < rows_.size(); ++n) {
    int column = static_cast<int>(n) % kColumns;
    // A new line is cut for every second picker: 0 and 1 share the first, 2 and 3 the next.
    if (column == 0) line = page.top(UnitPicker::size.h);
    rows_[n] = &make<UnitPicker>(line.column(column, kColumns), AmountPicker::down);
    rows_[n]->picker.changed = [this, type = kUnitTypes[n]](Value) { choose(type); };
  }
  Room total(page.rest());
  history_.place(total.left({190, look::touch}));
  borrow_.place(total.right({190, look::touch}));
  room_.place(total.rest().middle({200, 44}));
}

void CtlBroBorrowUI::update() {
  FieldView record = i.brotherhood.record();
  hint_.set(text("BorrowHint",
                 getGreenNumberText(i.d.db["gameSettings"]["broControl"]["borrowRatio"].GetNumber(), i.lng)));
  for (std::string_view type : kUnitTypes) {
    UnitCard::Shown shown = UnitCard::read(type, record["units"][type]);
    shown.opensAt = unlockLevel(record["Barrack"], type);
    shown.own = i.brotherhood.barrack.mostToBorrow(type);
    UnitPicker& row = *rows_[type];
    row.set(shown);
    row.setPrice({{good::population, unitPopulation(i.d.db, type, shown.phase)}});
    row.picker.setRoom(*shown.own);
  }
  const BroLoan loan = chosen();
  Value one = unitPopulation(i.d.db, loan.type, record["units"][loan.type]["unitPhase"].GetNumber());
  // Three units that take 2 places each need 6.
  room_.set({&kBorrowRoom, "", safeMultiply(one, loan.amount)});
  // Nothing chosen counts as missing, and the barrack isn't asked.
  setUsable(borrow_, loan.amount > 0 ? i.brotherhood.barrack.whyNotBorrow(loan) : Refusal{Refusal::missing});
}

BroLoan CtlBroBorrowUI::chosen() const {
  // The first amount above zero wins, which is the only one once choose() has cleared the rest.
  for (size_t n = 0; n < rows_.size(); ++n)
    if (Value amount = rows_[n]->picker.amount(); amount > 0) return {std::string(kUnitTypes[n]), amount};
  return {};
}

void CtlBroBorrowUI::choose(std::string_view type) {
  for (size_t n = 0; n < rows_.size(); ++n)
    if (kUnitTypes[n] != type) rows_[n]->picker.setAmount(0);
}

void CtlBroBorrowUI::borrow() {
  // A refused loan leaves the panel open.
  if (!u.refused(i.brotherhood.barrack.borrow(chosen()))) u.unsetPopupUI();
}
