/*
 * Files battle reports in a player's record and carries his own over when the server's data
 * replace them. The `urid` tells reports apart, and "handledMessages" tells which attacks are
 * settled or paid for already.
 */
#include "core/BattleReports.h"

#include "datatree/DataTree.h"

void fileDefenseReport(Field battles, FieldView report) {
  battles.AddField("defenseReports", DataTree::arr());
  Field filed = battles["defenseReports"];
  // Backwards, so that a removal shifts only reports that have been looked at.
  for (Value n = filed.Count(); n-- > 0;)
    if (filed[n]["urid"] == report["urid"]) filed.RemoveAt(n);
  filed.Add(report);
  while (filed.Count() > kMostDefenseReports) filed.RemoveAt(0);
}

void fileAttackReport(Field player, FieldView report) {
  std::string urid = report.at("urid").str();
  Field battles = player["battles"];
  battles.AddField("attackReports", DataTree::arr());
  FieldView handled = FieldView(player)["playerInfo"]["handledMessages"];
  // The plain `urid` there means that the report is done with, and it isn't filed again. The paid
  // key alone still lets it in, but marked as counted.
  if (handled.HasField(urid)) return;
  BSONObject news = report;
  if (handled.HasField(paidKey(report)))
    news["counted"] = true;  // the key itself may be trimmed before it is over
  Field filed = findReport<Field>(battles["attackReports"], urid);
  if (!filed)
    battles["attackReports"].Add(news);
  else if (filed["handled"].b())
    filed.Set(news);  // it was kept, but what it brought is not in these data
}

std::string paidKey(FieldView report) { return "paid " + report["urid"].str(); }

void noteLost(Field report, const std::vector<Lot>& lost) {
  if (!lost.empty()) report["lootLost"] = written(lost);
}

void keepAttackReports(FieldView from, Field player) {
  BSONObject reports = BSONObject::arr();
  for (FieldView report : from["battles"]["attackReports"]) {
    // Settled reports and those without a "syncKey" go over; an unsettled one with it is left to
    // the server.
    if (!report["handled"].b() && isBrought(report)) continue;
    BSONObject own = report;
    own.RemoveField("isUntold");  // it is too late to tell the server of it
    reports.Add(own);
  }
  // The server's reports come in behind, and where both have the same `urid` the player's own
  // version stays.
  for (FieldView report : player["battles"]["attackReports"])
    if (isBrought(report) && !findReport(FieldView(reports), report["urid"].str())) reports.Add(report);
  if (Field battles = player["battles"]) battles["attackReports"] = reports;
}
