// A kind of soldiers: how they look and what they are called, and as much more as somebody tells.
#pragma once

#include "engine/Image.h"
#include "ui/IconAmount.h"
#include "ui/Piece.h"
#include "ui/StarRow.h"

class UnitCard : public Piece {
 public:
  // Attack and health need more room: below, or beside the stars.
  static constexpr Size size{284, 86}, withPower{284, 112}, wide{400, 86};

  struct Shown {
    std::string_view type = {};
    Value phase = 0;    // 0: there are none of this type yet,
    Value opensAt = 0;  // and this is the level of the barrack that brings them
    bool lent = false;  // by the player's brotherhood
    std::optional<Value> own = {}, star = {}, atk = {}, health = {};
    std::optional<Value> lost = {}, atkBuff = {}, healthBuff = {};  // the last two in percent
  };
  static Shown read(std::string_view type, FieldView record);  // as the player's data hold them

  explicit UnitCard(Parent parent, Place place = {{}, {}, size.w, size.h});

  void set(const Shown& shown);

 protected:
  void arrange() override;
  void draw(Canvas& canvas) override;

  static constexpr Box pictureBox{6, 6, 74, 74};
  Image picture_{this};
  Text type_{this, {}, {}, look::small}, name_{this, {}, {}, look::heading};
  Text own_{this, {}, {}, {.size = 20, .colour = look::ink, .align = Align::end}};
  StarRow stars_{this};
  IconAmount atk_{this, "IconDamage", {}, look::small}, health_{this, "IconHitpoint", {}, look::small};

 private:
  void showPower(IconAmount& power, std::optional<Value> value, std::optional<Value> buff) const;

  Colour ground_;
  Text lost_{this, {}, {}, {.size = 20, .colour = look::danger, .bold = true, .align = Align::end}};
};
