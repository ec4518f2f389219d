// A kind of soldiers: how they look and what they are called, and as much more as somebody tells.
#pragma once

#include "engine/Image.h"
#include "engine/Text.h"
#include "ui/Piece.h"
#include "ui/StarRow.h"

class UnitCard : public Piece {
 public:
  static constexpr Size size{284, 86}, withPower{284, 112};  // attack and health need more room

  struct Shown {
    std::string_view type = {};
    Value phase = 0;    // 0: the player has none of this type yet
    bool lent = false;  // by his brotherhood
    std::optional<Value> own = {}, star = {}, atk = {}, health = {};
  };
  static Shown read(std::string_view type, FieldView record);  // as the player's data hold them

  explicit UnitCard(Parent parent, Place place = {{}, {}, size.w, size.h});

  void set(const Shown& shown);

 protected:
  void draw(Canvas& canvas) override;

 private:
  struct Power {
    Power(UnitCard& card, const char* picture, float x);
    void set(std::optional<Value> value);
    Image icon;
    Text number;
  };

  Colour ground_;
  Image picture_{this, {}, {6, 6, 74, 74}};
  Text type_{this, {}, {88, 5, 188, 22}, look::small};
  Text name_{this, {}, {88, 28, 126, 26}, look::heading};
  Text own_{this, {}, {216, 28, 62, 26}, {.size = 20, .colour = look::ink, .align = Align::end}};
  Text lent_{
      this, "Brotherhood"_t, {182, 55, 96, 24}, {.size = 17, .colour = look::danger, .align = Align::end}};
  StarRow stars_{this, {88, 56, 94, 22}};
  Power atk_{*this, "IconDamage", 88}, health_{*this, "IconHitpoint", 182};
};
