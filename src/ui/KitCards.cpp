// Ways into something, on the sheet of the kit.
#include "storage/Database.h"
#include "ui/EntryCard.h"
#include "ui/KitSheet.h"
#include "ui/Usable.h"

void KitSheet::showCards() {
  constexpr float kWidth = 208, kHeight = 212;
  Node& on = add("EntryCard", 2 * kHeight + look::gap);
  auto card = [&](std::string_view name, float x, float y) -> EntryCard& {
    auto& made = on.make<EntryCard>(
        name, [] {}, Box{x, y, kWidth, kHeight});
    made.line.set("3 / 5");
    return made;
  };
  constexpr Value kHour = 3'600'000;
  card("MatchBattle", 0, 0);
  setUsable(card("Arena", kWidth + look::gap, 0),
            Refusal{.reason = Refusal::locked, .key = "BattleNeedWait"});
  card("Campaign", 0, kHeight + look::gap)
      .close(i.d.serverTime + 5 * kHour, "Campaign"_t, "BtnFinishNow"_t, [] {});
  card("WorldWar", kWidth + look::gap, kHeight + look::gap).close(i.d.serverTime + kHour, "WorldWar"_t);
}
