/*
 * Turns a building's numbers into lines for display: production, storage, current fill, boost and
 * policy, each only where the kind has it. The order matters, because the fill lines borrow the
 * picture of the line before them. Nothing is changed here.
 */
#include "city/BuildingFacts.h"

#include "core/BuffManager.h"
#include "core/Format.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

namespace {

// The bonus is written behind the base amount as a sum of its own, and left out unless it is above
// 0. The bar compares the base amount only.
BuildingFact printed(const DataEngine& i, const Building& building, const std::string& picture) {
  Value print = building.level(building.lv())["print"].GetNumber();
  Value bonus = scaled(print, i.bm.getAlchemyBroBuff());
  std::string sum = getNumberText(print, i.lng) + (bonus > 0 ? '+' + getNumberText(bonus, i.lng) : "");
  return {picture, i.lng.getText("Alchemy"), sum + "/4" + i.lng.getText("Hour"), building.share("print")};
}

// Each kind points to the BuffManager method that gives its own boost, so call this only for a
// kind that produces something. At 0 the line stays, but grey.
BuildingFact boost(const DataEngine& i, const BuildingKind& kind) {
  float buff = (i.bm.*kind.produces.bonus)();
  return {"upIcon", "", i.bm.getProductBuffInfo(buff), {}, buff > 0};
}

// How much of the room that all such buildings have together is taken.
BuildingFact current(const DataEngine& i, const std::string& picture, Value amount, Value most) {
  // An overfull store, say 120 of 100, still gives a full bar of 1, while the text shows the true
  // numbers.
  float part = safeDivide(static_cast<float>(amount), static_cast<float>(most));
  return {picture, i.lng.getText("Current"), getNumberText(amount, i.lng) + '/' + getNumberText(most, i.lng),
          clamp01(part)};
}

}  // namespace

std::vector<BuildingFact> factsOf(const DataEngine& i, const Building& building) {
  std::vector<BuildingFact> facts;
  const BuildingKind& kind = building.kind();
  const auto& [produces, stores] = std::tie(kind.produces, kind.stores);
  if (produces.good) {
    std::string picture(produces.good->picture);
    facts.push_back({picture, i.lng.getText("Production"),
                     '+' + getNumberText(building.production(), i.lng) + '/' + i.lng.getText("Hour"),
                     building.share("auto")});
    if (kind == kind::bank) facts.push_back(printed(i, building, picture));
  }
  if (stores.good) {
    bool isRoom = stores.good == &good::population;
    facts.push_back({std::string(stores.good->picture), i.lng.getText(isRoom ? "Max" : "MaxStorage"),
                     getNumberText(building.storage(), i.lng), building.share(stores.field)});
  }
  FieldView player = i.d.db["playerInfo"];
  // There must be a line already, from a good that the kind makes or stores. The camp's fill comes
  // from the player's totals, the black suite's from its own record.
  if (kind == kind::camp)
    facts.push_back(current(i, facts.back().picture, player["currentPopulation"].GetNumber(),
                            player["maxPopulation"].GetNumber()));
  if (kind == kind::blackSuite)
    facts.push_back(
        current(i, facts.back().picture, building.record()["currentAmount"].GetNumber(), building.storage()));
  if (produces.good) facts.push_back(boost(i, kind));
  // Kinds other than these two get 0, and so no policy line.
  float policy = kind == kind::bank      ? i.bm.getMoneyPolicyBuff()
                 : kind == kind::factory ? i.bm.getMaterialPolicyBuff()
                                         : 0;
  if (policy > 0) facts.push_back({"BtnCouncil", "", i.bm.getPolicyBuffInfo(policy)});
  return facts;
}
