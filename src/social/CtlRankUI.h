// Who stands where: players, brotherhoods, the arena and the world war. Below them lies the chest that the
// player's place by honour pays into.
#pragma once

#include "core/HonorChest.h"
#include "ui/Countdown.h"
#include "ui/Panel.h"
#include "ui/RankList.h"
#include "ui/Shaking.h"
#include "ui/TabView.h"

class BtnHonorChest : public Button {
 public:
  using Button::Button;
};

class CtlRankUI : public Panel {
 public:
  explicit CtlRankUI(UIEngine& u);

 protected:
  void onShown() override;
  void update() override;

 private:
  void fill();

  Room honor_{page.bottom(76)};
  BtnHonorChest chest_{this, "", [this] { getHonorRewards(i); }, honor_.right(96), colours::clear};
  Countdown left_{this, Countdown::clock, honor_.right(150), look::atEnd(look::heading)};
  Text honorRank_{this, {}, honor_.rest(), look::heading};
  Shaking shaking_{&chest_, [this] { return !chest_.grey; }};

  TabView tabs_{this, page.rest()};
  std::vector<RankList*> lists_;  // a row of the table for each
};
