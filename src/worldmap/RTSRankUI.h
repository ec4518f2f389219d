// Who stands where: the players, brotherhoods and nations, by what the places that they hold in this arena are worth.
// In a war of two nations a line above tells how it goes.
#pragma once

#include "ui/Panel.h"
#include "ui/RankList.h"
#include "ui/TabView.h"
#include "worldmap/ArenaShares.h"

class RTSRankUI : public Panel {
 public:
  explicit RTSRankUI(UIEngine& u);

 protected:
  void onShown() override;

 private:
  // A war, with the places of both sides. Whose nation has the throne is green.
  struct RTSNationWarItem : Piece {
    using Piece::Piece;
    void set(const std::string& home, const std::string& enemy);

   private:
    struct Side : Node {
      using Node::Node;
      void draw(Canvas& canvas) override;
      Colour ground;
      Room room{Place::inside({10, 0, 10, 0})};
      IconAmount places{this, "ArenaList", room.right({80, 30}), look::onDark};
      Image throne{this, "throne", room.right({44, 44})};
      GroupLine nation{this, room.rest(), look::inkOnDark};
    };
    Side home_{this, Place::inside().column(0, 2)}, enemy_{this, Place::inside().column(1, 2)};
  };

  static RankList::Columns columns(Words who) {
    return {.who = std::move(who), .count = "BroCities"_t, .number = "RankPoints"_t};
  }
  void fill();
  void fillGroups(RankList& list, ShareOf kind);

  Place withWar_, alone_ = page.rest();
  RTSNationWarItem war_{this, page.top(52)};
  TabView tabs_{this, alone_};
  RankList players_{tabs_.page("Player"_t), Place::inside(), columns("PlayerName"_t)};
  RankList brotherhoods_{tabs_.page("Brotherhood"_t), Place::inside(), columns("Brotherhood"_t)};
  RankList nations_{tabs_.page("Nation"_t), Place::inside(), columns("Nation"_t)};
  Every second_{this, 1, [this] { fill(); }};
};
