#include "nation/NationRules.h"

#include "core/BuffManager.h"
#include "core/Cities.h"
#include "core/Ranks.h"
#include "nation/HeldCities.h"
#include "net/RemoteDatabaseX.h"
#include "storage/Database.h"

NationRules::NationRules(DataEngine& i) : Feature(i, "nation") {
  for (const Service* service : {&service::queryCitiesData, &service::queryCitiesDataByIDs})
    i.r.answer(*service, [this](BSONObject answer, Handled) { take(std::move(answer)); });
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
