// The world war: the cities that one fights over, and who is best at it.
#pragma once

#include "nation/CityLists.h"
#include "nation/CtlNationWarStatusUI.h"
#include "nation/CtlWWSearchNationUI.h"
#include "nation/NationRules.h"
#include "social/Conqueror.h"
#include "ui/Countdown.h"
#include "ui/Panel.h"
#include "ui/TabView.h"

// Lays out the panel: countdown and bonus beside the title, and below them tabs for city lists and
// rankings. The CityPages get a callback from list() and ask it for their cities, so nothing has
// to be pushed into them; putInOrder() has the visible ones sort again. The rankings, in contrast,
// are filled by fillRankings() when ranks arrive.
class CtlWorldWarUI : public Panel {
 public:
  explicit CtlWorldWarUI(UIEngine& u);

  // With this tab; none: with the cities that he holds. Who holds none sees those near him.
  void about(const std::string& tab) { tabs_.choose(tab.empty() ? firstTab() : tab); }

 protected:
  void onShown() override;
  void update() override;

 private:
  std::string_view firstTab() const;
  CityPages::Find list(CityList which);
  void putInOrder();
  void fillRankings();

  // Each guards one hint, so that the panel gives it once in its lifetime.
  bool wasSeen_ = false, hasChanged_ = false;
  Room top_{Place(look::gap * 2, 4, full.w - 2 * look::touch, titleHeight - 10)};
  Room left_ = top_.left(250);
  // The title and the countdown share one strip, as its upper and lower half.
  Text electionTitle_{this, "SCElection"_t, left_.rest().row(0, 2, 0), look::smallOnDark};
  Countdown election_{this, Countdown::readable, left_.rest().row(1, 2, 0), look::onDark};
  Text bonus_{this, {}, top_.right(250), look::atEnd(look::onDark)};

  TabView tabs_{this, page.rest()};
  CityPages occupied_{tabs_.page("Occupied"_t), Place::inside(), list(CityList::occupied), "NoOccupied"_t};
  CityPages nearby_{tabs_.page("Nearby"_t), Place::inside(), list(CityList::nearby)};
  Stack nationWar_{&tabs_.page("NationWar"_t), Stack::down, Place::inside()};
  CtlNationWarStatusUI wars_{&nationWar_};
  // It has no place of its own, since it stands in the stack below wars_.
  CityPages special_{&nationWar_, {}, list(CityList::special)};
  CityPages favourites_{tabs_.page("Favoriate"_t), Place::inside(), list(CityList::favoriate),
                        "NoFavourites"_t};
  CtlWWSearchNationUI nation_{tabs_.page("Nation"_t)};
  CityPages major_{tabs_.page("World"_t), Place::inside(), list(CityList::major)};
  RankList players_{
      tabs_.page("PlayerRank"_t), Place::inside(), {.who = "PlayerName"_t, .number = "RankPoints"_t}};
  RankList brotherhoods_{tabs_.page("BroRank"_t), Place::inside(), conquerorColumns()};
  Every news_{this, WarNews::often, [this] { i.nation.news.ask(); }};
};
