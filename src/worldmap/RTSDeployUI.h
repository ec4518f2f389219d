// Sends troops to a place of the map, through a channel: to a rally point from the camp, elsewhere from one of the
// places where the player has some.
#pragma once

#include "engine/RowList.h"
#include "ui/ChoiceList.h"
#include "ui/Panel.h"
#include "ui/UnitPicker.h"
#include "worldmap/WorldMapRules.h"

class RTSDeployUI : public Panel {
 public:
  explicit RTSDeployUI(UIEngine& u);

  struct Way {
    std::string targetCity, channelID = "normal";
  };
  void about(const Way& way);

 protected:
  void update() override;

 private:
  struct RTSDeploySource : Choice {
    explicit RTSDeploySource(Parent parent) : Choice(parent, {230, look::touch}) {}

   protected:
    void bound() override;
  };

  std::vector<std::string> sources() const;  // the nearest first
  void choose(const std::string& source);
  void showUnits();
  WorldMapRules::Deployment chosenTroops() const;
  void deploy();

  Way way_;
  std::vector<std::string> sources_;
  std::string source_;
  BSONObject units_;               // those that are shown
  std::vector<std::string> keys_;  // of the rows, among them

  Button deploy_{this, "Deploy"_t, [this] { deploy(); }, page.bottom({240, look::line}), look::yes};
  Room one_ = page;  // with nothing to choose there is more room for the troops
  Text sourceName_{this, {}, one_.top(28), look::heading};
  const Place all_ = one_.rest();
  RowList<RTSDeploySource> sourceList_{this, page.top(look::touch), Stack::across};
  const Place below_ = page.rest();
  RowList<UnitPicker> unitList_{this, below_, UnitPicker::size};
};
