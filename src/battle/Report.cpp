/*
 * Answers questions about one stored battle from the point of view of side_. Nothing is cached:
 * the methods go through record(), which looks the report up by urid_ in the database at each
 * call. Winner, sentence, loot and opponent therefore depend on both the record and the side.
 */
#include "battle/Report.h"

#include "battle/BattleRules.h"
#include "core/BattleReports.h"
#include "core/ScrollKind.h"
#include "storage/Database.h"

FieldView Report::record() const { return findReport(FieldView(i_->d.db)["battles"][list()], urid_); }

const AttackMode* Report::mode() const { return i_->battle.mode(record()["mode"].str()); }

// Held between 0 and 3, so a stored 5 counts as 3.
int Report::stars() const { return toInt(std::clamp<Value>(record()["stars"].GetNumber(), 0, 3)); }

// The stars are the attacker's. With 0 stars the defender has won, as false == false; with 2 he
// has lost.
bool Report::isWon() const { return (stars() > 0) == (side_ == attacker); }

// Empty if the record does not tell it, which differs from an honour of 0.
std::optional<Value> Report::honor() const {
  FieldView honor = record()[side_ == attacker ? "attackerHonorInc" : "defenderHonorInc"];
  if (!honor) return {};
  return honor.GetNumber();
}

// A timestamp ahead of the server's clock gives 0 instead of a negative age.
Value Report::age() const {
  return std::max<Value>(0, i_->d.serverTime - record()["validTimestamp"].GetNumber());
}

// Joins the key from three parts: the mode's sentences, the side and the result. A defender facing
// 0 stars gets "DefenseWon" at its end. A spy march is handled before that, as it is read without
// a mode; other unknown modes give an empty key.
std::string Report::sentence() const {
  const AttackMode* mode = this->mode();
  if (!mode) return record()["mode"] == "spyMarch" ? "SpyMarchFinished" : "";
  std::string key(mode->sentences);
  key += side_ == attacker ? "Atk" : "Defense";
  return key += isWon() ? "Won" : "Defeated";
}

std::string Report::name(Side side) const {
  if (side == attacker) return record()["attackerName"].text();
  // The armies of the past are known by their battles.
  if (FieldView battle = record()["defenderPlayerInfo"]["battleID"])
    return i_->lng.getText(battle.str() + "Name");
  return record()["defenderName"].text();
}

FieldView Report::opponentInfo() const {
  return record()[side_ == attacker ? "defenderPlayerInfo" : "attackerPlayerInfo"];
}

std::vector<Report::Loot> Report::loot() const {
  struct Row {
    const Good& good;
    std::string_view member, withBonus;
  };
  static constexpr Row kRows[] = {{good::money, "oppLootMoney", "oppLootMoneyWithReward"},
                                  {good::material, "oppLootMaterial", "oppLootMaterialWithReward"},
                                  {good::civilizationRes, "oppLootCivRes", ""},
                                  {good::timeSand, "oppLootTimeSand", ""},
                                  {good::gem, "oppLootGem", ""}};
  std::vector<Loot> loot;
  FieldView record = this->record();
  const std::vector<Lot> lost = this->lost();
  auto lostOf = [&](const Good& good) {
    // Compares addresses, so a lot matches only if it points to the very same Good object.
    auto lot = std::ranges::find(lost, &good, &Lot::good);
    return lot == lost.end() ? 0 : lot->amount;
  };
  for (const Row& row : kRows) {
    Value amount = record[row.member].GetNumber(), sum = amount;
    // Only the attacker gets a bonus. From 1000 money, or 1200 with the reward, come an amount of
    // 1000 and a bonus of 200; for the defender the sum equals the amount and the bonus is 0.
    if (side_ == attacker && !row.withBonus.empty()) sum = record[row.withBonus].GetNumber();
    // Of the attacker's own goods the defender has nothing.
    if (side_ == defender && (&row.good == &good::timeSand || &row.good == &good::gem)) continue;
    // Tests the sum, so a good that came only as a bonus is listed too.
    if (sum != 0) loot.push_back({{&row.good, "", amount}, safeAdd(sum, -amount), lostOf(row.good)});
  }
  return loot;
}

std::vector<Lot> Report::lost() const { return readLots(record()["lootLost"]); }

std::vector<Lot> Report::finds() const {
  std::vector<Lot> finds;
  if (side_ == defender) return finds;  // nobody has missed them
  FieldView record = this->record();
  // Each id becomes a lot of one, so a scroll found twice is listed twice.
  for (FieldView id : record["lootScrolls"])
    finds.push_back({isCompound(id.str()) ? &good::compoundScroll : &good::scroll, id.str(), 1});
  for (FieldView id : record["lootItems"]) finds.push_back({&good::item, id.str(), 1});
  return finds;
}

std::vector<Report::Troops> Report::army(Side side) const {
  FieldView record = this->record();
  bool isAttacker = side == attacker;
  FieldView units = record[isAttacker ? "attackerUnits" : "defenderUnits"],
            lost = record[isAttacker ? "unitsLost" : "defenderUnitsLost"],
            borrowedLost = record[isAttacker ? "broUnitsLost" : "defenderBroUnitsLost"],
            buffs = record[isAttacker ? "attackerBuffList" : "defenderBuffList"];
  std::vector<Troops> army;
  auto add = [&](const std::string& type, bool isBorrowed, FieldView unit, Value fallen) {
    army.push_back({.type = type,
                    .isBorrowed = isBorrowed,
                    .unitPhase = unit["unitPhase"].GetNumber(1),
                    .star = unit["star"].GetNumber(),
                    .own = unit["own"].GetNumber(),
                    .lost = fallen,
                    .atkBuff = buffs[type + "AtkBuff"].GetNumber(),
                    .healthBuff = buffs[type + "HealthBuff"].GetNumber()});
  };
  // Adds each type, even with none of it in the battle; whoever shows the army must expect zeros.
  for (std::string_view type : kUnitTypes) add(std::string(type), false, units[type], lost[type].GetNumber());
  if (FieldView borrowed = units["broArmy"]; borrowed["own"]) {
    std::string type = borrowed["unitType"].str();
    // The losses of borrowed troops come either as a list, whose first entry counts, or by unit
    // type.
    add(type, true, borrowed, (borrowedLost.IsArray() ? borrowedLost[0] : borrowedLost[type]).GetNumber());
  }
  return army;
}

Value Report::councilBuff() const {
  const AttackMode* mode = this->mode();
  return mode && mode->tellsCouncil ? record()["councilAtkBuff"].GetNumber() : 0;
}

bool Report::canRevenge() const {
  return side_ == defender && record()["mode"] == battle::normal.name && record()["canRevenge"].b();
}

// Checks again, because the record is read anew and may have changed since a button was offered.
Refusal Report::revenge() const {
  if (!canRevenge()) return {.reason = Refusal::gone, .key = attack::target.gone};
  return i_->battle.search.revenge(opponentInfo()["uuid"].text(), urid_);
}

void Report::seen() const { i_->battle.reportSeen(*this); }

void Report::remove() const {
  Field reports = i_->d.db["battles"][list()];
  // Goes backwards, so removing an entry does not shift those still to be looked at: after number
  // 2 is removed, number 1 is where it was.
  for (Value n = reports.Count(); n-- > 0;)
    if (reports[n]["urid"] == urid_) reports.RemoveAt(n);
  i_->d.syncLocalDB();
}
