// Every bonus that the player has from outside his army and his buildings: from the nation's council, his
// brotherhood, his king, boosts, items, and the cities that he holds. A value is computed from the player's
// data when somebody asks for it; a source that is not there adds nothing.
//
//   i.goods.incMoney(scaled(level["auto"].GetNumber(), 1 + i.bm.getMoneyProductBuff()));
#pragma once

#include "core/ArmyBonuses.h"
#include "core/BuildingKind.h"
#include "core/DataEngine.h"

class BuffManager {
  // Where a bonus comes from, and which one it is there. A brotherhood's have numbers: 1 is for prints, 3 for
  // material, 5 for civilisation resource, and the others for strategies.
  struct Source {
    enum From { council, brotherhood, king, boost, item } from;
    std::string_view name;
  };
  using enum Source::From;

 public:
  explicit BuffManager(DataEngine& i) : i_(i) {}

  // --- Bonuses, to be added to 1
  float getTimesandProductBuff() const { return sum({{boost, "timeSand"}}); }
  float getCivResProductBuff() const {
    return sum({{boost, "civilizationRes"}, {brotherhood, "5"}, {king, "civResBuff"}});
  }
  float getMoneyProductBuff() const {
    return sum({{council, "policy12"}, {boost, "money"}, {king, "moneyBuff"}});
  }
  float getMaterialProductBuff() const {
    return sum({{council, "policy10"}, {boost, "material"}, {brotherhood, "3"}, {king, "materialBuff"}});
  }
  std::string getProductBuffInfo(float productBuff) const;  // "Boost in total 115%"

  // What is in these, where it is shown alone.
  float getDoubleBuff(const Good& resource) const { return sum({{boost, resource.name}}); }
  float getMoneyPolicyBuff() const { return sum({{council, "policy12"}}); }
  float getMaterialPolicyBuff() const { return sum({{council, "policy10"}}); }
  bool isMoneyPolicyBuffValid() const { return getMoneyPolicyBuff() > 0; }
  bool isMaterialPolicyBuffValid() const { return getMaterialPolicyBuff() > 0; }
  std::string getPolicyBuffInfo(float policyBuff) const;  // "Council boost +10%"

  float getAlchemyBroBuff() const { return sum({{brotherhood, "1"}}); }  // for what a bank prints
  float getCasinoBuff() const { return sum({{council, "policy6"}}); }
  Value getCasinoResourceFinal(Value reward) const { return scaled(reward, 1 + getCasinoBuff()); }
  float getStrategyBroBuff(std::string_view strategy) const;

  // --- Factors for prices and times; never below 0. The king alone leaves at least a quarter, but for
  // `getTSTrainBuff`.
  float getKingTrainMoneyBuff() const { return reduced("trainMoneyBuff"); }
  float getKingSpyTSBuff() const { return reduced("trainSpyTSBuff"); }
  float getKingSpyMaterialBuff() const { return reduced("trainSpyMaterialBuff"); }
  float getKingSpyMarchTimeBuff() const { return reduced("spyMarchTimeBuff"); }
  float getKingAlchemyTimeBuff() const { return reduced("alchemyTimeBuff"); }
  float getKingEvolveTimeBuff() const { return reduced("evolveTimeBuff"); }
  float getKingBuildingResBuff(const BuildingKind& kind) const;
  float getKingBuildingTimeBuff(const BuildingKind& kind) const;
  // An activated scroll's time, and the time sand of the world war. The second item takes the first one's place.
  float getScrollActTimeBuff() const { return reducedBy("ReduceScrollTime"); }
  float getWWTSBuff() const { return reducedBy("ReduceWWTS"); }
  // For the time sand that training takes. Of council and king, the greater reduction counts.
  float getTSTrainBuff() const;
  bool isTSTrainBuffValid() const { return getTSTrainBuff() < 1; }
  Value getTSTrainFinal(Value cost) const;

  // --- For how long buildings are paid after an absence. A running boost or a policy of the nation's council
  // makes it longer. Times are those of the server's clock, in milliseconds.
  Value getMoneyOfflineMinutes(Value offline, Value online) const;
  Value getMaterialOfflineMinutes(Value offline, Value online) const;
  Value getCivResOfflineMinutes(Value offline, Value online) const;
  Value getTimeSandOfflineSeconds(Value offline, Value online) const;

  // --- The army
  float getWorldWarBuff() const;       // of the council, in attacks on cities,
  float getWorldWarMatchBuff() const;  // and in ordinary battles
  void updateUnitAttack(Field army) const;

  // What the player's cities and his king add to a type of units, in percent. Of
  // the cities that strengthen the same, the best one counts.
  PerUnit<UnitBonus<Value>> cityBuff{};
  PerUnit<UnitBonus<Value>> kingBuff() const;
  // What both add to an attribute that has that value.
  Value getUnitBuff(std::string_view type, std::string_view attribute, Value value) const;
  Value getKingUnitBuff(std::string_view type, std::string_view attribute,
                        Value value) const;  // the king alone
  AttackerBonuses attackerBonuses() const;   // all that he has when he attacks

  // `cityData` tells what cities are, `cityXSON` how they stand now.
  void updateCityBuff(FieldView cityData, FieldView cityXSON);
  std::string getCityBuffDesc(std::string_view id, FieldView cityData, FieldView cityXSON) const;

  // How long an item still works, in milliseconds; below 0 it doesn't.
  Value getPlayerItemV2Countdown(std::string_view name) const;

  // Every few seconds: strategies are as strong as the brotherhood makes them.
  void update();

 private:
  float percent(const Source& source) const;
  float sum(std::initializer_list<Source> sources) const;
  float reduced(std::string_view kingsBuff, float byItems = 0) const;
  float reducedBy(const std::string& item) const;
  Value worldWarBuff() const;

  DataEngine& i_;
};
