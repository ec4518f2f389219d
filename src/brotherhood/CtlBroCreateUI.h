// Founds a brotherhood: its name, its emblem, and what it has to say.
#pragma once

#include "brotherhood/BrotherhoodRules.h"
#include "engine/Button.h"
#include "engine/Stack.h"
#include "ui/CensoredField.h"
#include "ui/GroupLine.h"
#include "ui/PriceButton.h"

// One of the emblems to choose from.
class CtlBroIcon : public Button {
 public:
  // chosen is kept by reference, shared by all the icons of the grid, and has to outlive them.
  CtlBroIcon(Parent parent, const std::string& iconName, std::string& chosen);

 protected:
  void draw(Canvas& canvas) override;

 private:
  const std::string& chosen_;
};

class CtlBroCreateUI : public Piece {
 public:
  explicit CtlBroCreateUI(Parent parent);

 protected:
  void update() override;

 private:
  void createBrotherhood();

  // Declared before icons_, whose icons refer to it, so it's built before the grid and destroyed
  // after it.
  std::string broIcon_;

  // rest() takes nothing away, so both halves come from the same area.
  Room inside_, left_{inside_.rest().column(0, 2, 16)}, right_{inside_.rest().column(1, 2, 16)};

  Text nameTitle_{this, "NameAlliance"_t, left_.top(26), look::heading};
  CensoredField name_{this, "BroNameHint"_t, left_.top(look::touch), BrotherhoodRules::kLongestName,
                      "NameMax18"_t};
  Text descTitle_{this, "AllianceDesc"_t, left_.top(26), look::heading};
  // The button and, on the other side, the preview take the bottom first, so that the description
  // and the icons can fill what is left above them.
  PriceButton create_{this, "Create"_t, [this] { createBrotherhood(); }, left_.bottom({300, look::line}),
                      look::yes};
  CensoredField desc_{this, "BroDescHint"_t, left_.rest()};

  Text iconTitle_{this, "ChooseIcon"_t, right_.top(26), look::heading};
  GroupLine preview_{this, right_.bottom(40)};
  Grid icons_{this, {62, 62}, right_.rest()};
};
