// The real-time map: the arenas to which the player can go, the one that he is in, and his troops there.
#pragma once

#include "core/Cost.h"
#include "core/Feature.h"
#include "core/Notice.h"
#include "core/Refusal.h"
#include "engine/Routine.h"

class WorldMapRules : public Feature {
 public:
  explicit WorldMapRules(DataEngine& i);
  void addPanels(UIEngine& u) override;

  // --- The way in, as the server last told.
  void getRTSInitData();  // asks anew
  bool initRTSDataReceieved = false;
  BSONObject arenaList = BSONObject::arr();
  BSONObject countdownArenas = BSONObject::obj();  // when those open that are closed now
  BSONObject playerArenas = BSONObject::obj();     // those that he has joined, by their ids
  FieldView listed(std::string_view uaid) const;   // nothing: it isn't open to him

  Cost joinPrice(const std::string& arenaType) const;
  Refusal joinArena(const std::string& uaid, const std::string& arenaType);  // he enters as soon as he is in

  // --- The arena that was last on show.
  FieldView arena() const;
  Notice<const std::string&> placeChanged;  // once for each message; empty: the whole arena is new
  // Not every server tells changes over the map's line. As long as none has come, the arena is fetched again and again.
  bool hearsChanges = false;
  void keepUp();  // while somebody looks at it

  // --- Troops
  static constexpr std::string_view kCamp = "camp";
  FieldView unitsAt(const std::string& city) const;  // the player's, there or in the camp

  struct Deployment {
    std::string sourceCity, targetCity, ucid = "normal";
    std::map<std::string, Value> units;  // by their keys among the source's units
  };
  Refusal deploy(const Deployment& deployment);

 private:
  void addAnswers();
  void keepArena(FieldView arena);
  void fetchAgain();
  void patch(BSONObject message);
  void apply(FieldView message);
  void joined(FieldView request, FieldView answer);
  void deployed(FieldView answer);
  void showReason(FieldView answer) const;
  Routine marchOn(BSONObject request);  // from one place of the map to another
  BSONObject marchData(const Deployment& deployment) const;

  std::string joining_;  // where he wants to be
  int marchingOn_ = 0;
  std::weak_ptr<void> fetching_;  // the arena on show, as long as it is fetched again
  Value fetched_ = 0;             // when it last was
  bool isFetching() const { return !fetching_.expired(); }
  std::deque<BSONObject> early_;  // patches of arenas that are on their way
};
