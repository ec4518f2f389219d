// What the game server gives out: its settings, its tables, and the example player who has an army. Here he has
// no strategies and no running items.
#pragma once

#include "combat/Encounter.h"

struct Examples {
  BSONObject settings = read("battleSettings"), unitTable = read("Units"),
             grown = read("players")["grown"]["player"];

  Examples() {
    settings.Merge(read("gameSettings"));
    for (const char* bonuses : {"strategies", "buff"}) grown.RemoveField(bonuses);
    grown["playerInfo"]["username"] = "grown";
    grown["playerInfo"]["password"] = "correct horse";
    grown["playerInfo"]["permKey"] = "KEYOFTHEFILESABC";
  }

  // The same player with so many times his units.
  BSONObject times(double factor) const {
    BSONObject player = grown;
    for (std::string_view type : kUnitTypes) {
      Field own = player["units"][type]["own"];
      own.SetNumber(roundEven(static_cast<double>(own.GetNumber()) * factor));
    }
    return player;
  }
  Encounter meet(FieldView attacker, FieldView defender, const BattleMode& mode = battle::normal) const {
    return {.mode = mode,
            .attacker = attacker,
            .defender = defender,
            .oppID = "somebody",
            .gameSettings = settings,
            .unitTable = unitTable,
            .now = 1'000'000};
  }

 protected:
  static BSONObject read(const std::string& name) {
    std::ifstream file("server/data/" + name + ".json");
    return BSONObject(std::string(std::istreambuf_iterator<char>(file), {}));
  }
};
