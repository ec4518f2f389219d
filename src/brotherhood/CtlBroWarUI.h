// The war against another brotherhood: how it stands, who fights in it, and how earlier ones have ended.
#pragma once

#include "brotherhood/CtlBroWarHistoryUI.h"
#include "brotherhood/MemberPanel.h"
#include "engine/RowList.h"
#include "ui/BrotherhoodView.h"
#include "ui/Countdown.h"
#include "ui/ListRow.h"
#include "ui/TabView.h"

// A member of either side.
class CtlBroWarMemberItem : public ListRow {
 public:
  explicit CtlBroWarMemberItem(Parent parent) : ListRow(parent, 44) {}

  void bind(FieldView member);

  // Used by the rows and by the titles over them. The name is declared last because it takes what
  // the two fixed columns leave.
  struct Columns {
    explicit Columns(Room room) : title(room.left(96)), points(room.right(76)), name(room.rest()) {}
    Place title, points, name;
  };

 private:
  Columns columns_{row};
  Text title_{this, {}, columns_.title, look::small},
      name_{this,
            {},
            columns_.name,
            {.size = 19, .colour = look::ink, .bold = true, .wrap = false, .tags = false}},
      points_{this, {}, columns_.points, look::atEnd(look::body)};
};

// Holds two views in the same place, before_ and war_, of which update shows exactly one. Records
// are read into the sides by fill, when the page is shown or the brotherhood changes.
class CtlBroWarPage : public Piece {
 public:
  explicit CtlBroWarPage(Parent parent);

 protected:
  void onShown() override;
  void update() override;

 private:
  // One of the two, with its members by their points.
  struct Side : Piece {
    Side(Parent parent, Place place) : Piece(parent, place) {}
    void set(FieldView brotherhood);

   private:
    // The view of the brotherhood, the titles and the members are cut from this from top to
    // bottom, in the order they are declared.
    Room room_;
    BrotherhoodView brotherhood_{this, room_.top(66)};
    Node titles_{this, room_.top(22)};
    // Made from a row's room, so the headings share the columns of the members' rows.
    CtlBroWarMemberItem::Columns columns_{ListRow::room()};
    Text title_{&titles_, "Title"_t, columns_.title, look::small},
        name_{&titles_, "Name"_t, columns_.name, look::small},
        points_{&titles_, "RankPoints"_t, columns_.points, look::atEnd(look::small)};
    RowList<CtlBroWarMemberItem> members_{this, room_.rest()};
  };

  void fill();
  void search();
  void attack();

  // --- Before a war
  Node before_{this, Place::inside()};
  // The notice and the button each cut from their own copy of this place. The notice takes the
  // upper 120 of 200, so a button taller than 80 would run into it.
  Place middle_ = Place::inside().middle({560, 200});
  Text notice_{&before_, {}, Room(middle_).top(120), look::centred(look::body)};
  Button search_{&before_, "BroWarSearch"_t, [this] { search(); }, Room(middle_).bottom({280, look::line}),
                 look::danger};

  // --- During one
  Node war_{this, Place::inside()};
  Room room_;
  // Cut from the bottom first, then the points from the top; the two sides share what is left.
  Room acts_ = room_.bottom(look::line);
  Button attack_{&war_, "BroBattleStart"_t, [this] { attack(); }, acts_.right(230), look::danger};
  // The clock and the button take their widths first, and chances_ fills the space between them.
  Countdown left_{&war_, Countdown::clock, acts_.left(190), look::heading};
  Text chances_{&war_, {}, acts_.rest(), look::body};
  Text points_{&war_, {}, room_.top(36), look::centred({.size = 28, .colour = look::ink, .bold = true})};
  // Two halves of the same rest with a gap of 16, so own and opponent are equally wide.
  Side own_{&war_, room_.rest().column(0, 2, 16)}, opponent_{&war_, room_.rest().column(1, 2, 16)};
};

class CtlBroWarUI : public MemberPanel {
 public:
  explicit CtlBroWarUI(UIEngine& u) : MemberPanel(u, "BtnBroWar"_t) {}

 protected:
  // The tab is chosen on hiding, so the next opening does not begin on the history.
  void onHidden() override { tabs_.choose("BroWar"); }  // it opens there

 private:
  TabView tabs_{this, page.rest()};
  CtlBroWarPage war_{tabs_.page("BroWar"_t)};
  CtlBroWarHistoryUI history_{tabs_.page("History"_t)};
};
