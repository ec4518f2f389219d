// The three missions that a council can begin: who competes in each, and what the best of them win.
#pragma once

#include "core/Good.h"
#include "datatree/Field.h"

struct MissionKind {
  int policy;               // that begins it
  std::string_view name;    // its text, and the type of the message that brings a prize
  std::string_view desc;    // another text
  std::string_view flag;    // in a record of points: that they count here,
  std::string_view whose;   // and for whom
  std::string_view ranks;   // the list in the server's answer
  std::string_view prizes;  // how its constants begin

  std::string key() const { return "policy" + std::to_string(policy); }
};

inline constexpr std::array<MissionKind, 3> kMissionKinds{{
    {4, "SoloMission", "SoloMissionDesc", "playerMission", "uuid", "missionPlayerRank", "MISSION_PLAYER_"},
    {8, "BroMission", "BroMissionDesc", "brotherhoodMission", "ubid", "missionBrotherhoodRank",
     "MISSION_BROTHERHOOD_"},
    {14, "NationMission", "BroMissionDesc", "nationMission", "nation", "missionNationRank",
     "MISSION_NATION_"},
}};
inline constexpr const MissionKind &kSoloMission = kMissionKinds[0], &kBroMission = kMissionKinds[1],
                                   &kNationMission = kMissionKinds[2];

// From run to run the rewards grow.
double getMissionRewardRatio(Value funcNum);
// What a place wins, from 1 on; nothing from some place on. `constControl` is that of the settings.
std::vector<Lot> getMissionPrize(const MissionKind& kind, FieldView constControl, Value place, Value funcNum);
