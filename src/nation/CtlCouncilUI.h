// The council of the player's nation: who sits in it, what it can enact, and who led it before. Before the
// first election it shows who leads in the war.
#pragma once

#include "engine/RowList.h"
#include "nation/CtlCouncilDonateCiv.h"
#include "nation/CtlCouncilProclamationItem.h"
#include "nation/CtlCouncilRankItem.h"
#include "social/Conqueror.h"
#include "ui/IconAmount.h"
#include "ui/Panel.h"
#include "ui/TabView.h"

// Declares the panel as a footer with two buttons and totals, and three tabs above it. The first
// tab has two pages laid over each other, council_ and election_, of which update() shows one.
// Places are cut from Room fields as the members are built, so moving a declaration changes the
// layout or uses a Room that is not built yet.
class CtlCouncilUI : public Panel {
 public:
  explicit CtlCouncilUI(UIEngine& u);

 protected:
  void onShown() override;
  void update() override;

 private:
  void fillSeats();
  void fillHistory();
  void fillElection();
  void openRespect();

  // Cut from the bottom of the page before tabs_ takes the rest.
  Room below_{page.bottom(look::line)};
  Button donate_{this, "SCDonate"_t, [this] { u.openOver<CtlCouncilDonateCiv>(); }, below_.right(180),
                 look::yes};
  Button salute_{this, {}, [this] { openRespect(); }, below_.right(180), look::yes};
  Place totals_ = below_.rest();
  IconAmount civilization_{this, good::broCivilizationRes.picture, totals_.row(0, 2, 0).column(0, 2)},
      respect_{this, "BtnCouncil", totals_.row(0, 2, 0).column(1, 2)};
  Text warBuff_{this, {}, totals_.row(1, 2, 0).column(0, 2), look::small},
      shopBuff_{this, {}, totals_.row(1, 2, 0).column(1, 2), look::small};

  TabView tabs_{this, page.rest()};

  Node& seatPage_ = tabs_.page("SupremeCouncil"_t);
  Node council_{&seatPage_, Place::inside()};
  Room councilRoom_;
  Node titles_{&council_, councilRoom_.top(24)};
  // The same split that the rows use, over the room of a row, so that the titles stand above their
  // columns.
  CtlCouncilRankItem::Columns columns_{ListRow::room()};
  Text presidentTitle_{&titles_, "BroLeader"_t, columns_.president, look::small},
      shareTitle_{&titles_, "SCContribTitle"_t, columns_.share, look::centred(look::small)},
      buffTitle_{&titles_, "SCBuffTitle"_t, columns_.buff, look::centred(look::small)};
  RowList<CtlCouncilRankItem> seats_{&council_, councilRoom_.rest()};

  Node election_{&seatPage_, Place::inside()};
  Room electionRoom_;
  Room head_{electionRoom_.top(30)};
  Countdown electionCountdown_{&election_, Countdown::readable, head_.right(180), look::atEnd(look::heading)};
  Text electionTitle_{&election_, "SCElection"_t, head_.rest(), look::heading};
  Text electionHint_{&election_, "SCElectionHint"_t, electionRoom_.top(26), look::small};
  RankList leaders_{&election_, electionRoom_.rest(), conquerorColumns()};

  RowList<CtlCouncilProclamationItem> policies_{&tabs_.page("Policy"_t), Place::inside()};
  RowList<CtlCouncilRankItem> history_{&tabs_.page("HallOfFame"_t), Place::inside()};
  // Both lists are refilled from the database on every tick. The election list is left out, since
  // it is filled when ranks arrive. The timer is declared last, after the lists that its callback
  // uses.
  Every anew_{this, 1, [this] {
                fillSeats();
                fillHistory();
              }};
};
