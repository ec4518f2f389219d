/*
 * Takes in brotherhood records from the server and answers questions about them: the order of
 * members, progress to the next level, what a cost lacks. Both ways in end in installBroData,
 * which writes the player's record as a whole. Payment runs through lackingIn and then takeFrom,
 * and both use placeOf to find a good in whichever record is at hand.
 */
#include "core/BroRecord.h"

#include "core/Path.h"
#include "core/ScrollPrices.h"
#include "storage/Database.h"

namespace {

// Where a record holds what the player's tree has in "brotherhood".
std::string_view placeOf(const Good& good) {
  constexpr std::string_view kRecord = "brotherhood.";
  // "brotherhood.x" becomes "x"; a path without that prefix is used whole.
  return good.path.substr(good.path.starts_with(kRecord) ? kRecord.size() : 0);
}

}  // namespace

void replaceBroData(DataEngine& i, FieldView newBroData) {
  if (!newBroData.IsObject()) return;
  BSONObject record = newBroData;
  // Without this the new record would wipe out tables that the player already has, as
  // installBroData replaces everything.
  for (std::string_view table : kBroTables)
    if (FieldView known = FieldView(i.d.db)["brotherhood"][table]) record[table] = known;
  installBroData(i, record);
}

void installBroData(DataEngine& i, FieldView wholeBroData) {
  BSONObject record = wholeBroData;
  if (!record["stamp"]) record["stamp"] = std::to_string(record.GetHashCode());  // not every server sends one
  Field own = i.d.db["brotherhood"];
  if (own != record) own.Set(record);
  // Read after the write, so the badge follows the new record; it is also set anew when nothing
  // differed.
  i.badges.newBroApplicant = own["applicants"].Count() > 0;
}

std::vector<FieldView> broMembers(FieldView brotherhood, MembersBy by) {
  const char* what = by == MembersBy::contribution  ? "contribution"
                     : by == MembersBy::gloryMedals ? "gloryMedals"
                                                    : "warPoints";
  std::vector<FieldView> members;
  for (FieldView member : brotherhood["members"]) members.push_back(member);
  // The pair compares the president's flag first, and equal members keep the order of the record.
  std::ranges::stable_sort(members, std::greater(), [&](FieldView member) {
    return std::pair(member["president"] == 1, member[what].GetNumber());
  });
  return members;
}

float broLvProcess(FieldView brotherhood, FieldView table) {
  constexpr Value kLast = 99;
  Value level = brotherhood["lv"].GetNumber();
  if (level > kLast) return 1;
  auto begin = [&](Value lv) { return table["lv" + std::to_string(lv)]["totalContribution"].GetNumber(); };
  // With levels that begin at 1000 and 3000, a total of 1500 gives 500 / 2000 = 0.25. Level 99
  // still reads the row "lv100".
  Value from = begin(level), length = begin(level + 1) - from;
  return clamp01(safeDivide(static_cast<float>(brotherhood["totalContribution"].GetNumber() - from),
                            static_cast<float>(length)));
}

Refusal lackingIn(FieldView brotherhood, const Cost& cost) {
  std::vector<Lot> lacks;
  for (const Lot& lot : cost.lots()) {
    Value there = fieldAt(brotherhood, placeOf(*lot.good), lot.id).GetNumber();
    // A negative amount would pass the comparison, so it is refused by itself. If 500 are asked
    // and 300 are there, the lack is 200.
    if (lot.amount < 0 || lot.amount == Cost::unknown || there < lot.amount)
      lacks.push_back({lot.good, lot.id, lot.amount == Cost::unknown ? lot.amount : lot.amount - there});
  }
  return lacks.empty() ? Refusal() : Refusal{Refusal::missing, std::move(lacks)};
}

// Checks nothing itself, so lackingIn has to pass first. Goods whose price is not taken are only a
// condition and stay as they are.
void takeFrom(Field brotherhood, const Cost& cost) {
  for (const Lot& lot : cost.lots())
    if (lot.good->price == Good::Price::taken && lot.amount > 0)
      numberAt(brotherhood, placeOf(*lot.good), lot.id).IncNumber(-lot.amount);
}

Cost broBuffCost(FieldView buff) {
  // With curLv 2, next is 3 and the cube 27: 337,500 of money or material and 33,750 of time sand.
  Value next = safeAdd(buff["curLv"].GetNumber(), 1), cube = safeMultiply(safeMultiply(next, next), next);
  return {{buff["resType"] == 0 ? good::broMoney : good::broMaterial, safeMultiply(cube, 12'500)},
          {good::broTimeSand, safeMultiply(cube, 1'250)},
          {good::broLevel, buff["unlockLv"].GetNumber()}};
}

Value broSellPrice(FieldView tables, std::string_view id, int level) {
  if (tables["items"].HasField(id)) return tables["gameSettings"]["itemSellBase"].GetNumber();
  return sellPrice(tables, id, level);
}
