#include "nation/NationRules.h"

#include "core/BuffManager.h"
#include "core/Cities.h"
#include "core/Deeds.h"
#include "core/Membership.h"
#include "core/Parcels.h"
#include "core/Path.h"
#include "core/Ranks.h"
#include "core/Sync.h"
#include "core/UnitPrices.h"
#include "engine/Platform.h"
#include "king/KingRules.h"
#include "nation/Deployment.h"
#include "nation/HeldCities.h"
#include "net/RemoteDatabaseX.h"
#include "storage/Database.h"

NationRules::NationRules(DataEngine& i) : Feature(i, "nation") {
  for (const Service* service : {&service::queryCitiesData, &service::queryCitiesDataByIDs})
    i.r.answer(*service, [this](BSONObject answer, Handled) { take(std::move(answer)); });
  i.parcels.add(service::uploadCityBattleDetails, {.arrived = [this](FieldView, FieldView) {
                  i_.king.earnChest("worldWar");
                  numberAt(i_.d.db, "playerInfo.wwBattleCount").IncNumber(1);
                  i_.deeds.did(deed::deploy);
                  outdated_.restart(outdated_.period);  // how it went
                }});
}

void NationRules::frame(double dt) {
  if (!i_.cities.loaded()) return;
  if (!isAsked_) {
    isAsked_ = i_.r.request(service::queryCitiesData);
  } else if (outdated_.due(dt)) {
    i_.r.request(service::queryCitiesDataByIDs,
                 {{"updateRank", false}, {"requestedCitiesID", i_.cities.outdated(i_.d.serverTime)}});
  }
}

void NationRules::take(BSONObject answer) {
  if (answer["request"] != "success") return;  // it is asked again
  FieldView told = answer["citiesData"];
  if (FieldView ranks = told["brotherhoodRankData3"])
    i_.ranks.take(BSONObject{{"worldDominationRank", ranks}});
  if (FieldView ranks = told["playerRankData3"]) i_.ranks.take(BSONObject{{"worldWarRank", ranks}});
  if (FieldView held = told["occupiedCitiesData3"]) updateHeldCities(i_, held);
  i_.cities.take(std::move(answer));
  updateNationWars(i_);
  i_.bm.updateCityBuff(i_.cities.cityData, i_.cities.cityXSON());
}

// --- Deployment

Refusal NationRules::deploy(const std::string& city, const PerUnit<Value>& troops, Value illusions) {
  if (Refusal why = whyNotDeploy(i_, city)) return why;
  if (std::ranges::all_of(troops, [](Value number) { return number <= 0; }))
    return {.reason = Refusal::missing, .key = "DeployMoreHint"};
  if (i_.parcels.isUnderway(service::uploadCityBattleDetails)) return {.reason = Refusal::upgrading};
  i_.platform.game().start(send(city, troops, illusions));
  return {};
}

Routine NationRules::send(std::string city, PerUnit<Value> troops, Value illusions) {
  Waiting cover = i_.shell.wait();
  co_await i_.sync.beInStep();
  BSONObject army{{"units", FieldView(i_.d.db)["units"]}};
  army["units"].RemoveField("broArmy");  // whom his brotherhood lends him stay at home
  for (size_t type = 0; type < kUnitTypes.size(); ++type)
    if (Field unit = army["units"][kUnitTypes[type]]) unit["own"] = std::max<Value>(0, troops[type]);
  for (int times = 0; times < 2; ++times) i_.bm.updateUnitAttack(army);
  updateUnitPrice(army);
  BSONObject request{{"ucid", city},           {"username", i_.d.username}, {"id", i_.d.uuid},
                     {"uuid", i_.d.uuid},      {"ubid", getUBID(i_)},       {"type", "player"},
                     {"units", army["units"]}, {"deployMulti", illusions}};
  bool isSent = i_.parcels.send(service::uploadCityBattleDetails,
                                getCityDeployCost(i_, city, troops, illusions), "deploy", std::move(request));
  if (isSent) i_.shell.toast(i_.lng.getText("DeployWaitServer"), "red");
}
