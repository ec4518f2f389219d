#include "core/BattleReports.h"

#include "datatree/DataTree.h"

void fileDefenseReport(Field battles, FieldView report) {
  battles.AddField("defenseReports", DataTree::arr());
  Field filed = battles["defenseReports"];
  for (Value n = filed.Count(); n-- > 0;)
    if (filed[n]["urid"] == report["urid"]) filed.RemoveAt(n);
  filed.Add(report);
  while (filed.Count() > kMostDefenseReports) filed.RemoveAt(0);
}

void fileAttackReport(Field player, FieldView report) {
  std::string urid = report.at("urid").str();
  Field battles = player["battles"];
  battles.AddField("attackReports", DataTree::arr());
  bool isKnown = findReport<FieldView>(battles["attackReports"], urid) ||
                 FieldView(player)["playerInfo"]["handledMessages"].HasField(urid);
  if (!isKnown) battles["attackReports"].Add(report);
}
