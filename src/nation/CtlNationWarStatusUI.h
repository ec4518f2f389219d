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
  using Piece::Piece;

  Size wish(float width) const override { return all_.wish(width); }

 protected:
  void update() override;

 private:
  std::optional<std::vector<std::string>> atWar_;  // as they are shown
  Stack all_{this, Stack::down, Place::inside()};
  Text notice_{&all_, "NationWarHelp2"_t, {}, look::small};
  RowList<CtlNationWarItem> statusList_{&all_, {0, 0, 0, 44}, Stack::across};
};
