// Shows what the player has just won, over everything that is open: the goods come out one after the other, of a chest
// if they were in one, and "OK" comes last. A press shows all at once. A list that comes meanwhile waits for its turn.
#pragma once

#include "engine/Button.h"
#include "engine/RowList.h"
#include "ui/GoodTile.h"
#include "ui/KEBParticleSpark.h"
#include "ui/Landmark.h"
#include "ui/PopIn.h"
#include "ui/PopupSheet.h"
#include "ui/ToBeRead.h"

class CtlRewardUI : public Piece {
 public:
  explicit CtlRewardUI(Parent parent);

  void add(Shell::Rewards rewards);

  bool solid() const override { return true; }
  bool onBack() override {
    next();
    return true;
  }

 protected:
  void onFrame(float dt) override;
  void draw(Canvas& canvas) override { canvas.box({0, 0, box().w, box().h}, look::veil); }

 private:
  void next();  // the first list has been seen
  void showFirst();
  void layOut(int count, bool isChest);

  // --- How they come
  bool isComing() const { return !ok_.on(); }
  void comeAll();
  void openChest();
  void pose(int number);  // of one good, at this moment
  float startOf(int number) const;

  std::deque<Shell::Rewards> waiting_;  // the first one is shown
  float time_ = 0;                      // since it was

  PopupSheet sheet_{this};
  PopIn opening_{&sheet_};
  ToBeRead read_{&sheet_, ToBeRead::opened};
  Text title_{&sheet_, [this] { return text("RewardClaimMsg", ""); }, {}, look::centred(look::heading)};
  RowList<GoodTile> goods_{&sheet_, {}, GoodTile::size};
  Button ok_{&sheet_, "BetOK"_t, [this] { next(); }, {}, look::yes};
  WayOut out_{&ok_, *this};
  Image chest_{&sheet_};
  KEBParticleSpark sparks_{this, Place::inside()};
};
