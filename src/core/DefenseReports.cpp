#include "core/DefenseReports.h"

#include "core/Goods.h"
#include "core/Sync.h"
#include "core/Units.h"
#include "engine/Platform.h"
#include "storage/Database.h"

namespace {

struct Loot {
  std::string_view member;
  const Good& good;
};
constexpr Loot kLoot[] = {{"oppLootMoney", good::money},
                          {"oppLootMaterial", good::material},
                          {"oppLootCivRes", good::civilizationRes}};

void takeLoot(DataEngine& i, Field report, bool isRobbed) {
  for (const Loot& loot : kLoot) {
    Value held = std::max<Value>(0, i.goods.held(loot.good));
    Value taken = isRobbed ? std::clamp<Value>(report[loot.member].GetNumber(), 0, held) : 0;
    i.goods.dec(loot.good, "", taken);
    report[loot.member] = taken;
  }
}

Value without(FieldView own, Value lost) {
  return std::max<Value>(0, own.GetNumber() - std::max<Value>(0, lost));
}

void takeUnits(DataEngine& i, FieldView lost) {
  for (std::string_view type : kUnitTypes) {
    Field unit = i.d.db["units"][type];
    if (unit) unit["own"] = without(unit["own"], lost[type].GetNumber());
  }
  i.units.updateCurrentPopulation();
  i.sync.setUnits();
}

// The first of a list, or one number for each type.
void takeBrotherhoodUnits(DataEngine& i, FieldView lost) {
  Field army = i.d.db["units"]["broArmy"];
  if (!army["own"]) return;
  Value sum = 0;
  for (FieldView number : lost) {
    sum = safeAdd(sum, number.GetNumber());
    if (lost.IsArray()) break;
  }
  army["own"] = without(army["own"], sum);
  if (army["own"] == 0) army.Set(DataTree::obj());
}

void apply(DataEngine& i, BSONObject report) {
  std::string urid = report.at("urid").text();
  if (report["handled"].b() || !i.sync.isFirst(urid))
    return i.platform.log.info("收到重复defenseReport 数据 ", urid);
  i.badges.newDefenseReport = true;
  bool isRobbed = report["mode"] == "normal" || report["mode"] == "target";
  if (isRobbed || report["mode"] == "broWar") {
    takeLoot(i, report, isRobbed);
    if (FieldView lost = report["defenderUnitsLost"]) {
      takeUnits(i, lost);
      if (isRobbed) takeBrotherhoodUnits(i, report["defenderBroUnitsLost"]);
    }
  }
  report["handled"] = true;
  fileReport(i.d.db["battles"], report);
  i.sync.setDefenseReport(urid);
}

}  // namespace

void applyDefenseReports(DataEngine& i, FieldView newBattles) {
  for (FieldView report : newBattles) i.platform.guard("defense report", [&] { apply(i, report); });
}

void fileReport(Field battles, FieldView report) {
  battles.AddField("defenseReports", DataTree::arr());
  Field filed = battles["defenseReports"];
  for (Value n = filed.Count(); n-- > 0;)
    if (filed[n]["urid"] == report["urid"]) filed.RemoveAt(n);
  filed.Add(report);
}
