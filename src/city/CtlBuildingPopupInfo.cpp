/*
 * Fills a panel about the active building with its picture, its facts and what its kind adds:
 * troops, levels or the brotherhood. `update` first decides which lists are on, and then
 * `arrangeHead` shares out the height, because the size of the picture depends on them. The
 * building comes from `u.activeBuildingID`, which must be set before there is anything to tell.
 */
#include "city/CtlBuildingPopupInfo.h"

#include "city/City.h"
#include "core/Format.h"
#include "core/Membership.h"
#include "core/Units.h"
#include "storage/Database.h"
#include "ui/Usable.h"

CtlBuildingPopupInfo::CtlBuildingPopupInfo(UIEngine& engine)
    : Panel(engine, [this] { return i.city[u.activeBuildingID].title(); }) {
  desc_.down = Align::start;
}

void CtlBuildingPopupInfo::update() {
  Building building = i.city[u.activeBuildingID];
  // With no such building the panel keeps what it last said.
  if (!building) return;
  const BuildingKind& kind = building.kind();
  picture_.set(kind.picture(building.lv()));
  desc_.set(text(std::string(kind.name) + "Desc"));

  auto facts = factsOf(i, building);
  facts_.show(!facts.empty());
  facts_.fill(facts, [](FactRow& row, const BuildingFact& fact) { row.bind(fact); });
  updateUnits(building);
  updateLevels(building, kind == kind::intelligence, intelTitle_, levels_);
  updateLevels(building, kind == kind::blackSuite, skillsTitle_, skills_);
  bool isMinistry = kind == kind::foreignMinistry, isMember = isPlayerInBrotherhood(i);
  brotherhood_.show(isMinistry && isMember);
  noBro_.show(isMinistry && !isMember);
  // Read after the lists have been switched above; earlier it would tell of the building shown
  // before.
  bool hasList = brotherhood_.on() || units_.on() || levels_.on() || skills_.on();
  size_t lines = noBro_.on() ? 1 : facts.size();
  arrangeHead(hasList, static_cast<float>(lines) * (look::line + look::gap));
}

// Without a list below it, the picture is large and the panel no higher than what it says.
void CtlBuildingPopupInfo::arrangeHead(bool hasList, float lines) {
  // Between 124 and 186: if 150 are left beside title and text, the picture gets 150; if 300 are
  // left, it stops at 186 and `setHeight` makes the panel lower.
  const float around = titleHeight + 12 + edge,
              side = hasList ? kPicture : std::clamp(full.h - around - lines, kPicture, kLargePicture);
  Room head = Room(page).top(side);
  picture_.place(head.left(side));
  desc_.place(head.rest());
  facts_.place(below(side).rest());
  noBro_.place(below(side).rest());
  setHeight(hasList ? full.h : std::min(full.h, around + side + lines));
}

Room CtlBuildingPopupInfo::belowFacts() const {
  Room room = below(kPicture);
  // Two lines and a gap stay free for the facts.
  room.top(2 * look::line + look::gap);
  return room;
}

// The barrack shows the whole army, the camp the guests in it.
void CtlBuildingPopupInfo::updateUnits(const Building& building) {
  bool isBarrack = building.kind() == kind::barrack;
  FieldView units = i.d.db["units"], lent = units["broArmy"];
  bool hasGuests = building.kind() == kind::camp && lent["own"];
  unitsTitle_.show(isBarrack);
  units_.show(isBarrack || hasGuests);
  if (!units_.on()) return;
  units_.place(isBarrack ? list_.rest() : belowFacts().rest());
  units_.fill([&](auto& rows) {
    if (isBarrack)
      rows.each(kUnitTypes, [&](UnitCard& card, std::string_view type) {
        UnitCard::Shown shown = UnitCard::read(type, units[type]);
        shown.opensAt = i.units.getUnlockLevel(type);
        card.set(shown);
      });
    // In the barrack the guests come after his own troops; in the camp theirs is the only card.
    if (lent["own"])
      rows.add([&](UnitCard& card) {
        std::string type = lent["unitType"].str();
        UnitCard::Shown shown = UnitCard::read(type, lent);
        shown.lent = true;
        shown.star = lent["star"].GetNumber(1);
        card.set(shown);
      });
  });
}

template <class Row>
void CtlBuildingPopupInfo::updateLevels(const Building& building, bool isTold, Text& title,
                                        RowList<Row>& levels) {
  title.show(isTold);
  levels.show(isTold);
  // Rows count from 0 and levels from 1, so five levels give rows for 1 to 5. For other kinds the
  // list stays hidden and isn't filled.
  if (isTold) levels.fill(building.lastLevel(), [&](Row& row, int n) { row.bind(building, n + 1); });
}

void CtlBuildingPopupInfo::FactRow::bind(const BuildingFact& fact) {
  icon.set(fact.picture);
  caption.set(fact.caption);
  words.set(fact.text);
  // A copy, since a `Room` shrinks with what is cut from it, and a row that is bound again must
  // start from the same space. The bar takes the right side first, then the caption the left, and
  // the words get the rest.
  Room left = row;
  if (fact.part) bar.place(left.right({240, 24}));
  if (!fact.caption.empty()) caption.place(left.left(210));
  words.place(left.rest());
  bar.show(fact.part.has_value());
  bar.set(fact.part.value_or(0));
  setUsable(icon, fact.isOn);
}

void CtlBuildingPopupInfo::CtlIntelligenceInfo::bind(const Building& building, Value lv) {
  title.set("Lv. " + std::to_string(lv));
  desc.set(text("Intelligence" + std::to_string(lv)));
  chosen = lv <= building.lv();
  setUsable(star, chosen);
}

void CtlBuildingPopupInfo::CtlSpyInfo::bind(const Building& house, Value lv) {
  chosen = lv <= house.lv();
  icon.set(house.level(lv)["name"].str());
  // What is still to be learnt keeps its name to itself: in a house of level 2, row 3 shows a
  // question mark and no description.
  title.set(chosen ? text("BlackSuiteName" + std::to_string(lv)) : "?");
  desc.set(chosen ? text("BlackSuiteDesc" + std::to_string(lv), house.level(lv)["maxSpies"].GetNumber())
                  : "");
  setUsable(icon, chosen);
}

void CtlBuildingPopupInfo::Brotherhood::update() {
  FieldView brotherhood = i.d.db["brotherhood"];
  GroupLine::Brotherhood shown = GroupLine::read(brotherhood);
  // Takes the emblem out for the icon, so that the name line doesn't get it as well.
  icon.set(std::exchange(shown.emblem, ""));
  name.set(shown);
  president.set(text("BroLeader") + ": " + plain(brotherhood["president"].str()));
  gloryMedals.set(brotherhood["gloryMedals"].GetNumber());
}
