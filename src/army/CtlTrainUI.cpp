/*
 * Counts out an order by unit type and has it trained for one army. Everything that differs
 * between armies comes from the TrainedArmy, which is held by reference and must outlive this
 * piece. The pickers hold the only copy of the order, so update prices and checks what they show
 * at that moment.
 */
#include "army/CtlTrainUI.h"

#include "core/Goods.h"
#include "core/Path.h"
#include "storage/Database.h"
#include "ui/Usable.h"

CtlTrainUI::CtlTrainUI(Parent parent, const TrainedArmy& army, float beside)
    : Piece(parent, Place::inside()), army_(army) {
  constexpr int kColumns = 2;
  Room page;
  Place line;
  for (size_t n = 0; n < rows_.size(); ++n) {
    int column = static_cast<int>(n) % kColumns;
    // Two types share a line: n = 0 and 1 stand on the first, and n = 2 takes a new one from the
    // page.
    if (column == 0) line = page.top(UnitPicker::size.h);
    rows_[n] = &make<UnitPicker>(line.column(column, kColumns),
                                 army.needsRoom ? AmountPicker::fitting : AmountPicker::nearest);
    rows_[n]->picker.goesBeyond = !army.needsRoom;
    rows_[n]->make<Landmark>("Train " + std::string(kUnitTypes[n]));
  }
  Room total(page.rest());
  train_.place(total.right({190, look::touch}));
  if (beside > 0) this->beside = total.right({beside, look::touch});
  cost_.place(total.rest().middle({0, 44}));
  cost_.spacing = 28;
}

void CtlTrainUI::clear() {
  for (UnitPicker* row : rows_) row->picker.setAmount(0);
}

TrainOrder CtlTrainUI::order() const {
  TrainOrder order{};
  for (size_t n = 0; n < rows_.size(); ++n) order[n] = rows_[n]->picker.amount();
  return order;
}

void CtlTrainUI::update() {
  bool mayTrain = !army_.whyNot || !army_.whyNot(i);
  for (std::string_view type : kUnitTypes) {
    UnitCard::Shown shown = UnitCard::read(type, fieldAt(FieldView(i.d.db), army_.record, type));
    shown.own = i.goods.held(*army_.unit, type);
    shown.opensAt = unlockLevel(fieldAt(FieldView(i.d.db), army_.barracks), type);
    UnitPicker& row = *rows_[type];
    row.set(shown, mayTrain);
    // The price of one unit without reductions. The total below includes them, so it can be less
    // than the rows add up to.
    row.setPrice(trainPrice(i, army_, type));
    row.picker.setRoom(i.goods.held(*army_.room), i.units.getUnitPopulationByTypePhase(type, shown.phase));
  }
  auto [cost, before] = trainCost(i, army_, order());
  cost_.set(cost, before);
  setUsable(train_, whyNotTrain(i, army_, order()));
}

Routine CtlTrainUI::train() {
  // The order is read from the pickers before the wait, so later changes to them don't alter what
  // is trained. After a refusal there is no toast and the panel stays open.
  bool isTrained = co_await army_.train(i, army_, order());
  if (!isTrained) co_return;
  if (!army_.success.empty()) u.toast(text(army_.success), "green");
  if (army_.endsPanel) u.unsetPopupUI();
}
