/*
 * Lists the brotherhood's loans from its record. The list is filled on opening and again at each
 * change of the brotherhood, and bind() turns one loan into one row.
 */
#include "brotherhood/CtlBroBorrowHistory.h"

#include "core/Format.h"
#include "storage/Database.h"

CtlBroBorrowHistoryItem::CtlBroBorrowHistoryItem(Parent parent) : ListRow(parent) {
  name_.setStyle({.size = 19, .colour = look::ink, .bold = true, .wrap = false, .tags = false});
}

void CtlBroBorrowHistoryItem::bind(FieldView loan) {
  std::string type = loan["unitType"].str();
  // The phase comes from the army as it is now, not from the loan, so an old loan shows the
  // present unit. Without a matching unit the row has no picture and names the bare type.
  const Unit* unit = findUnit(type, i.brotherhood.record()["units"][type]["unitPhase"].GetNumber());
  name_.set(loan["username"].text());
  picture_.set(unit ? unit->name : "");
  unit_.set(unit ? text(unit->name) : text(type));
  amount_.set("- " + getNumberText(loan["amount"].GetNumber(), i.lng));
  time_.since(loan["ts"].GetNumber());
}

CtlBroBorrowHistory::CtlBroBorrowHistory(UIEngine& engine) : MemberPanel(engine, "History"_t) {
  loans_.whenEmpty.set("BroNoLoans"_t);
  i.brotherhood.changed.connect([this] { fill(); });
}

void CtlBroBorrowHistory::fill() {
  loans_.fill(newestFirst(i.brotherhood.record()["borrowHistory"]),
              [](CtlBroBorrowHistoryItem& row, FieldView loan) { row.bind(loan); });
}
