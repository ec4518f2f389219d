// All civilisations, and what the chosen one needs and brings.
#pragma once

#include "engine/Motion.h"
#include "engine/RowList.h"
#include "ui/Panel.h"
#include "ui/Requirement.h"
#include "ui/WorkLeft.h"

class CtlCivilizationItem : public Button {
 public:
  explicit CtlCivilizationItem(Parent parent);

  // What a row needs to draw itself, gathered by the panel so that the row reads no database.
  // index is the number as text, because it becomes part of the key of the name.
  struct Shown {
    std::string index, picture;
    bool evolved = false, isOpen = false, evolving = false, chosen = false;
  };
  void bind(const Shown& shown);
  bool chosen() const { return chosen_; }

 protected:
  void draw(Canvas& canvas) override;

 private:
  bool chosen_ = false;
  Room inside_ = Place::inside({2, 6, 2, 4});
  Text name_{this, {}, inside_.bottom(44), look::centred(look::in(look::ink, look::small))};
  Image icon_{this, {}, inside_.rest().middle({68, 68})};
  Image evolved_{this, "button-ok", {6, 6, 28, 28}};
  // Moves the picture alone; name and tick stay still.
  Motion breath_{&icon_};  // "evolving", or "still"
};

class CtlCivilizationUI : public Panel {
 public:
  explicit CtlCivilizationUI(UIEngine& u);

 protected:
  void onShown() override;
  void update() override;

 private:
  void finishNow();

  // Replaced in onShown() by the civilisation that comes next, so this value only holds until
  // then.
  std::string activeIndex_ = "1";

  RowList<CtlCivilizationItem> items_{this, page.left(528), {126, 132}};
  // Shared by evolve_ and left_: a civilisation is either to be started or already running, and
  // update() shows at most one of the two.
  Place act_ = page.bottom(look::line);
  Image icon_{this, {}, page.top({104, 104})};
  Text name_{this, {}, page.top(30), look::centred(look::heading)};
  Text desc_{this, {}, page.top(104), look::centred(look::body)};

  CostView cost_{this, Stack::down, page.rest(), 36};
  Button evolve_{this, "BtnEvolve"_t, {}, act_, look::yes};
  // Uses the same remaining room as cost_, which is hidden whenever this is shown.
  Text evolving_{this, "Evolving"_t, page.rest(), look::centred(look::heading)};
  WorkLeft left_{this, act_, [this] { finishNow(); }};
};
