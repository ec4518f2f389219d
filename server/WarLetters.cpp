/*
 * Turns the outcome of a war into messages to players. Everybody who scored at least one point
 * gets rewards worked out from his score and palace level; if the city was conquered, its new
 * owners and the members of the winning brotherhood are written to as well. One helper stamps each
 * letter with the city and the end of the war, and drops it if the id has no player record.
 */
#include "server/WarLetters.h"

#include "core/CityRewards.h"
#include "server/Brotherhoods.h"
#include "server/Mail.h"

namespace {

// Guards read nothing.
void send(Realm& realm, const WorldWar::Outcome& war, std::string_view uuid, BSONObject letter) {
  if (!realm.store.read(record::player, uuid)) return;
  letter["ucid"] = war.city;
  letter["timeStamp"] = war.time;
  sendMessage(realm, uuid, std::move(letter));
}

}  // namespace

void sendWarLetters(Realm& realm, const WorldWar::Outcome& war, FieldView gameSettings) {
  for (FieldView fighter : war.record["battleScore"]) {
    if (fighter["score"] < 1) continue;  // he was there, and that is all
    BSONObject letter{{"msgType", "CityRankRewards"}, {"rewards", DataTree::obj()}};
    for (const Lot& lot : cityRankRewards(gameSettings["worldWarSettings"], fighter["score"].GetNumber(),
                                          fighter["data"]["palaceLv"].GetNumber()))
      if (lot.amount > 0) letter["rewards"][lot.good->name] = lot.amount;
    send(realm, war, fighter.key(), std::move(letter));
  }
  if (!war.isConquered) return;
  constexpr Value kForAStar = 1000;
  FieldView city = realm.tables["cities/citiesHash"][war.city];
  for (FieldView owner : war.record["ownerList3"])
    send(realm, war, owner.text(), {{"msgType", "CityOccupied"}});
  // A city with an `st` of 3 brings each member 3000 money, whether he fought or not.
  for (FieldView member : realm.store.read(record::brotherhood, war.record["ubid"].text())["members"])
    send(realm, war, member.key(),
         {{"msgType", "BroCityRewards"},
          {"winnerName", war.record["ownerInfo3"]["username"]},
          {"rewards", BSONObject{{"money", safeMultiply(kForAStar, city["st"].GetNumber())}}}});
}
