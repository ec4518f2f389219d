// Who has which position under the thrones of the arena, who comes next, and what his own positions bring the player.
#pragma once

#include "engine/RowList.h"
#include "ui/ChoiceList.h"
#include "ui/GroupLine.h"
#include "ui/ListRow.h"
#include "ui/Panel.h"
#include "ui/PlayerLine.h"
#include "ui/TabView.h"
#include "worldmap/Positions.h"

// A position, with what it adds.
class PositionRow : public ListRow {
 public:
  explicit PositionRow(Parent parent) : ListRow(parent, 88) {}
  void describe(const Positions& positions, const std::string& positionKey);

 private:
  // A Room gives away its space in the order of the calls, and members are made in the order of
  // their declaration, so these lines are the layout. The description takes 32 at the bottom, the
  // title 170 at the left of what remains, and beside_ the rest. Moving one line changes the
  // picture.
  Room lines_{row.rest(), 0};
  Text description_{this, {}, lines_.bottom(32), look::small};
  Room who_{lines_.rest()};
  Text title_{this, {}, who_.left(170), look::heading};

 protected:
  const Place beside_ = who_.rest();  // the title
};

// targetKey_ decides what the page shows: chooseThrone() sets it and marks the menu, and fill()
// reads it for the positions and the candidates.
class RTSThronesPage : public Piece {
 public:
  explicit RTSThronesPage(Parent parent);

 protected:
  void onShown() override;

 private:
  // "World", or the player's nation.
  struct ThroneMenuItem : Choice {
    explicit ThroneMenuItem(Parent parent) : Choice(parent, {0, look::touch}) {}

   protected:
    void bound() override;

   private:
    Room room_{Place::inside({12, 0, 12, 0})};
    Image throneIcon_{this, "throne", room_.left({44, 44})}, flag_{this, {}, room_.right({45, 30})};
  };
  struct RTSPosition : PositionRow {
    using PositionRow::PositionRow;
    // Members of the base are made first, so beside_ already has its place here.
    PlayerLine holder{this, beside_};
  };
  struct RTSPositionCandidate : ListRow {
    explicit RTSPositionCandidate(Parent parent) : ListRow(parent, 50) {}
    PlayerLine player{this, row.rest()};
  };

  void chooseThrone(const std::string& newKey);
  void fill();

  std::string targetKey_ = "World";
  Room room_{Place::inside()};
  Room left_{room_.left(290)};
  // The height fits the two thrones that onShown() puts in; a third would need more.
  RowList<ThroneMenuItem> menuList_{this, left_.top(2 * look::touch + look::gap)};
  Text candidatesTitle_{this, "Candidates"_t, left_.top(26), look::heading};
  RowList<RTSPositionCandidate> candidates_{this, left_.rest()};
  RowList<RTSPosition> positionList_{this, room_.rest()};
  // Nothing here listens for changes, so the timer brings them in. It is declared last and thus
  // goes first, before the lists that fill() uses.
  Every second_{this, 1, [this] { fill(); }};
};

class RTSSelfPositionPage : public Piece {
 public:
  explicit RTSSelfPositionPage(Parent parent);

 private:
  struct RTSSelfPositionItem : PositionRow {
    using PositionRow::PositionRow;
    GroupLine throne{this, beside_};
  };

  // Called by second_ alone; this page does nothing of its own when it is shown.
  void fill();

  Room room_{Place::inside()};
  Text total_{this, {}, room_.bottom(40), look::centred(look::heading)};
  RowList<RTSSelfPositionItem> positionList_{this, room_.rest()};
  Every second_{this, 1, [this] { fill(); }};
};

class RTSThroneUI : public Panel {
 public:
  explicit RTSThroneUI(UIEngine& u) : Panel(u, "Throne"_t) {}

 private:
  // Stands before the two pages, since both are made inside its tabs.
  TabView tabs_{this, page.rest()};
  RTSThronesPage thrones_{tabs_.page("Throne"_t)};
  RTSSelfPositionPage own_{tabs_.page("OwnPositions"_t)};
};
