/*
 * Ranks the players, brotherhoods and nations of the arena, and compares the two sides when it is
 * a war of nations. fill() builds everything anew from the arena, from its entry in the list of
 * arenas and from the ranking by honor. It runs when the panel is shown and then by a timer, so a
 * change of owner or a late answer appears without a notice of its own.
 */
#include "worldmap/RTSRankUI.h"

#include "core/Accounts.h"
#include "core/Ranks.h"
#include "storage/Database.h"
#include "worldmap/ArenaInfo.h"
#include "worldmap/RTSArmyElement.h"
#include "worldmap/WorldMapRules.h"

RTSRankUI::RTSRankUI(UIEngine& engine) : Panel(engine, "BtnRank"_t) {
  // Members are made before this body runs, so war_ has already taken its 52 from the top and the
  // rest is what remains below it. alone_ was taken before war_ and has the whole page.
  withWar_ = page.rest();
  players_.ask = [this] { i.ranks.ask(); };
}

void RTSRankUI::onShown() {
  if (!i.worldMap.initRTSDataReceieved) i.worldMap.getRTSInitData();  // who fights in a war
  fill();
}

void RTSRankUI::fill() {
  FieldView arena = i.worldMap.arena(), listed = i.worldMap.listed(i.activeUAID);
  const bool isWar = listed["arenaType"] == "NationWar";
  war_.show(isWar);
  tabs_.place(isWar ? withWar_ : alone_);
  if (isWar) {
    const std::string home = i.accounts.getPlayerNation();
    const auto [one, other] = sidesOf(listed);
    // The player's nation comes first, whichever of the two sides the list names first.
    war_.set(home, one == home ? other : one);
  }

  // Behind those who hold places stand all others, by their honor. That ranking knows players by their names.
  std::vector<RankList::Entry> players;
  std::set<std::string> known;
  auto add = [&](const PlayerLine::Player& player, const ArenaShare& share) {
    // Keeps a holder of places from appearing again through the honor ranking. The size of the set
    // after the insertion is also the rank: behind three holders, the first new name gets 4.
    if (!known.insert(player.name).second) return;
    players.push_back({.place = std::ssize(known),
                       .who = player,
                       .count = share.places,
                       .number = share.points,
                       .isOwn = player.name == i.d.username});
  };
  for (const ArenaShare& share : arenaRanking(arena, ShareOf::player)) add(ownerOf(i, share.owner), share);
  for (FieldView player : i.ranks.list("playerRank")) add(PlayerLine::read(player), {});
  // With nobody to show, the list is filled just when the ranking itself is there, so a missing
  // answer isn't taken for an empty ranking.
  if (!players.empty() || i.ranks.list("playerRank"))
    players_.fill(players, [](const RankList::Entry& entry) { return entry; });
  fillGroups(brotherhoods_, ShareOf::brotherhood);
  fillGroups(nations_, ShareOf::nation);
}

void RTSRankUI::fillGroups(RankList& list, ShareOf kind) {
  Value place = 0;
  list.fill(arenaRanking(i.worldMap.arena(), kind), [&](const ArenaShare& share) -> RankList::Entry {
    FieldView brotherhood = share.owner["brotherhood"];
    GroupLine::Brotherhood group{.nation = share.owner["nation"].text()};
    if (kind == ShareOf::brotherhood)
      group = {.name = brotherhood["brotherhoodName"].text(),
               .emblem = brotherhood["brotherhoodIcon"].text()};
    // The rank is counted here, so this must be called once for each share, in their order.
    return {.place = ++place, .who = group, .count = share.places, .number = share.points};
  });
}

// --- A war

void RTSRankUI::RTSNationWarItem::set(const std::string& home, const std::string& enemy) {
  FieldView arena = i.worldMap.arena();
  auto shares = arenaShares(arena, ShareOf::nation);
  const std::string master = arena["cities"]["Throne"]["ownerInfo"]["nation"].text();
  for (auto [side, nation] : {std::pair{&home_, &home}, {&enemy_, &enemy}}) {
    // A throne without a master gives both sides the same quiet ground; once a nation holds it,
    // that side turns green and its opponent gets the colour of danger.
    side->ground = master == *nation ? look::yes : master.empty() ? look::nightLight : look::danger;
    side->throne.show(master == *nation);
    side->nation.setNation(*nation);
    side->places.set(shares[*nation].places);
  }
}

void RTSRankUI::RTSNationWarItem::Side::draw(Canvas& canvas) {
  canvas.box({0, 0, box().w, box().h}, ground, look::round);
}
