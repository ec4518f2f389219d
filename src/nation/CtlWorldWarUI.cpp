/*
 * Runs the world war panel: the constructor connects the tabs, the rankings and the changes of the
 * cities, onShown() gives a hint and marks the news as seen, and update() refreshes the election
 * countdown and the bonus.
 */
#include "nation/CtlWorldWarUI.h"

#include "core/BuffManager.h"
#include "core/Cities.h"
#include "core/Format.h"
#include "core/Ranks.h"
#include "storage/Database.h"

CtlWorldWarUI::CtlWorldWarUI(UIEngine& engine) : Panel(engine, "WorldWar"_t) {
  title.place(280, 0, full.w - 560, titleHeight);
  tabs_.mostInARow = tabs_.pages().size();
  tabs_.pressed = [this](size_t) { putInOrder(); };
  i.ranks.told.connect([this] { fillRankings(); });
  i.cities.told.connect([this] {
    // The order matters: while the panel is hidden, || stops before the exchange, so hasChanged_
    // stays false and the hint waits for a change that the player can see.
    if (!shown() || std::exchange(hasChanged_, true)) return;
    i.shell.help(text("NationWarHelp1"), "NationWarHelp1");
  });
  fillRankings();
}

CityPages::Find CtlWorldWarUI::list(CityList which) {
  return [this, which] { return listCities(i, which); };
}

std::string_view CtlWorldWarUI::firstTab() const {
  return listCities(i, CityList::occupied).empty() ? "Nearby" : "Occupied";
}

void CtlWorldWarUI::onShown() {
  // Without news nothing is marked as seen, and the hint is kept for a later opening.
  if (!i.nation.news.isHere()) return;
  if (!std::exchange(wasSeen_, true)) i.shell.help(text("NationWarHelp2"), "NationWarHelp2");
  i.nation.news.seen();
}

void CtlWorldWarUI::update() {
  election_.until(i.d.db["councils"]["nextElection"].GetNumber());
  auto percent = static_cast<double>(i.bm.getWorldWarBuff()) * 100;
  // With one decimal, 0.04 would read as 0.0, so the bonus is hidden below 0.05.
  bonus_.show(percent >= 0.05);
  bonus_.set(text("CouncilWWBuff", getPercentText(percent, 1, i.lng)));
}

// The cities of the tab that was pressed.
void CtlWorldWarUI::putInOrder() {
  for (CityPages* cities : {&occupied_, &nearby_, &special_, &favourites_, &major_})
    if (cities->shown()) cities->sort();
  if (nation_.shown()) nation_.sort();
}

void CtlWorldWarUI::fillRankings() {
  Value place = 0;
  players_.fill(i.ranks.list("worldWarRank"), [&](FieldView player) -> RankList::Entry {
    return {.place = ++place,
            .who = PlayerLine::read(player),
            .number = player["score"].GetNumber(),
            .isOwn = player["username"] == i.d.username};
  });
  // The count starts over for the second ranking.
  place = 0;
  brotherhoods_.fill(i.ranks.list("worldDominationRank"),
                     [&](FieldView brotherhood) { return readConqueror(u, brotherhood, ++place); });
}
