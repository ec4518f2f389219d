/*
 * Adds the world war to the ways of battle, and sends troops to a city. deploy first asks
 * whyNotDeploy, then builds the request from the player's units and hands it to the parcels
 * together with its cost. Once the parcel has arrived, the handler set in the constructor counts
 * the battle and asks for news.
 */
#include "nation/NationRules.h"

#include "battle/BattleRules.h"
#include "core/Analytics.h"
#include "core/BuffManager.h"
#include "core/Deeds.h"
#include "core/Membership.h"
#include "core/Parcels.h"
#include "core/Path.h"
#include "core/UnitPrices.h"
#include "king/KingRules.h"
#include "nation/Deployment.h"
#include "net/RemoteDatabaseX.h"
#include "storage/Database.h"

class CtlWorldWarUI;

namespace way {

// Until the news holds some cities, line shows the same text with which whyNot refuses to enter.
const BattleWay worldWar{.name = "WorldWar",
                         .palaceLv = "wwUnlockPalaceLv",
                         .line =
                             [](const DataEngine& i) {
                               return i.nation.news.isHere() ? std::string()
                                                             : i.lng.getText("DownloadingData");
                             },
                         .whyNot = [](const DataEngine& i) -> Refusal {
                           if (i.nation.news.isHere()) return {};
                           return {.reason = Refusal::upgrading, .key = "DownloadingData"};
                         },
                         .enter = [](DataEngine& i) -> Refusal {
                           i.shell.open<CtlWorldWarUI>();
                           return {};
                         },
                         .load =
                             [](DataEngine& i) {
                               // Has an effect once the first request for all cities has gone out;
                               // before that, ask does nothing.
                               if (!i.nation.news.isHere()) i.nation.news.ask();
                             }};

}  // namespace way

NationRules::NationRules(DataEngine& i) : Feature(i, "nation") {
  i.battle.add(way::worldWar);
  i.parcels.add(service::uploadCityBattleDetails,
                {.arrived =
                     [this](FieldView, FieldView) {
                       i_.king.earnChest("worldWar");
                       numberAt(i_.d.db, "playerInfo.wwBattleCount").IncNumber(1);
                       i_.deeds.did(deed::deploy);
                       news.ask();  // how it went
                     },
                 .tellsPrice = true});
}

// --- Deployment

Refusal NationRules::deploy(const std::string& city, const PerUnit<Value>& troops, Value illusions) {
  if (Refusal why = whyNotDeploy(i_, city)) return why;
  // Negative numbers count as none here, and become 0 below.
  if (std::ranges::all_of(troops, [](Value number) { return number <= 0; }))
    return {.reason = Refusal::missing, .key = "DeployMoreHint"};
  BSONObject army{{"units", FieldView(i_.d.db)["units"]}};
  army["units"].RemoveField("broArmy");  // whom his brotherhood lends him stay at home
  for (size_t type = 0; type < kUnitTypes.size(); ++type) {
    Field unit = army["units"][kUnitTypes[type]];
    // A type without an entry in the player's units is left out of the army.
    if (!unit) continue;
    // The number sent replaces the number owned, so a type that stays at home travels as 0 and not
    // with all that the player has.
    unit["own"] = std::max<Value>(0, troops[type]);
    unit["population"] = i_.units.getCurrentUnitPopulationByType(kUnitTypes[type]);
  }
  for (int times = 0; times < 2; ++times) i_.bm.updateUnitAttack(army);
  updateUnitPrice(army);
  BSONObject request{{"ucid", city},           {"username", i_.d.username}, {"id", i_.d.uuid},
                     {"uuid", i_.d.uuid},      {"ubid", getUBID(i_)},       {"type", "player"},
                     {"units", army["units"]}, {"deployMulti", illusions}};
  // This product goes to the analytics alone; what the player pays is in the result of
  // getCityDeployCost. Three illusions at 20 gems are reported as -60.
  const Value gems = safeMultiply(illusions, getWWIllusionPrice(i_, troops));
  auto left = [this, gems] {
    i_.shell.toast(i_.lng.getText("DeployWaitServer"), "red");
    if (gems > 0) i_.analytics.event("gemWWIllusion", "", "", -gems);
  };
  return i_.parcels.send(service::uploadCityBattleDetails, getCityDeployCost(i_, city, troops, illusions),
                         "deploy", std::move(request), std::move(left));
}
