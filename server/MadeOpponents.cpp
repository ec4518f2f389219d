/*
 * Makes the data of opponents, recruits and armies from a model and the realm's tables.
 * makeOpponent puts together a drawn name, stores and honour near the model's, and an army from
 * makeArmyLike, which falls back on a recruit's types if the model has none. In both cases
 * makeArmy shares out the gold. Much is drawn at random and nothing is stored here, so whoever
 * needs the same opponent again has to keep him.
 */
#include "server/MadeOpponents.h"

#include "combat/Army.h"
#include "combat/CampaignArmy.h"
#include "combat/Offer.h"
#include "combat/PublicPlayer.h"
#include "core/UnitPrices.h"
#include "core/Units.h"
#include "server/Realm.h"

// The gold goes to his types in parts that differ by up to a half.
BSONObject makeArmy(Random& random, FieldView units, Value worth) {
  // Types without a phase keep the part 0 and get no soldiers. If two types draw 1 and 1.5, a
  // worth of 10,000 is split into 4,000 and 6,000, which at a price of 100 makes 40 and 60
  // soldiers.
  PerUnit<double> parts{};
  double all = 0;
  for (std::string_view type : kUnitTypes)
    if (units[type]["unitPhase"] > 0) all += parts[type] = random.within(1, 1.5);
  BSONObject army = BSONObject::obj();
  std::string_view last;
  for (std::string_view type : kUnitTypes) {
    army[type] = units[type];
    army.AddField(type, DataTree::obj());  // a changed game can have told of no such units
    Value price = calculatePrice(units[type]["atk"].GetNumber(), units[type]["health"].GetNumber());
    double share = all > 0 ? parts[type] / all * static_cast<double>(worth) : 0;
    army[type]["own"] = price > 0 ? roundEven(share / static_cast<double>(price)) : 0;
    if (price > 0 && parts[type] > 0) last = type;
  }
  // A small sum can round to no soldiers at all; then the last type with a phase and a price gets
  // one. If no type has both, the army stays empty.
  if (calcArmyValue(army) == 0 && !last.empty()) army[last]["own"] = 1;
  return army;
}

BSONObject makeArmyLike(Realm& realm, FieldView player, Value worth) {
  FieldView units = player["units"];
  if (std::ranges::any_of(kUnitTypes, [&](std::string_view type) { return units[type]["unitPhase"] > 0; }))
    return makeArmy(realm.random, units, worth);
  return makeArmy(realm.random, recruit(realm, 1)["units"], worth);
}

// Only the strongest of the battles counts: armies of 40,000 and 60,000 give 15,000. A barrack
// level of 0 is taken as 1.
Value leastWorth(Realm& realm, FieldView player) {
  FieldView campaigns = realm.tables["Campaigns"];
  Value stronger = 0;
  for (const std::string& battle :
       campaignBattles(campaigns, std::max<Value>(1, player["buildings"]["barrackLv"].GetNumber())))
    stronger = std::max(stronger, campaignArmy(campaigns, battle)["aiArmyValue"].GetNumber());
  return stronger / 4;
}

BSONObject recruit(Realm& realm, Value barrackLv) {
  BSONObject model = realm.tables["newPlayer"];
  for (Value level = 1; level <= barrackLv; ++level) {
    std::string name = realm.tables["Buildings"]["Barrack"]["lv" + std::to_string(level)]["unlockUnit"].str();
    FieldView unit = realm.tables["Units"][name];
    if (!unit) continue;
    // Strength adds up while the phase is replaced: units of one type with an atk of 10 and then
    // 15 add 25, and the type keeps the phase of the later one.
    Field own = model["units"][unit["unitType"].str()];
    own["unitPhase"] = unit["unitPhase"];
    for (const char* power : {"atk", "health"}) own[power].IncNumber(unit[power].GetNumber());
  }
  // One palace level for two of the barrack, rounded up: 5 gives 3, 20 gives 10.
  model["buildings"]["palaceLv"] = (barrackLv + 1) / 2;
  model["playerInfo"]["prestige"] = 450 * barrackLv * barrackLv;  // of who has built that
  return model;
}

// A family name and a given name of two people make a third one: so each family name of the table goes with men and
// women.
std::string madeName(FieldView names, Value number) {
  if (names.Count() == 0) return {};
  auto split = [&](Value n) {
    std::string name = names[n % names.Count()].text();
    size_t end = name.find(' ');
    if (end != std::string::npos) return std::pair(name.substr(0, end + 1), name.substr(end + 1));
    // Without a space the first character is the family name. Bytes of the form 10xxxxxx continue
    // a UTF-8 character, so they stay with it.
    for (end = 1; end < name.size() && (static_cast<unsigned char>(name[end]) & 0xc0) == 0x80;) ++end;
    return std::pair(name.substr(0, end), name.substr(std::min(end, name.size())));
  };
  // With each round through the list the given name comes from one place further on. With 5 names,
  // 0 to 4 give the table's own names, 7 joins the family name of entry 2 with the given name of
  // entry 3, and from 25 on the pairs repeat.
  return split(number).first + split(number + number / names.Count()).second;
}

std::string madeOpponentID() { return std::string(kMadeOpponent) + newGuid(); }

BSONObject makeOpponent(Realm& realm, FieldView model, Value worth) {
  Random& random = realm.random;
  FieldView names = realm.tables["madeOpponents"];
  std::string nation = names.Count() > 0 ? names[random.below(names.Count())].key() : "";
  FieldView ofNation = names[nation];
  BSONObject info{{"username", ofNation[random.below(std::max(1, ofNation.Count()))].text()},
                  {"nation", nation},
                  {"prestige", model["playerInfo"]["prestige"].GetNumber()},
                  {"palaceLv", palaceLvOf(model)}};
  for (const char* store : {"money", "material", "civilizationRes"}) {
    auto room = static_cast<double>(model["playerInfo"][store]["maxPoints"].GetNumber());
    // Between a third and two thirds full: where 9,000 fit, there are 3,000 to 6,000.
    info[store] = BSONObject{{"curPoints", roundEven(room * random.within(1. / 3, 2. / 3))}};
  }
  Value honor = model["battles"]["gloryMedals"].GetNumber() + random.between(-100, 100);
  return {{"playerInfo", info},
          {"units", makeArmyLike(realm, model, worth)},
          {"battles", BSONObject{{"gloryMedals", std::max<Value>(0, honor)}, {"bazinga", true}}}};
}
