/*
 * Applies attacks already resolved elsewhere to the player's own stocks and troops. Each report is
 * first checked for having been handled, then its mode decides what is lost, and the report is
 * corrected to match before it is filed. Taking loot and troops changes the player's data, so a
 * report must pass through here only once.
 */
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
    // A negative stock counts as 0, which also keeps the bounds of the clamp below in order.
    Value held = std::max<Value>(0, i.goods.held(loot.good));
    Value taken = isRobbed ? std::clamp<Value>(report[loot.member].GetNumber(), 0, held) : 0;
    i.goods.dec(loot.good, "", taken);
    // The report then shows what was really taken: 500 claimed from a stock of 300 becomes 300,
    // and in a war of brotherhoods 0.
    report[loot.member] = taken;
  }
}

// In a war of brotherhoods lent troops come to no harm, and in the arena nobody does: the report is silent then.
void takeTroops(DataEngine& i, Field report, bool own, bool lent) {
  // Fields are removed before they are read, so neither the losses nor the percentage below can
  // count troops that this mode spares.
  if (!own) report.RemoveField("defenderUnitsLost");
  if (!lent) report.RemoveField("defenderBroUnitsLost");
  FieldView lost = report["defenderUnitsLost"], lentLost = report["defenderBroUnitsLost"];
  if (lost) loseUnits(i, lost);
  if (lentLost) loseBorrowedUnits(i, lentLost);
  auto hasFallen = [](FieldView number) { return number > 0; };
  // Empty lists count as no losses too. If anybody has fallen, the percentage stays as it came.
  if (std::ranges::none_of(lost, hasFallen) && std::ranges::none_of(lentLost, hasFallen))
    report["defenderLostPercentage"] = 0;
}

void apply(DataEngine& i, BSONObject report) {
  std::string urid = report.at("urid").text();
  if (report["handled"].b() || !i.sync.isFirst(urid))
    return i.platform.log.info("收到重复defenseReport 数据 ", urid);
  i.badges.newDefenseReport = true;
  // "normal" and "target" cost loot, own troops and lent ones; "broWar" costs own troops only;
  // other modes cost nothing.
  bool isRobbed = report["mode"] == "normal" || report["mode"] == "target",
       isAtWar = report["mode"] == "broWar";
  if (isRobbed || isAtWar) takeLoot(i, report, isRobbed);
  takeTroops(i, report, isRobbed || isAtWar, isRobbed);
  // Marked before filing, so that the filed report carries the mark.
  report["handled"] = true;
  fileDefenseReport(i.d.db["battles"], report);
  i.sync.setDefenseReport(urid);
}

}  // namespace

void applyDefenseReports(DataEngine& i, FieldView newBattles) {
  for (FieldView report : newBattles) i.platform.guard("defense report", [&] { apply(i, report); });
}
