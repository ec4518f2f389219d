// Who stands where: players, brotherhoods, the arena and the world war. Below the players lies the chest that the
// player's place by honour pays into.
#pragma once

#include "core/Chest.h"
#include "core/HonorChest.h"
#include "core/Ranks.h"
#include "ui/AskAgain.h"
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

  AskAgain news_{this, [this] { i.ranks.ask(); }};  // each answer has all four lists
  TabView tabs_{this, page.rest()};
  std::vector<RankList*> lists_;  // a row of the table for each

  Node& players_ = tabs_.page("Player"_t);
  Room room_{Place::inside()}, honor_{room_.bottom(look::line)};
  BtnHonorChest open_{players_, "Open"_t, [this] { getHonorRewards(i); }, honor_.right(180), look::yes};
  Image chest_{players_, chest::honor.picture, honor_.right(72)};
  Countdown left_{players_, Countdown::clock, honor_.right(150), look::atEnd(look::heading)};
  Text honorRank_{players_, {}, honor_.rest(), look::heading};
  Shaking shaking_{&chest_, [this] { return !open_.grey; }};
};
