// What features have changed since the server was last told. They say it by name:
//
//   i.sync.setBuilding();
//   i.sync.setScroll("scroll18");
//
// That also saves it within ten seconds. A heartbeat takes all marks when it leaves. If
// the server refuses it, they are put back to those that have come meanwhile.
#pragma once

#include "datatree/XSONObject.h"

// A part of the player's data that is sent as a whole.
struct SyncMark {
  std::string_view refreshKey;
  std::string_view flag;  // raised in the upload; some parts have none
  struct Copy {
    std::string_view field, path;  // of the upload, and in the player's data
  };
  std::array<Copy, 3> copies;  // what is not there is not sent
};

inline constexpr std::array<SyncMark, 17> kSyncMarks{{
    {"Buildings", "withBuilding", {{{"buildings", "buildings"}}}},
    {"DailyRewards", "", {{{"dailyRewards", "playerInfo.dailyRewards"}}}},
    {"PVPData", "", {{{"pvpData", "playerInfo.pvpData"}}}},
    {"Expedition", "", {{{"expedition", "playerInfo.expedition"}}}},
    {"KingData",
     "",
     {{{"king", "playerInfo.king"},
       {"zevozeRewarded", "playerInfo.zevozeRewarded"},
       {"reviewRewarded", "playerInfo.reviewRewarded"}}}},
    {"ArenaData", "", {{{"arena", "playerInfo.arena"}}}},
    {"DailyTaskData", "", {{{"dailyTask", "playerInfo.dailyTask"}}}},
    {"Units", "withUnits", {{{"units", "units"}}}},  // and "resetMilitaryReduce": 0
    {"Intel", "withIntel", {{{"intel", "intel"}}}},
    {"Strategy", "withStrategy", {{{"strategies", "strategies"}}}},
    {"Buff", "withBuff", {{{"buff", "buff"}}}},
    {"PlayerItems", "withPlayerItems", {{{"playerItems", "playerInfo.items"}}}},
    {"Mission", "withMission", {{{"missions", "missions"}}}},
    {"Bet", "withBet", {{{"bet", "bet"}}}},
    {"KingshipBuff",
     "",
     {{{"policyBuff", "playerInfo.policyBuff"}, {"equipmentBuff", "playerInfo.equipmentBuff"}}}},
    {"Civilizations", "withCivilizations", {{{"civilizations", "civilizations"}}}},
    {"Interact",
     "withInteract",
     {{{"interact.kingCoin", "interact.kingCoin"},
       {"interact.sendTrops", "interact.sendTrops"},
       {"interact.usedCoin", "interact.usedCoin"}}}},
}};

// What the president of a brotherhood sends of it.
inline constexpr std::array<SyncMark, 3> kBrotherhoodMarks{{
    {"Units", "withUnits", {{{"units", "brotherhood.units"}}}},
    {"Strategy", "withStrategy", {{{"strategy", "brotherhood.strategy"}}}},
    {"Buff", "withBuff", {{{"buff", "brotherhood.buff"}}}},
}};

// Sections of which only the changed entries are sent, and, for the president, what his brotherhood gained.
struct SyncEntries {
  std::string_view section, flag;
};
inline constexpr std::array<SyncEntries, 4> kSyncEntries{{
    {"scrolls", "withScroll"},
    {"compoundScrolls", "withCompoundScroll"},
    {"items", "withItem"},
    {"tasks", "withTasks"},
}};

class SyncMarks {
 public:
  explicit SyncMarks(XSONObject& db) : db_(db) {}

  void setBuilding() { addRefreshKey("Buildings"); }
  void setDailyRewards() { addRefreshKey("DailyRewards"); }
  void setPVPData() { addRefreshKey("PVPData"); }
  void setExpedition() { addRefreshKey("Expedition"); }
  void setInteract() { addRefreshKey("Interact"); }
  void setKingData() { addRefreshKey("KingData"); }
  void setArenaData() { addRefreshKey("ArenaData"); }
  void setDailyTaskData() { addRefreshKey("DailyTaskData"); }
  void setUnits();
  void setIntel() { addRefreshKey("Intel"); }
  void setStrategy() { addRefreshKey("Strategy"); }
  void setBuff() { addRefreshKey("Buff"); }
  void setPlayerItems() { addRefreshKey("PlayerItems"); }
  void setMission() { addRefreshKey("Mission"); }
  void setBet() { addRefreshKey("Bet"); }
  void setKingshipBuff() { addRefreshKey("KingshipBuff"); }
  void setCivilizations() { addRefreshKey("Civilizations"); }
  void setScroll(std::string_view index) { change().entries["scrolls"].emplace(index); }
  void setCompoundScroll(std::string_view index) { change().entries["compoundScrolls"].emplace(index); }
  void setScrollUpgrade() { change(); }  // each heartbeat tells of it
  void setItem(std::string_view index) { change().entries["items"].emplace(index); }
  void setTask(std::string_view index) { change().entries["tasks"].emplace(index); }
  void setDefenseReport(std::string_view urid) { change().defenseReports.emplace(urid); }
  void setPath(std::string_view path);  // whatever of it the upload has a place for
  void fullHeartbeat();                 // nearly everything
  void markAll();                       // all that is the player's own

  // The president's brotherhood. Scrolls and items are told as amounts that came or went. The game server takes nothing
  // of them, and prints that: what changes a brotherhood goes by a request of its own (server/BroRequests.h).
  void setBrotherhoodUnits() { change().brotherhoodKeys.insert("Units"); }
  void setBrotherhoodStrategy() { change().brotherhoodKeys.insert("Strategy"); }
  void setBrotherhoodBuff() { change().brotherhoodKeys.insert("Buff"); }
  void setBrotherhoodScroll(int scrollID, int lv, Value count);
  void setBrotherhoodCompoundScroll(int compoundScrollID, int lv, Value count);
  void setBrotherhoodItem(int itemID, Value count);

  // --- For the heartbeat.
  struct Marks {
    std::set<std::string_view> refreshKeys, brotherhoodKeys;                 // of the tables above
    std::map<std::string_view, std::set<std::string, std::less<>>> entries;  // by section
    std::set<std::string, std::less<>> defenseReports;                       // by urid
    BSONObject brotherhoodCounts;  // as in {"scrolls":{"scroll5":{"lv3Count":4}}}

    bool operator==(const Marks&) const = default;
  };
  const Marks& marked() const { return marks_; }
  Marks take() { return std::exchange(marks_, {}); }
  void putBack(Marks marks);
  bool takeUnsaved() { return std::exchange(unsaved_, false); }  // something was marked since the last time

 private:
  Marks& change() {
    unsaved_ = true;
    return marks_;
  }
  void addRefreshKey(std::string_view key) { change().refreshKeys.insert(key); }
  void count(std::string_view section, std::string_view entry, std::string_view number, Value count);

  XSONObject& db_;
  Marks marks_;
  bool unsaved_ = false;
};
