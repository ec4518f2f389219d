// A ranking: the place, who stands there, what he has reached, and what the place pays. While it is seen, its
// list is asked for again every 30 seconds.
//
//   RankList players_{this, page.rest(), {.who = "PlayerName"_t, .number = "Honor"_t, .pays = "Rewards"_t}};
//   players_.ask = [this] { i.ranks.ask(); };
//   players_.fill(i.ranks.list("playerRank"), [](FieldView player) -> RankList::Entry {
//     return {.place = player["rank"].GetNumber(), .who = PlayerLine::read(player)};
//   });
#pragma once

#include "core/Good.h"
#include "engine/Button.h"
#include "engine/RowList.h"
#include "ui/AskAgain.h"
#include "ui/GroupLine.h"
#include "ui/IconAmount.h"
#include "ui/ListRow.h"
#include "ui/PlayerLine.h"

class RankList : public Piece {
 public:
  // What stands above the columns. A column without a heading is not there.
  struct Columns {
    Words who, count = {}, number = {}, pays = {}, opens = {};  // the last one stands on a button in each row
    bool dashes = false;                                        // "- -" for a player without a brotherhood
  };
  struct Entry {
    Value place = 0;
    std::variant<PlayerLine::Player, GroupLine::Brotherhood> who = {};  // a group without a name is a nation
    Value count = 0, number = 0;  // how many of something he has, and what it is worth
    std::vector<Lot> pays = {};   // two at most
    bool isOwn = false;           // he who looks stands here
    std::function<void()> open = {};
  };

  RankList(Parent parent, Place place, Columns columns);

  // Makes an `Entry` of each record. While the server hasn't told them, it stays as it was.
  template <class Records, class Read>
  void fill(Records&& records, Read read) {
    if constexpr (std::convertible_to<Records, FieldView>)
      if (!records) return;
    rows_.whenEmpty.set("NoRanks"_t);
    rows_.fill(records, [&](Row& row, auto&& record) { row.set(read(record)); });
  }

  std::function<void()>& ask = again_.ask;

 private:
  class Row : public ListRow {
   public:
    Row(Parent parent, const Columns& columns);
    void set(const Entry& entry);

   private:
    Text place_{this, "", {}, look::centred(look::heading)}, count_{this, "", {}, look::inColumn(look::body)},
        number_{this, "", {}, look::inColumn(look::body)};
    PlayerLine player_{this};
    GroupLine group_{this};
    Node pays_{this};
    Text nothing_{&pays_, "- -", Place::inside()};
    std::array<IconAmount, 2> goods_{IconAmount(&pays_), IconAmount(&pays_)};
    Button open_{this};
  };

  const Columns columns_;
  AskAgain again_{this};
  Room room_{Place::inside()};
  Node titles_{this, room_.top(26)};
  Text placeTitle_{&titles_, "Rank"_t}, whoTitle_{&titles_, columns_.who},
      countTitle_{&titles_, columns_.count}, numberTitle_{&titles_, columns_.number},
      paysTitle_{&titles_, columns_.pays};
  RowList<Row> rows_{this, room_.rest()};
};
