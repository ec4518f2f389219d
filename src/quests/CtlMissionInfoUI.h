// What earns points in a mission, and how many.
#pragma once

#include "engine/RowList.h"
#include "ui/IconAmount.h"
#include "ui/ListRow.h"
#include "ui/Panel.h"

class CtlMissionInfoUI : public Panel {
 public:
  explicit CtlMissionInfoUI(UIEngine& u) : Panel(u, "MissionInfoTitle"_t) {}

 protected:
  void onShown() override;

 private:
  struct Row : ListRow {
    explicit Row(Parent parent) : ListRow(parent, 44) {}
    // Cuts its column off the right first, so that what gets the rest; their order must stay.
    Text points{this, {}, row.right(80), look::inColumn(look::heading)};
    Text what{this, {}, row.rest()};
  };

  Text desc_{this, "MissionInfoDesc"_t, page.top(30), look::small};
  // Takes the page below desc_, which has to be declared before it.
  RowList<Row> rows_{this, page.rest()};
};
