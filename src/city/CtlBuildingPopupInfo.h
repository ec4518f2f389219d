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
  struct FactRow : ListRow {
    using ListRow::ListRow;
    void bind(const BuildingFact& fact);
    Image icon{this, {}, row.left({48, 48})};
    Text caption{this, {}, {}, look::small}, words{this, {}, {}, look::heading};
    Bar bar{this};
  };
  // What a level of the intelligence building tells of an enemy.
  struct CtlIntelligenceInfo : ListRow {
    explicit CtlIntelligenceInfo(Parent parent) : ListRow(parent, 48) {}
    void bind(const Building& building, Value lv);
    Image star{this, "star", row.left({32, 32})};
    Text title{this, {}, row.left(80), look::heading}, desc{this, {}, row.rest()};
  };
  // What the spies have learnt at a level of their house.
  struct CtlSpyInfo : ListRow {
    using ListRow::ListRow;
    void bind(const Building& house, Value lv);
    Image icon{this, {}, row.left({48, 48})};
    Text title{this, {}, row.top(32), look::heading}, desc{this, {}, row.rest(), look::small};
  };
  struct Brotherhood : Piece {
    using Piece::Piece;
    void update() override;
    Room room;
    Text title{this, "BroInfo"_t, room.top(32), look::heading};
    Room it = room.top(112);
    Image icon{this, {}, it.left({96, 96})};
    GroupLine name{this, it.top(36)};
    Text president{this, {}, it.top(28)};
    IconAmount gloryMedals{this, "Honor", it.rest(), look::heading};
  };

  void updateUnits(const Building& building);
  // Some kinds tell what each of their levels brings.
  template <class Row>
  void updateLevels(const Building& building, bool isTold, Text& title, RowList<Row>& levels);
  static constexpr float kPicture = 124, kLargePicture = 186;
  Room below(float picture) const {
    Room room = page;
    room.top(picture);
    return room;
  }
  Room belowFacts() const;
  void arrangeHead(bool hasList, float lines);  // their height

  Image picture_{this};
  Text desc_{this};

  // What else there is to tell, by its kind.
  RowList<FactRow> facts_{this};
  Brotherhood brotherhood_{this, below(kPicture).rest()};
  Text noBro_{this, "NoBro"_t, {}, look::centred(look::body)};
  Room list_ = below(kPicture);
  Place listTitle_ = list_.top(28);
  Text unitsTitle_{this, "BarrackUnits"_t, listTitle_, look::heading};
  RowList<UnitCard> units_{this, {}, UnitCard::size};
  Text intelTitle_{this, "IntelTitle"_t, listTitle_, look::heading};
  RowList<CtlIntelligenceInfo> levels_{this, list_.rest()};
  Room skillsRoom_ = belowFacts();
  Text skillsTitle_{this, "SpyUnlockedSkills"_t, skillsRoom_.top(28), look::heading};
  RowList<CtlSpyInfo> skills_{this, skillsRoom_.rest(), {426, look::line}};
};
