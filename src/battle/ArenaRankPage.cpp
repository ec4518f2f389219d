/*
 * Fills the ranking from i.ranks when the page is shown and again when the ranks tell of news,
 * turning each player's entry into a line with the coins and gems that his place pays.
 */
#include "battle/ArenaRankPage.h"

#include "core/Analytics.h"
#include "core/Goods.h"
#include "core/Ranks.h"
#include "storage/Database.h"

RankList::Entry readFighter(const DataEngine& i, FieldView player) {
  const Value place = player["rank"].GetNumber();
  FieldView pays = i.d.db["gameSettings"]["arenaControl"]["rewardControl"];
  return {.place = place,
          .who = PlayerLine::read(player),
          .pays = {{&good::arenaCoin, "", rankPays(pays, place, "Coin")},
                   {&good::gem, "", rankPays(pays, place, "Gem")}},
          .isOwn = player["username"] == i.d.username};
}

ArenaRankPage::ArenaRankPage(Parent parent) : Piece(parent, Place::inside()) {
  players_.ask = [this] { i.ranks.ask(); };
  i.ranks.told.connect([this] { fill(); });
}

void ArenaRankPage::onShown() {
  // Shows what the ranks hold already; a later answer fills the list again through told.
  fill();
  i.analytics.event("CheckRank", "", "", 1);
}

void ArenaRankPage::update() { coins_.set(i.goods.held(good::arenaCoin)); }

void ArenaRankPage::fill() {
  players_.fill(i.ranks.list("arenaRank"), [this](FieldView player) { return readFighter(i, player); });
}
