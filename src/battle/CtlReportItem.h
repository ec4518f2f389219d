// A report in a list: how the battle ended, what it brought or took, and the ways to more.
#pragma once

#include "battle/Report.h"
#include "engine/Button.h"
#include "engine/Stack.h"
#include "ui/Countdown.h"
#include "ui/IconAmount.h"
#include "ui/Landmark.h"
#include "ui/ListRow.h"
#include "ui/StarRow.h"

// Lays out a report as one row of three parts: the ending, then loot, flag and sentence, then the
// buttons. bind can be called again with another report, since it replaces report_ and sets the
// pieces anew. The places are cut from their rooms in the order of declaration, so moving a member
// changes the layout.
class CtlReportItem : public ListRow {
 public:
  CtlReportItem(Parent parent, std::function<void()> removed);

  void bind(const Report& report);

 protected:
  void onShown() override;

 private:
  void showEnding(const Report& report);
  void showLoot(const Report& report);
  void revenge();
  void open();
  void remove();

  const std::function<void()> removed_;
  // Empty until bind is called; onShown checks for that.
  std::optional<Report> report_;

  Stack parts_{this, Stack::across, Place::inside({12, 0, 8, 0}), 12};

  Node ending_{&parts_, {0, 0, 128, 0}};
  Room endingRoom_{Place::inside({0, 10, 0, 8}), 2};
  // Stars and result share this place: an attack shows the stars, a defence the word.
  Place first_ = endingRoom_.top(28);
  StarRow stars_{&ending_, first_};
  Text result_{&ending_, {}, first_, look::heading};
  IconAmount honor_{&ending_, "Honor", endingRoom_.top(26)};
  Countdown age_{&ending_, Countdown::ago, endingRoom_.rest(), look::small};

  Node told_{&parts_};
  Room toldRoom_{Place::inside({0, 8, 0, 8})};
  Stack loot_{&told_, Stack::across, toldRoom_.bottom(26), 14};
  // Belongs with loot_: both are handed to showEach together, at each bind.
  std::vector<IconAmount*> lots_;
  Image nation_{&told_, {}, toldRoom_.left({45, 30})};
  Text sentence_{&told_, {}, toldRoom_.rest()};

  Stack buttons_{&parts_, Stack::across, {}, look::gap, {0, 20, 0, 20}};
  Button revenge_{&buttons_, "BtnRevenge"_t, [this] { revenge(); }, {0, 0, 124, 0}, look::danger};
  Button info_{&buttons_, "BtnInfo"_t, [this] { open(); }, {0, 0, 112, 0}};
  Button remove_{&buttons_, "", [this] { remove(); }, {0, 0, look::line, 0}};
  Landmark way_{&info_};
};
