/*
 * Builds a brotherhood's record after an existing one: name, icon and nation are drawn from a
 * table, and for each member of the model who is still there a made one takes his place.
 * makeMember gives him army, buildings and honour, and makeBrotherhood adds his identity and rank.
 * The finished record is only returned; keeping it is left to the caller.
 */
#include "server/MadeBrotherhoods.h"

#include "combat/Army.h"
#include "combat/PublicPlayer.h"
#include "server/MadeOpponents.h"
#include "server/Offers.h"
#include "server/Realm.h"

namespace {

FieldView draw(Random& random, FieldView list) { return list[random.below(list.Count())]; }

// Everybody whom the table "madeOpponents" names, in any order.
std::vector<std::pair<std::string, std::string>> people(Realm& realm) {
  std::vector<std::pair<std::string, std::string>> all;
  for (auto [nation, names] : realm.tables["madeOpponents"])
    for (FieldView name : names) all.emplace_back(nation, name.text());
  for (size_t n = all.size(); n > 1; --n)
    std::swap(all[n - 1], all[static_cast<size_t>(realm.random.below(static_cast<int64_t>(n)))]);
  return all;
}

BSONObject makeMember(Realm& realm, const std::string& model) {
  BSONObject like = offers::standing(realm, model);
  // Multiplied before dividing, since in whole numbers the percentage alone would become 0 or 1:
  // 50,000 at 75 gives 37,500.
  Value worth = safeMultiply(calcArmyValue(like["units"]), realm.random.between(60, 121)) / 100;
  // leastWorth lifts a poor army to its floor, even if that is more than 120 % of the model's.
  return {{"units", makeArmyLike(realm, like, std::max(worth, leastWorth(realm, like)))},
          {"buildings", BSONObject{{"palaceLv", palaceLvOf(like)},
                                   {"barrackLv", like["buildings"]["barrackLv"].GetNumber()}}},
          {"battles", BSONObject{{"gloryMedals", like["battles"]["gloryMedals"].GetNumber()}}}};
}

}  // namespace

BSONObject makeBrotherhood(Realm& realm, FieldView model) {
  FieldView nation = draw(realm.random, realm.tables["madeBrotherhoods"]), known = draw(realm.random, nation);
  const BSONObject name{{"brotherhoodName", known["name"].text()},
                        {"brotherhoodIcon", known["icon"].text()},
                        {"brotherhoodNation", nation.key()}};
  BSONObject made = name;
  made["ubid"] = newGuid();
  for (const char* like : {"lv", "totalContribution"}) made[like] = model[like];
  made["members"] = DataTree::obj();
  auto names = people(realm);
  for (FieldView member : model["members"]) {
    if (!realm.players.isThere(member.key())) continue;
    const std::string id = newGuid();
    BSONObject player = makeMember(realm, member.key());
    // The pair is a copy, so it outlives pop_back. Taking from the end uses each entry of the
    // table once; when none is left, the member's id serves as his name, and he gets the
    // brotherhood's nation.
    auto [home, username] = names.empty() ? std::pair(nation.key(), id) : names.back();
    if (!names.empty()) names.pop_back();
    player["playerInfo"] = BSONObject{{"uuid", id}, {"username", username}, {"nation", home}};
    player["interact"] = BSONObject{{"ubid", made["ubid"]}};
    player["brotherhood"] = name;
    made["members"][id] = BSONObject{{"president", member["president"].GetNumber()},
                                     {"officer", member["officer"].GetNumber()},
                                     {"after", member.key()},
                                     {"player", player}};
  }
  return made;
}
