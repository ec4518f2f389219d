/*
 * Finds an opponent by mode and id in the lists of Opponents, and tells by the server's clock
 * whether those of a mode may still be used.
 */
#include "core/Opponents.h"

#include "storage/Database.h"

FieldView Opponents::find(std::string_view mode, std::string_view id) const {
  // The lists keep this name beside the ids; without the check it would be found as an opponent.
  if (id == "validUntil") return {};
  if (mode == "normal") return playerMatchList[id];
  if (mode == "broWar") return broMatchList[id];
  if (mode == "arena") return arenaMatchData["matchData"][id];
  if (mode == "campaign") return aiOpp;
  if (mode == "expedition") return expeditionOppList[id];
  return mode == "target" && targetPlayer["targetUUID"] == id ? FieldView(targetPlayer) : FieldView();
}

bool Opponents::isOppCacheValid(std::string_view mode) const {
  if (mode == "campaign") return true;
  const std::pair<std::string_view, const XSONObject*> lists[] = {{"normal", &playerMatchList},
                                                                  {"broWar", &broMatchList},
                                                                  {"arena", &arenaMatchData},
                                                                  {"target", &targetPlayer}};
  // A mode without a row here, such as "expedition", gets false.
  return std::ranges::any_of(lists, [&](const auto& list) {
    return list.first == mode && *list.second && (*list.second)["validUntil"] >= i_.d.serverTime;
  });
}
