// The nations at war with the player's, side by side.
#pragma once

#include "engine/Image.h"
#include "engine/RowList.h"
#include "ui/GroupLine.h"
#include "ui/Piece.h"

// Puts two nation lines on either side of an icon; the list further down makes one such row per
// enemy, in a stack under a notice.
class CtlNationWarItem : public Piece {
 public:
  explicit CtlNationWarItem(Parent parent) : Piece(parent, {0, 0, 0, 44}) {}

  void set(const std::string& enemy);

  Size wish(float width) const override { return sides_.wish(width); }

 protected:
  void draw(Canvas& canvas) override;

 private:
  Stack sides_{this, Stack::across, Place::inside(), 12, {8, 0, 12, 0}};
  GroupLine own_{&sides_};
  Node middle_{&sides_, {0, 0, 24, 44}};
  Image against_{&middle_, "IconDamage", Place::inside().middle({24, 24})};
  GroupLine enemy_{&sides_};
};

// wish() hands the question to all_, so the piece asks for the size of the notice and the list
// together.
class CtlNationWarStatusUI : public Piece {
 public:
  using Piece::Piece;

  Size wish(float width) const override { return all_.wish(width); }

 protected:
  void update() override;

 private:
  // It has no value until the first update(). That differs even from an empty list, so with no
  // wars the list still gets hidden once.
  std::optional<std::vector<std::string>> atWar_;  // as they are shown
  Stack all_{this, Stack::down, Place::inside()};
  Text notice_{&all_, "NationWarHelp2"_t, {}, look::small};
  RowList<CtlNationWarItem> statusList_{&all_, {0, 0, 0, 44}, Stack::across};
};
