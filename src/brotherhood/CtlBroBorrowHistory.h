// Who has borrowed what from the brotherhood, the last one first.
#pragma once

#include "brotherhood/MemberPanel.h"
#include "engine/RowList.h"
#include "ui/Countdown.h"
#include "ui/ListRow.h"

// The time and then the amount are cut from the right end, the name and picture from the left, so
// the unit's name gets whatever width is left between them.
class CtlBroBorrowHistoryItem : public ListRow {
 public:
  explicit CtlBroBorrowHistoryItem(Parent parent);

  void bind(FieldView loan);

 private:
  Countdown time_{this, Countdown::ago, row.right(150), look::atEnd(look::small)};
  Text amount_{this, {}, row.right(100), look::atEnd(look::heading)};
  Text name_{this, {}, row.left(260)};
  Image picture_{this, {}, row.left({44, 44})};
  Text unit_{this, {}, row.rest()};
};

class CtlBroBorrowHistory : public MemberPanel {
 public:
  explicit CtlBroBorrowHistory(UIEngine& u);

 protected:
  // Fills anew at each opening, besides the changes that the constructor listens to.
  void onShown() override { fill(); }

 private:
  void fill();

  RowList<CtlBroBorrowHistoryItem> loans_{this, page.rest()};
};
