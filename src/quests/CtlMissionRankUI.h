// Who leads in the missions, and what the best will win.
#pragma once

#include "core/MissionKind.h"
#include "ui/Countdown.h"
#include "ui/Every.h"
#include "ui/RankList.h"
#include "ui/TabView.h"

// The ranks of one mission. While the mission is not active, a notice replaces the list and its
// countdown.
class CtlMissionRankList : public Piece {
 public:
  CtlMissionRankList(Parent parent, const MissionKind& kind, Words who);

  const MissionKind& kind() const { return kind_; }
  void fill(FieldView ranks);

 protected:
  void update() override;

 private:
  RankList::Entry read(FieldView record, Value place) const;

  // A reference to the shared constant, whose address tells read how to take a record apart.
  const MissionKind& kind_;
  Room all_ = Place::inside();
  Room head_ = all_.top(28);
  Countdown countdown_{this, Countdown::readable, head_.right(200), look::atEnd(look::heading)};
  Text countdownTitle_{this, "MissionCountdown"_t, head_.rest(), look::small};
  RankList ranks_;
  // Covers the same room as the parts above; update shows either it or them.
  RowList<ListRow> notStarted_{this, Place::inside()};  // an empty one, which says so
};

class CtlMissionRankUI : public Piece {
 public:
  explicit CtlMissionRankUI(Parent parent) : Piece(parent, Place::inside()) {}

 private:
  Routine ask();

  // Must be declared before the lists, as their constructors ask it for their pages.
  TabView tabs_{this, Place::inside()};
  CtlMissionRankList player_{tabs_.page("SoloMission"_t), kSoloMission, "PlayerName"_t},
      brotherhood_{tabs_.page("BroMission"_t), kBroMission, "Brotherhood"_t},
      nation_{tabs_.page("NationMission"_t), kNationMission, "NationTitle"_t};
  // Asks again at intervals, which also makes up for a request that failed.
  Every anew_{this, 10, [this] { start(ask()); }};
};
