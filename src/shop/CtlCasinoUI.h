// The casino: gold and gems are bet, once or ten times.
#pragma once

#include "engine/Stack.h"
#include "shop/Bet.h"
#include "ui/Panel.h"
#include "ui/PriceButton.h"

// A bet, and its price.
class BtnBet : public PriceButton {
 public:
  BtnBet(Parent parent, const Bet& bet, Words caption, Place place);

 protected:
  void update() override;

 private:
  DataEngine& i;
  // Only a reference: the bet must outlive the button, as the constants in namespace bet do.
  const Bet& bet_;
};

class CtlCasinoUI : public Panel {
 public:
  explicit CtlCasinoUI(UIEngine& u) : Panel(u, "BtnCasino"_t) {}

 protected:
  void update() override;

 private:
  struct Table : Node {
    Table(Parent parent, Place place, Words title, std::string_view picture, const Bet& once,
          const Bet& tenTimes);
    void draw(Canvas& canvas) override { canvas.box({0, 0, box().w, box().h}, look::row, look::round); }

    // Members are built in this order, and each takes its place from what is left: the buttons get
    // the lowest 104, the title the top 32, and the picture the rest. `room` and `buttons` must
    // therefore stay above the parts that use them.
    Room room{Place::inside({16, 12, 16, 16}), 12};
    Room buttons{room.bottom(104)};
    BtnBet once, tenTimes;
    Text title;
    Image picture;
  };

  Stack stack_{this, Stack::down, page.rest()};
  // Holds both tables side by side as one entry of the stack, so it has to be declared before
  // them.
  Node tables_{&stack_};
  Table gold_{&tables_,         Place::inside().column(0, 2, 16), "GoldBet"_t, "ChestGold", bet::goldOnce,
              bet::goldTenTimes};
  Table gem_{&tables_,        Place::inside().column(1, 2, 16), "GemBet"_t, "ChestGem", bet::gemOnce,
             bet::gemTenTimes};
  Text hint_{&stack_, "CasinoHint"_t, {}, look::centred(look::small)};
  Text casinoBuff_{&stack_, {}, {}, look::centred(look::heading)};
  // Declared after gem_, whose room it uses. The caption is a function because the number of free
  // bets in it changes.
  BtnBet vipBet_{&gem_, bet::vip, [this] { return free(); },
                 gem_.buttons.rest().column(1, 2, 12)};  // in place of ten gem bets

  std::string free() const;
};
