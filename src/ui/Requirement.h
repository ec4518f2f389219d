// What something needs, and whether it is there: a part of
// a price, or a condition. It follows what the player has.
#pragma once

#include "core/Cost.h"
#include "engine/Image.h"
#include "engine/Stack.h"
#include "engine/Text.h"
#include "ui/Piece.h"
#include "ui/StruckText.h"

// In words alone: "600 gold", "Palace Lv. 5".
std::string neededText(const DataEngine& i, const Lot& lot);

class Requirement : public Piece {
 public:
  explicit Requirement(Parent parent, Place place = {0, 0, 0, 44});

  // A price that was higher is told too, struck through.
  void set(const Lot& lot, Value before = 0);
  const Lot& lot() const { return lot_; }
  bool met() const;

  // The sign follows the words, or those of the widest in a column.
  float needed() const;
  void setColumn(float width);

 protected:
  void update() override;
  void arrange() override;

 private:
  std::string words() const;
  std::string picture() const;

  Lot lot_;
  Value before_ = 0;
  float column_ = 0;
  Image icon_{this};
  Text text_{this};
  StruckText higher_{this};
  Image sign_{this};
};

// All of a price. Whatever takes it is live while everything is met.
class CostView : public Stack {
 public:
  explicit CostView(Parent parent, Way way = down, Place place = {}, float height = 44)
      : Stack(parent, way, place, 4), height_(height) {}

  void set(const Cost& cost, const Cost& before = {});  // what bonuses have made cheaper
  bool met() const;

 protected:
  void arrange() override;

 private:
  const float height_;  // of a row
  std::vector<Requirement*> rows_;
  size_t count_ = 0;
};
