// A picture, and how much there is of it.
//
//   IconAmount gems_{this, "iconGem", {796, 66, 88, 32}, look::heading};
//   gems_.set(i.goods.held(good::gem));  // or words: "10/100"
#pragma once

#include "engine/Image.h"
#include "engine/Text.h"
#include "ui/Piece.h"

class IconAmount : public Piece {
 public:
  explicit IconAmount(Parent parent, std::string_view picture = {}, Place place = {},
                      const TextStyle& style = look::body)
      : Piece(parent, place), icon(this, picture), amount(this, {}, {}, style) {}

  void set(Value number);
  void set(Words words) { amount.set(std::move(words)); }

  Image icon;
  Text amount;

  Size wish(float) const override;

 protected:
  void arrange() override;
};
