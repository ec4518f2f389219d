// The cities of a nation: of the player's own, until he looks for another one.
#pragma once

#include "engine/InputField.h"
#include "nation/CityPages.h"
#include "ui/GroupLine.h"

class CtlWWSearchNationUI : public Piece {
 public:
  explicit CtlWWSearchNationUI(Parent parent);

  void sort() { cities_.sort(); }

 private:
  void search();
  std::string typed() const;  // as nations are written; empty: there is no such nation
  void showNation();
  const std::string& nation();

  std::string nation_;
  Room room_{Place::inside()};
  Room line_ = room_.top(look::touch);
  Button search_{this, "BtnSearch"_t, [this] { search(); }, line_.right(170), look::yes};
  InputField field_{this, "TypeAbbrHint"_t, line_.right(340)};
  GroupLine shown_{this, line_.rest()};
  CityPages cities_;
};
