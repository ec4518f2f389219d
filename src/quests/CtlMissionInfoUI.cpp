/*
 * Lists what earns mission points, read from gameSettings.missionControl whenever the panel is
 * shown. Bets and battles have their points in the settings; a donation has the amount that earns
 * one point.
 */
#include "quests/CtlMissionInfoUI.h"

#include "core/Format.h"
#include "core/GoodNames.h"
#include "core/Path.h"
#include "storage/Database.h"

void CtlMissionInfoUI::onShown() {
  FieldView control = i.d.db["gameSettings"]["missionControl"];
  rows_.fill([&](auto& rows) {
    auto add = [&](std::string_view group, std::string what, const Value& points) {
      rows.add([&](Row& row) {
        row.what.set(text(group) + ": " + what);
        row.points.set('+' + getNumberText(points, i.lng));
      });
    };
    add("Bet", text("Gold"), control["bet"]["gold"].GetNumber());
    add("Bet", text("Gem"), control["bet"]["gem"].GetNumber());
    add("Battles", text("MatchBattle"), control["battle"]["pvp"].GetNumber());
    add("Battles", text("Campaign"), control["battle"]["pve"].GetNumber());
    // A setting of 500 for money therefore becomes a row that names 500 money and pays +1.
    for (const Good* good : {&good::money, &good::material, &good::timeSand, &good::civilizationRes})
      add("DonateToBro",
          getAmountText(i, {good}, getNumberText(control["donate"][good->name].GetNumber(), i.lng)), 1);
  });
}
