/*
 * Lists the fighters for a city by score, with the rewards their points stand for. The list is
 * filled when the piece is shown and on news of cities while it is visible. Sorting comes first,
 * then the player's own row is added at the top and the others follow, so ranks come from the
 * sorted order and not from the position on the screen.
 */
#include "nation/CityRanking.h"

#include "core/Cities.h"
#include "core/CityRewards.h"
#include "core/Format.h"
#include "core/Scores.h"
#include "engine/ShowEach.h"
#include "nation/Deployment.h"
#include "storage/Database.h"

CityRanking::CityRanking(Parent parent) : Piece(parent, Place::inside()) {
  battleList_.whenEmpty.set("KillMoreNotice"_t);
  i.cities.told.connect([this] {
    if (shown()) fill();
  });
}

void CityRanking::fill() {
  hint_.set(text("CityMaxPlayer", getCityMaxOwner(i, ucid_)) + ' ' + text("WWParticipateNotice"));
  std::vector<FieldView> best = byScore(i.cities.cityXSON()[ucid_]["battleScore"]);
  auto isOwn = [this](FieldView fighter) { return fighter.key() == i.d.uuid; };
  auto own = std::ranges::find_if(best, isOwn);
  battleList_.fill([&](auto& rows) {
    auto add = [&](auto fighter, bool isHe) {
      // If the player is third, the rows read 3, 1, 2, 4. The iterators point into best, which
      // therefore must not change while the rows are filled.
      int place = 1 + static_cast<int>(fighter - best.begin());
      rows.add([&](CtlWWBattleItem& row) { row.set(place, *fighter, isHe); });
    };
    if (own != best.end()) add(own, true);
    for (auto fighter = best.begin(); fighter != best.end(); ++fighter)
      if (fighter != own) add(fighter, false);
  });
}

void CityRanking::CtlWWBattleItem::set(int place, FieldView fighter, bool isOwn) {
  chosen = isOwn;
  place_.set(std::to_string(place));
  player_.set(PlayerLine::read(fighter["data"]));
  points_.set(getNumberText(fighter["score"].GetNumber(), i.lng));
  std::vector<Lot> rewards =
      cityRankRewards(i.d.db["gameSettings"]["worldWarSettings"], fighter["score"].GetNumber(),
                      fighter["data"]["palaceLv"].GetNumber());
  // Without points there is no reward, whatever the calculation gave, and the row shows "- -"
  // instead.
  if (fighter["score"] <= 0) rewards.clear();
  nothing_.show(rewards.empty());
  int n = 0;
  showEach(rewards_, goods_, rewards, [&](IconAmount& good, const Lot& lot) {
    good.icon.set(lot.good->picture);
    // The pointer tells which good it is, so this compares with the one chest object. The picture
    // stays visible for others, only the number is withheld.
    if (lot.good == &good::chest && !isOwn)
      good.set("- -");  // how many chests others get is their own affair
    else
      good.set(lot.amount);
    good.place(Place::inside({0, 18, 0, 18}).column(n++, 5, 4));
  });
}
