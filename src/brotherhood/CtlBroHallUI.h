// The home of a brotherhood: who it is, its treasury, what its president has announced, and its members. What can be
// done with a member stands in a pane, in place of the rest.
#pragma once

#include "brotherhood/BroTreasury.h"
#include "brotherhood/CtlBroManageUI.h"
#include "engine/RowList.h"
#include "ui/BrotherhoodView.h"
#include "ui/ChoiceList.h"
#include "ui/ListRow.h"

class CtlBroAnnounceUI;
class CtlDonationUI;

// Looks up its member by id() in the record at each update(), so it keeps no figures that could
// grow old.
class CtlBroMemberItem : public Choice {
 public:
  explicit CtlBroMemberItem(Parent parent);

  std::string caption() const override { return name_.caption(); }

  // The same cuts serve the rows and the titles above them, which keeps the two in line.
  struct Columns {
    explicit Columns(Room room)
        : contribution(room.right(100)),
          honor(room.right(100)),
          who(room.rest()),
          title(room.left(104)),
          name(room.rest()) {}
    // The order here is the order of the cuts. who is taken before title and is therefore wider:
    // of 600, contribution and honor take 200, who gets 400, and title and name split that into
    // 104 and 296, gaps aside.
    Place contribution, honor, who, title, name;
  };

 protected:
  void update() override;
  void draw(Canvas& canvas) override;

 private:
  const DataEngine& i_;
  Text title_{this, {}, {}, look::small}, name_{this}, honor_{this, {}, {}, look::inColumn(look::body)},
      contribution_{this, {}, {}, look::inColumn(look::body)};
};

class CtlBroHallUI : public Piece {
 public:
  explicit CtlBroHallUI(Parent parent);

 protected:
  void onShown() override;
  void update() override;

 private:
  void fill();
  void choose(const std::string& memberID);

  Room inside_;
  Place side_ = inside_.left(316);
  // Lies in the same place as about_; choose() shows one of them at a time.
  CtlBroManageUI manage_{this, side_};

  // The facts below hang from this node, so one show() hides or brings back the lot.
  Node about_{this, side_};
  Room facts_;
  BrotherhoodView brotherhood_{&about_, facts_.top(72)};
  BroTreasury treasury_{&about_, facts_.top(100), BroTreasury::square};
  Stack own_{&about_, Stack::across, facts_.top(30)};
  IconAmount broCoin_{&own_, good::broCoin.picture};
  Text broCoinTitle_{&own_, Words::key(good::broCoin.text), {}, look::small};
  IconAmount war_{&about_, "BtnBattle", facts_.top(26), look::small};
  // The buttons' line is cut from the bottom before desc_ takes the rest.
  Place acts_ = facts_.bottom(look::touch);
  Button donate_{&about_, "BtnDonate"_t, [this] { u.openOver<CtlDonationUI>(); }, acts_.column(0, 2),
                 look::yes},
      announce_{&about_, "BtnAnnounce"_t, [this] { u.openOver<CtlBroAnnounceUI>(); }, acts_.column(1, 2)};
  ScrollView desc_{&about_, facts_.rest()};
  Text announcement_{&desc_.content};

  Node titles_{this, inside_.top(24)};
  CtlBroMemberItem::Columns columns_{ListRow::room()};
  Text members_{&titles_, {}, columns_.who, look::small},
      honorTitle_{&titles_, "Honor"_t, columns_.honor, look::inColumn(look::small)},
      contributionTitle_{&titles_, "Contribution"_t, columns_.contribution, look::inColumn(look::small)};
  RowList<CtlBroMemberItem> memberList_{this, inside_.rest()};
};
