// What a player has done. Features tell it when it is done, and know nobody who counts it; who counts connects:
//
//   i.deeds.did(deed::trainUnits, 30);
//   i.deeds.done.connect([this](const Done& done) { if (done.deed == deed::trainUnits) ... });
#pragma once

#include "core/Notice.h"
#include "datatree/Value.h"

struct Deed {
  std::string_view name;
  friend bool operator==(const Deed&, const Deed&) = default;
};

namespace deed {
// --- The city
inline constexpr Deed build{"build"};      // of a building of that kind
inline constexpr Deed upgrade{"upgrade"};  // of such a building, begun
inline constexpr Deed print{"print"};
inline constexpr Deed summon{"summon"};
inline constexpr Deed evolve{"evolve"};  // of the civilisation with that number, begun
// --- The army
inline constexpr Deed trainUnits{"trainUnits"};
inline constexpr Deed trainSpies{"trainSpies"};
inline constexpr Deed activateScroll{"activateScroll"};
// --- Battles
inline constexpr Deed matchBattle{"matchBattle"};
inline constexpr Deed matchRequest{"matchRequest"};  // one that the server computes: all but the first
inline constexpr Deed campaignBattle{"campaignBattle"};
inline constexpr Deed arenaBattle{"arenaBattle"};
inline constexpr Deed targetBattle{"targetBattle"};
inline constexpr Deed expeditionBattle{"expeditionBattle"};
inline constexpr Deed shield{"shield"};
// --- The casino
inline constexpr Deed betGold{"betGold"};
inline constexpr Deed betGem{"betGem"};
// --- What the player has looked at, however he got there: the panel tells it
inline constexpr Deed openBattles{"openBattles"};
inline constexpr Deed openInventory{"openInventory"};
inline constexpr Deed openMissions{"openMissions"};
inline constexpr Deed openCouncil{"openCouncil"};
// --- Others
inline constexpr Deed chatWorld{"chatWorld"};
inline constexpr Deed chatBrotherhood{"chatBrotherhood"};
inline constexpr Deed donate{"donate"};  // of that resource
inline constexpr Deed earnBroCoins{"earnBroCoins"};
inline constexpr Deed borrowUnits{"borrowUnits"};
inline constexpr Deed payRespect{"payRespect"};
inline constexpr Deed deploy{"deploy"};
}  // namespace deed

struct Done {
  Deed deed;
  Value amount = 1;
  std::string_view of = {};  // what it was done to, where that makes a difference
};

class Deeds {
 public:
  void did(Deed deed, Value amount = 1, std::string_view of = {}) const { done({deed, amount, of}); }
  Notice<const Done&> done;
};
