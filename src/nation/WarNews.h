// What the server tells of the world war: all cities once a start, and from then on what has changed. While nobody
// looks, it is asked every 200 seconds; the panels of the war ask more often:
//
//   Every news_{this, WarNews::often, [this] { i.nation.news.ask(); }};
#pragma once

#include "core/DataEngine.h"
#include "core/Interval.h"
#include "core/Notice.h"

class WarNews {
 public:
  static constexpr double often = 20;

  explicit WarNews(DataEngine& i);

  void start() { isAsked_ = isAnnounced_ = false; }
  void frame(double dt);

  bool isHere() const;  // all cities are known
  void ask();           // for what has changed, and for the rankings
  Notice<> seen;        // the player looks at the cities: once for each time that their panel opens

 private:
  BSONObject allCities() const;  // what it asks for first
  void ask(bool updateRank);
  void take(BSONObject answer);

  DataEngine& i_;
  bool isAsked_ = false;      // for all cities
  bool isAnnounced_ = false;  // what is fought over now
  Interval next_{200};
};
