// What the treasury of the player's brotherhood holds: all on one line, or two by two below its title.
#pragma once

#include "core/Goods.h"
#include "ui/IconAmount.h"
#include "ui/Piece.h"

class BroTreasury : public Piece {
 public:
  enum Form { line, square };

  BroTreasury(Parent parent, Place place, Form form) : Piece(parent, place) {
    // The title takes its part first, 110 from the left or 24 from the top; rest() is what remains
    // for the amounts.
    Room room;
    title_.place(form == line ? room.left(110) : room.top(24));
    for (int n = 0; n < 4; ++n) {
      IconAmount& amount = amounts_[static_cast<size_t>(n)];
      amount.icon.set(kGoods[static_cast<size_t>(n)]->picture);
      // In the square, n = 3 gives row 3 / 2 = 1 and column 3 % 2 = 1.
      amount.place(form == line ? room.rest().column(n, 4) : room.rest().row(n / 2, 2).column(n % 2, 2));
    }
  }

 protected:
  void update() override {
    for (size_t n = 0; n < kGoods.size(); ++n) amounts_[n].set(i.goods.held(*kGoods[n]));
  }

 private:
  // Amount n shows good n, in the constructor as in update, so this list, amounts_ and the loop's
  // 4 must change together.
  static constexpr std::array kGoods{&good::broMoney, &good::broMaterial, &good::broTimeSand,
                                     &good::broCivilizationRes};

  Text title_{this, "Treasury"_t, {}, look::small};
  std::array<IconAmount, 4> amounts_{IconAmount(this), IconAmount(this), IconAmount(this), IconAmount(this)};
};
