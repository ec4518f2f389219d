// Troops for a city: so many of each type, and what the way costs.
#pragma once

#include "core/Format.h"
#include "core/Units.h"
#include "engine/Fonts.h"
#include "nation/NationRules.h"
#include "storage/Database.h"
#include "ui/Panel.h"
#include "ui/PriceButton.h"
#include "ui/StruckText.h"
#include "ui/UnitPicker.h"

// Declares the deploy panel: button, struck price and hint along the foot, a notice at the top,
// and a grid of pickers between them. update() writes to them and troops() reads the pickers back.
class CtlWWDeployUI : public Panel {
 public:
  explicit CtlWWDeployUI(UIEngine& u);

  void about(const std::string& ucid);  // nobody is chosen yet
  UnitPicker& row(std::string_view type) { return *rows_[type]; }

 protected:
  void update() override;

 private:
  PerUnit<Value> troops() const;
  Routine deploy();
  RoutineOf<std::optional<Value>> askForIllusions(Value price);

  std::string ucid_;
  Room foot_ = page.bottom(look::line);
  PriceButton deploy_{this, {}, [this] { start(deploy()); }, foot_.right(280), look::danger};
  StruckText fullPrice_{this, foot_.right(70), 20};
  Text forGood_{this, "TroopsStayAway"_t, foot_.rest(), look::small};
  Text troopNotice_{this, [this] { return text("TroopsPlayer") + ' ' + getGreenText(plain(i.d.username)); },
                    page.top(24), look::small};
  Grid units_{this, UnitPicker::size, page.rest()};
  // Null until the constructor fills them. The pickers are made in units_, and these pointers just
  // refer to them, in the order of kUnitTypes.
  PerUnit<UnitPicker*> rows_{};
  Every news_{this, WarNews::often, [this] { i.nation.news.ask(); }};
};
