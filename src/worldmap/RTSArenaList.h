// The arenas that are open to the player, and those that will open soon.
#pragma once

#include "engine/Button.h"
#include "engine/RowList.h"
#include "ui/AskAgain.h"
#include "ui/Countdown.h"
#include "ui/Every.h"
#include "ui/ListRow.h"
#include "ui/Requirement.h"
#include "worldmap/ArenaInfo.h"
#include "worldmap/WorldMapRules.h"

// Shows what the map's rules have at the moment. The list is filled anew by a timer, so an answer
// from the server appears without anyone telling this panel. Asking for news is a separate matter
// and doesn't touch the rows.
class RTSArenaList : public Piece {
 public:
  explicit RTSArenaList(Parent parent) : Piece(parent, Place::inside()) {}

 private:
  class RTSArenaListElement : public ListRow {
   public:
    explicit RTSArenaListElement(Parent parent) : ListRow(parent, 126) {}
    void bind(FieldView arena);
    void bindClosed(const std::string& arenaKey, Value startUntil);

   private:
    // One beside the other, each in its own shape.
    struct Pictures : Node {
      using Node::Node;
      void draw(Canvas& canvas) override;
      std::vector<std::string> names;
    };
    void describe(const ArenaInfo& info);
    void openConfirmUI();

    // The arena that the button acts on; only bind sets it, as a closed arena has no button.
    std::string uaid_;
    Pictures pictures_{this, row.left(120)};
    // Shared by the button and the countdown, of which only one may be visible at a time.
    Place right_ = row.right({180, look::touch});
    Button enter_{this, {}, [this] { openConfirmUI(); }, right_, look::yes};
    Countdown startUntil_{this, Countdown::clock, right_, look::centred(look::heading)};
    // Each piece cut from a room leaves less for the next, so the order of these members is the
    // layout: the words get what the pictures and the right side leave over.
    Room words_{row.rest(), 2};
    Room title_{words_.top(34)};
    Text joined_{this, {}, title_.right(120), look::atEnd(look::small)};
    Text name_{this, {}, title_.rest(), look::heading};
    Room state_{words_.bottom(42)};
    Text status_{this, {}, state_.left(116), look::heading};
    CostView price_{this, Stack::across, state_.rest(), 40};
    Text description_{this, {}, words_.rest(), look::small};
  };

  void fill();

  RowList<RTSArenaListElement> rows_{this, Place::inside()};
  // Only shows anew what is already there; asking the server is left to news_.
  Every second_{this, 1, [this] { fill(); }};
  AskAgain news_{this, [this] { i.worldMap.getRTSInitData(); }};
};
