// A city that is fought over: who does it best, which battles there were, and who guards it. Its button leads to
// sending troops.
#pragma once

#include "nation/CityHistory.h"
#include "nation/CityRanking.h"
#include "nation/CtlWorldWarCityItem.h"
#include "nation/NationRules.h"
#include "ui/Panel.h"
#include "ui/TabView.h"

class CtlWWDeployUI;

class CtlWWBattlePreUI : public Panel {
 public:
  explicit CtlWWBattlePreUI(UIEngine& u);

  void about(const std::string& ucid);

 private:
  void showGarrison(const std::string& ucid);

  CtlWorldWarCityItem city_{this, panelKey<CtlWWDeployUI>()};
  TabView tabs_{this, page.rest()};
  CityRanking ranking_{tabs_.page("Ranking"_t)};
  CityHistory history_{tabs_.page("History"_t)};
  RowList<UnitCard> garrison_{tabs_.page("CityGarrisonFull"_t), Place::inside(), UnitCard::size};
  Every news_{this, WarNews::often, [this] { i.nation.news.ask(); }};
};
