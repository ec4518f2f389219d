/*
 * Keeps the state of the world war up to date. frame first requests all cities, then what is
 * outdated whenever the interval is over, and the answers to both requests end in take. From there
 * the data goes to the rankings, the held cities, the city records, the nations at war and the
 * buffs. start clears both flags, so that everything is asked for and announced anew.
 */
#include "nation/WarNews.h"

#include "core/BuffManager.h"
#include "core/Cities.h"
#include "core/Ranks.h"
#include "nation/CityLists.h"
#include "nation/HeldCities.h"
#include "nation/WarNotices.h"
#include "net/RemoteDatabaseX.h"
#include "storage/Database.h"

WarNews::WarNews(DataEngine& i) : i_(i) {
  for (const Service* service : {&service::queryCitiesData, &service::queryCitiesDataByIDs})
    i.r.answer(*service, [this](BSONObject answer, Handled) { take(std::move(answer)); });
}

bool WarNews::isHere() const { return i_.cities.cityXSON().Count() > 0; }

void WarNews::frame(double dt) {
  if (!i_.cities.loaded()) return;
  if (!isAsked_) {
    // If the request returns false, the flag stays false and the next frame tries again.
    isAsked_ = i_.r.request(service::queryCitiesData, allCities());
  } else if (next_.due(dt)) {
    ask(false);
  }
}

// A server can answer with less than all cities, by what is near to him and his.
BSONObject WarNews::allCities() const {
  FieldView db = i_.d.db, player = db["playerInfo"], here = player["location"];
  BSONObject nearby = BSONObject::arr();
  for (const std::string& city : listCities(i_, CityList::nearby)) nearby.Add(city);
  return {{"queryNearby", true},
          {"locationKey", std::to_string(here["latitude"].GetNumber()) + ',' +
                              std::to_string(here["longitude"].GetNumber())},
          {"NearbyUCIDList", nearby},
          {"queryOccupied", true},
          {"uuid", player["uuid"].text()},
          {"ubid", db["interact"]["ubid"].text()},
          {"queryMajor2", true}};
}

void WarNews::ask() {
  // Before the first request there is nothing to refresh.
  if (isAsked_) ask(true);
}

void WarNews::ask(bool updateRank) {
  // An early question from a panel also puts off the next regular one.
  next_.restart();
  i_.r.request(service::queryCitiesDataByIDs,
               {{"updateRank", updateRank}, {"requestedCitiesID", i_.cities.outdated(i_.d.serverTime)}});
}

void WarNews::take(BSONObject answer) {
  if (answer["request"] != "success") return;  // it is asked again
  FieldView told = answer["citiesData"];
  if (FieldView ranks = told["brotherhoodRankData3"])
    i_.ranks.take(BSONObject{{"worldDominationRank", ranks}});
  if (FieldView ranks = told["playerRankData3"]) i_.ranks.take(BSONObject{{"worldWarRank", ranks}});
  updateHeldCities(i_, told["occupiedCitiesData3"]);  // without it he holds none
  // told looks into answer, so this move has to come after its last use. The two updates below
  // read the city records and need the new ones.
  i_.cities.take(std::move(answer));
  updateNationWars(i_);
  i_.bm.updateCityBuff(i_.cities.cityData, i_.cities.cityXSON());
  if (!std::exchange(isAnnounced_, true)) announceWars(i_);
}
