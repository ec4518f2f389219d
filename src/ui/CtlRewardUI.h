// Shows what the player has just won, over everything that is open. A list that comes meanwhile waits for its turn.
#pragma once

#include "engine/Button.h"
#include "engine/RowList.h"
#include "ui/GoodTile.h"
#include "ui/Landmark.h"
#include "ui/PopIn.h"
#include "ui/PopupSheet.h"
#include "ui/ToBeRead.h"

class CtlRewardUI : public Piece {
 public:
  explicit CtlRewardUI(Parent parent) : Piece(parent) { opens_ = true; }

  void add(Shell::Rewards rewards);

  bool solid() const override { return true; }
  bool onBack() override {
    next();
    return true;
  }

 protected:
  void draw(Canvas& canvas) override { canvas.box({0, 0, box().w, box().h}, look::veil); }

 private:
  void next();  // the first list has been seen
  void showFirst();

  std::deque<Shell::Rewards> waiting_;  // the first one is shown

  PopupSheet sheet_{this};
  PopIn opening_{&sheet_};
  ToBeRead read_{&sheet_, ToBeRead::opened};
  Text title_{&sheet_, [this] { return text("RewardClaimMsg", ""); }, {}, look::centred(look::heading)};
  RowList<GoodTile> goods_{&sheet_, {}, GoodTile::size};
  Button ok_{&sheet_, "BetOK"_t, [this] { next(); }, {}, look::yes};
  WayOut out_{&ok_, *this};
};
