/*
 * Turns a run of match victories into money: the streak, capped by a VIP perk, picks a number of
 * minutes from the settings, which is multiplied by what the banks make in a minute.
 */
#include "shop/WinStreak.h"

#include "city/City.h"
#include "core/ByLevel.h"
#include "core/Format.h"
#include "core/Goods.h"
#include "core/VIP.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

namespace {

// Of all banks in a minute, without any bonus.
Value getCurrentMoneyProduction(const DataEngine& i) {
  Value production = 0;
  for (const Building& building : i.city.buildings())
    if (building.kind() == kind::bank)
      production = safeAdd(production, building.level(building.lv())["auto"].GetNumber());
  return production;
}

}  // namespace

void payWinStreak(DataEngine& i) {
  FieldView db = i.d.db;
  const Value streak = db["playerInfo"]["vip"]["matchWinStreak"].GetNumber();
  // With a cap of 5 a streak of 7 is paid like 5, though the toast still says 7.
  const Value paid = std::min(streak, getVIPPerk(db, vipPerk::streakMax).GetNumber());
  const Value minutes = byLevel(db["gameSettings"]["vip"], "streak", paid).GetNumber();
  const Value bonus = safeMultiply(minutes, getCurrentMoneyProduction(i));
  if (bonus == 0) return;  // he has no bank yet
  // The store may not take the whole bonus, so the toast names the difference in what he holds,
  // and stays away if nothing came.
  const Value before = i.goods.held(good::money);
  i.goods.gain({{&good::money, "", bonus}}, "winStreak", Goods::Telling::lost);
  if (const Value come = i.goods.held(good::money) - before; come > 0)
    i.shell.toast(i.lng.getText("WinStreakBonus", {std::to_string(streak), getNumberText(come, i.lng)}),
                  "green");
}
