#include "core/DefenseReports.h"

#include "core/BattleReports.h"
#include "core/Goods.h"
#include "core/Losses.h"
#include "core/Sync.h"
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

void apply(DataEngine& i, BSONObject report) {
  std::string urid = report.at("urid").text();
  if (report["handled"].b() || !i.sync.isFirst(urid))
    return i.platform.log.info("收到重复defenseReport 数据 ", urid);
  i.badges.newDefenseReport = true;
  bool isRobbed = report["mode"] == "normal" || report["mode"] == "target";
  if (isRobbed || report["mode"] == "broWar") {
    takeLoot(i, report, isRobbed);
    if (FieldView lost = report["defenderUnitsLost"]) {
      loseUnits(i, lost);
      if (isRobbed) loseBorrowedUnits(i, report["defenderBroUnitsLost"]);
    }
  }
  report["handled"] = true;
  fileDefenseReport(i.d.db["battles"], report);
  i.sync.setDefenseReport(urid);
}

}  // namespace

void applyDefenseReports(DataEngine& i, FieldView newBattles) {
  for (FieldView report : newBattles) i.platform.guard("defense report", [&] { apply(i, report); });
}
