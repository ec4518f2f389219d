/*
 * Casts spells and ends them when their time is over. Two of them double the time sand and share
 * one end time in the player's record; the others each have a buff record with an end and a valid
 * flag. castSpell writes these, getMagicCountdown reads the end, and checkSpells clears the flags.
 */
#include "army/Magic.h"

#include "core/Daylight.h"
#include "core/Goods.h"
#include "core/Path.h"
#include "core/ScrollBuffs.h"
#include "core/Sync.h"
#include "storage/Database.h"

namespace {

constexpr Value kLasts = 4 * kHour;
constexpr size_t kFirstBuff = 4;  // the number of the first spell for battles
// Both spells use this one field, so while either works, both show the same countdown, and casting
// the other extends it.
constexpr std::string_view kByNight = "scroll1", kByDay = "scroll2",
                           kDoubleSand = "playerInfo.timeSand.doubleUntil";

// Of a spell for battles.
std::string_view buffOf(std::string_view spell) {
  // The ids follow the order of kScrollBuffs: its first entry is scroll4, its second scroll5.
  // Reordering the table would change which buff a scroll gives.
  for (size_t n = 0; n < kScrollBuffs.size(); ++n)
    if (spell == "scroll" + std::to_string(n + kFirstBuff)) return kScrollBuffs[n].name;
  return "";
}

bool doublesSand(std::string_view spell) { return spell == kByNight || spell == kByDay; }

}  // namespace

std::vector<std::string> allSpells() {
  std::vector<std::string> spells{std::string(kByNight), std::string(kByDay)};
  for (size_t n = 0; n < kScrollBuffs.size(); ++n)
    spells.push_back("scroll" + std::to_string(n + kFirstBuff));
  return spells;
}

Value getMagicCountdown(const DataEngine& i, std::string_view spell) {
  FieldView db = i.d.db;
  FieldView until = doublesSand(spell) ? fieldAt(db, kDoubleSand) : db["buff"][buffOf(spell)]["until"];
  return std::max<Value>(0, until.GetNumber() - i.d.serverTime);
}

Refusal castSpell(DataEngine& i, const std::string& spell) {
  std::string_view buff = buffOf(spell);
  if (buff.empty() && !doublesSand(spell)) return {Refusal::gone};
  // scroll2 can be cast only while dayOrNight is true, and scroll1 only while it is false.
  if (doublesSand(spell) && dayOrNight(i) != (spell == kByDay))
    return {.reason = Refusal::locked, .key = "MagicActivateFailed"};

  Cost price{{good::gem, kSpellPrice}};
  if (Refusal why = i.goods.lacking(price)) return why;
  // Time that is left is kept: with one hour to go the spell ends five hours from now, and with
  // none four hours from now.
  const Value until = i.d.serverTime + getMagicCountdown(i, spell) + kLasts;
  i.goods.spend(price, "castSpell", [&] {
    if (buff.empty()) {
      numberAt(i.d.db, kDoubleSand).SetNumber(until);
      i.sync.setPath(kDoubleSand);
      return;
    }
    numberAt(i.d.db, "buff.#.until", buff).SetNumber(until);
    numberAt(i.d.db, "buff.#.valid", buff).SetNumber(1);
    i.sync.setBuff();
  });
  return {};
}

void checkSpells(DataEngine& i) {
  for (const ScrollBuff& buff : kScrollBuffs) {
    Field cast = i.d.db["buff"][buff.name];
    // A flag that is already cleared is passed over, so each end is synced once and not on every
    // check.
    if (cast["valid"] != 1 || cast["until"].GetNumber() > i.d.serverTime) continue;
    cast["valid"] = 0;
    i.sync.setBuff();
  }
}
