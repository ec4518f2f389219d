// The nations at war with the player's, side by side.
#pragma once

#include "engine/Image.h"
#include "engine/RowList.h"
#include "ui/GroupLine.h"
#include "ui/Piece.h"

class CtlNationWarItem : public Piece {
 public:
  explicit CtlNationWarItem(Parent parent) : Piece(parent, {0, 0, 396, 44}) {}

  void set(const std::string& enemy);

 protected:
  void draw(Canvas& canvas) override;

 private:
  Room room_{Place::inside({8, 0, 8, 0})};
  GroupLine own_{this, room_.left(172)};
  Image against_{this, "IconDamage", room_.left({24, 24})};
  GroupLine enemy_{this, room_.rest()};
};

class CtlNationWarStatusUI : public Piece {
 public:
  CtlNationWarStatusUI(Parent parent, Place place) : Piece(parent, place) {
    statusList_.whenEmpty.set("NationWarHelp2"_t);
  }

 protected:
  void update() override;

 private:
  std::optional<std::vector<std::string>> atWar_;  // as they are shown
  RowList<CtlNationWarItem> statusList_{this, Place::inside(), Stack::across};
};
