// Ways into something, on the sheet of the kit.
#include "storage/Database.h"
#include "ui/EntryCard.h"
#include "ui/KitSheet.h"
#include "ui/Usable.h"

void KitSheet::showCards() {
  constexpr Size kCard{208, 212};
  // Room for two rows of 212 with one gap between them.
  Node& on = add("EntryCard", 2 * kCard.h + look::gap);
  // Hands the new card back so that the caller can take it further: left as made, refused with a
  // reason, closed with a button, or closed with just a time and a title.
  auto card = [&](std::string_view name, float x, float y) -> EntryCard& {
    auto& made = on.make<EntryCard>(
        name, [] {}, Box{x, y, kCard.w, kCard.h});
    made.line.set("3 / 5");
    return made;
  };
  card("MatchBattle", 0, 0);
  setUsable(card("Arena", kCard.w + look::gap, 0),
            Refusal{.reason = Refusal::locked, .key = "BattleNeedWait"});
  card("Campaign", 0, kCard.h + look::gap)
      .close(i.d.serverTime + 5 * kHour, "Campaign"_t, "BtnFinishNow"_t, [] {});
  card("WorldWar", kCard.w + look::gap, kCard.h + look::gap).close(i.d.serverTime + kHour, "WorldWar"_t);
}
