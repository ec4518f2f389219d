// What a building is, and what it gives at its level.
#pragma once

#include "city/BuildingFacts.h"
#include "engine/RowList.h"
#include "ui/Bar.h"
#include "ui/GroupLine.h"
#include "ui/IconAmount.h"
#include "ui/ListRow.h"
#include "ui/Panel.h"
#include "ui/UnitCard.h"

class CtlBuildingPopupInfo : public Panel {
 public:
  explicit CtlBuildingPopupInfo(UIEngine& u);

 protected:
  void update() override;

 private:
  static constexpr Box section{16, 204, 868, 320};

  struct FactRow : ListRow {
    using ListRow::ListRow;
    void bind(const BuildingFact& fact);
    Image icon{this, {}, {12, 8, 48, 48}};
    Text caption{this, {}, {76, 0, 210, look::line}, look::small}, words{this, {}, {}, look::heading};
    Bar bar{this, {604, 20, 240, 24}};
  };
  // What a level of the intelligence building tells of an enemy.
  struct CtlIntelligenceInfo : ListRow {
    explicit CtlIntelligenceInfo(Parent parent) : ListRow(parent, 48) {}
    void bind(Value lv, Value reached);
    Image star{this, "star", {12, 8, 32, 32}};
    Text title{this, {}, {56, 0, 80, 48}, look::heading}, desc{this, {}, {140, 0, 710, 48}};
  };
  struct Brotherhood : Piece {
    using Piece::Piece;
    void update() override;
    Text title{this, "BroInfo"_t, {0, 0, 868, 32}, look::heading};
    Image icon{this, {}, {16, 48, 96, 96}};
    GroupLine name{this, {132, 48, 700, 38}};
    Text president{this, {}, {132, 92, 700, 30}};
    IconAmount gloryMedals{this, "Honor", {132, 132, 300, 32}, look::heading};
  };

  void updateUnits(const Building& building);
  void updateLevels(const Building& building);

  Image picture_{this, {}, {20, 66, 130, 130}};
  Text name_{this, {}, {166, 70, 500, 32}, look::heading};
  Text lv_{this, {}, {676, 70, 200, 32}, {.size = 20, .colour = look::ink, .align = Align::end}};
  Text desc_{this, {}, {166, 104, 710, 86}};
  RowList<FactRow> facts_{this, section};
  Text unitsTitle_{this, "BarrackUnits"_t, {16, 200, 868, 28}, look::heading};
  RowList<UnitCard> units_{this, {}, UnitCard::size};
  Text intelTitle_{this, "IntelTitle"_t, {16, 200, 868, 28}, look::heading};
  RowList<CtlIntelligenceInfo> levels_{this, {16, 232, 868, 292}};
  Brotherhood brotherhood_{this, section};
  Text noBro_{this, "NoBro"_t, section, look::centred(look::body)};
};
