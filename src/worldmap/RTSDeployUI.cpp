/*
 * Lets the player choose a source, then how many of each unit to send to the target. The target is
 * set by about; update then compares the sources and troops with those last shown and rebuilds
 * only what differs. The selection lives in the rows' pickers alone, with keys_ telling which unit
 * each row stands for. It is read from there both to carry it over a rebuild and to send it.
 */
#include "worldmap/RTSDeployUI.h"

#include "core/BuffManager.h"
#include "core/Format.h"
#include "core/Units.h"
#include "ui/Usable.h"
#include "worldmap/ArenaTroops.h"
#include "worldmap/MapPlace.h"

namespace {

// And how many troops stand there.
std::string sourceText(const DataEngine& i, const std::string& source) {
  Value troops = 0;
  for (FieldView unit : i.worldMap.unitsAt(source)) troops += unit["own"].GetNumber();
  return plain(MapPlace(i, source).getLocationName()) + " (" + getNumberText(troops, i.lng) + ")";
}

}  // namespace

RTSDeployUI::RTSDeployUI(UIEngine& engine) : Panel(engine, "Deploy"_t) {
  unitList_.whenEmpty.set("rallyFirst"_t);
  unitList_.keepsPlace = true;
  unitList_.make = [](Node& list) -> UnitPicker& {
    return list.makeHidden<UnitPicker>(Place(0, 0, UnitPicker::size.w, UnitPicker::size.h),
                                       AmountPicker::down);
  };
}

// Forgets the sources of the last target, so that the next update fills the list and chooses anew.
void RTSDeployUI::about(const Way& way) {
  way_ = way;
  sources_.clear();
  source_.clear();
  title.set(text("Deploy") + ": " + plain(MapPlace(i, way.targetCity).getLocationName()));
}

std::vector<std::string> RTSDeployUI::sources() const {
  // A rally point is reached from the camp alone; other places are reached from cities where he
  // has units.
  if (MapPlace(i, way_.targetCity).isRally()) return {std::string(WorldMapRules::kCamp)};
  std::vector<std::string> all = getPlayerDeployableCities(i.worldMap.arena());
  std::erase(all, way_.targetCity);
  const Point target = MapPlace(i, way_.targetCity).onMap();
  // The nearest to the target comes first, and so becomes the default. Cities at the same distance
  // keep the arena's order.
  std::ranges::stable_sort(all, {}, [&](const std::string& city) {
    Point way = MapPlace(i, city).onMap() - target;
    return std::hypot(way.x, way.y);
  });
  return all;
}

// Troops can arrive, leave or fall while the panel is open.
void RTSDeployUI::update() {
  if (std::vector<std::string> now = sources(); now != sources_) {
    sources_ = std::move(now);
    sourceList_.fill(sources_, [this](RTSDeploySource& row, const std::string& source) {
      row.bind(source, [this, source] { choose(source); });
    });
    // With a single source there is nothing to choose: its name replaces the list, and the units
    // get the whole room.
    const bool isChoice = sources_.size() > 1;
    sourceList_.show(isChoice);
    sourceName_.show(!isChoice);
    unitList_.place(isChoice ? below_ : all_);
    // A source that still has troops stays chosen when others come or go; otherwise the nearest
    // takes its place, or none if there is none.
    bool isThere = std::ranges::find(sources_, source_) != sources_.end();
    choose(isThere ? source_ : sources_.empty() ? "" : sources_.front());
  }
  if (i.worldMap.unitsAt(source_) != units_) showUnits();
  bool isSomebody =
      std::ranges::any_of(chosenTroops().units, [](const auto& unit) { return unit.second > 0; });
  setUsable(deploy_, isSomebody ? Refusal() : Refusal{.reason = Refusal::missing, .key = "DeployMoreHint"});
}

// Only one place has a selection.
void RTSDeployUI::choose(const std::string& source) {
  // Without its keys the old selection is no longer read, so amounts from one city don't carry
  // over to another.
  if (source != source_) keys_.clear();
  source_ = source;
  for (int n = 0; n < sourceList_.count(); ++n) sourceList_.row(n).chosen = sourceList_.row(n).id() == source;
  showUnits();
}

void RTSDeployUI::showUnits() {
  // Read before the keys are cleared and the rows filled again, as the amounts exist nowhere else.
  const WorldMapRules::Deployment chosen = chosenTroops();
  units_ = i.worldMap.unitsAt(source_);
  sourceName_.set(source_.empty() ? "" : sourceText(i, source_));
  keys_.clear();
  auto worth = [this](std::string_view type, std::string_view attribute, FieldView unit) {
    const Value value = unit[attribute].GetNumber();
    // The value with the king's bonus on top: 100 with a bonus of 20 shows 120.
    return safeAdd(value, i.bm.getKingUnitBuff(type, attribute, value));
  };
  auto show = [&](UnitPicker& row, const std::string& key, std::string_view type) {
    FieldView unit = units_[key];
    UnitCard::Shown shown = UnitCard::read(type, unit);
    shown.atk = worth(type, "atk", unit);
    shown.health = worth(type, "health", unit);
    row.set(shown, unit["own"] > 0);
    row.picker.setRoom(unit["own"].GetNumber());
    auto before = chosen.units.find(key);
    // A unit that wasn't there before starts at 0; the others keep their amount.
    row.picker.setAmount(before == chosen.units.end() ? 0 : before->second);
    keys_.push_back(key);
  };
  unitList_.fill([&](auto& rows) {
    // In the camp they lie by their types, on the map by their names.
    if (source_ == WorldMapRules::kCamp)
      for (std::string_view type : kUnitTypes) {
        // Types whose unitPhase is 0 get no row, and no key either, so rows and keys stay in step.
        if (units_[type]["unitPhase"] > 0)
          rows.add([&](UnitPicker& row) { show(row, std::string(type), type); });
      }
    else
      rows.each(units_,
                [&](UnitPicker& row, FieldView unit) { show(row, unit.key(), unit["unitType"].str()); });
  });
}

// Row n belongs to keys_[n], so the two must be filled in the same order. Units left at 0 are in
// the result too, which is why update looks for one above 0.
WorldMapRules::Deployment RTSDeployUI::chosenTroops() const {
  WorldMapRules::Deployment chosen{
      .sourceCity = source_, .targetCity = way_.targetCity, .ucid = way_.channelID};
  for (size_t n = 0; n < keys_.size(); ++n)
    chosen.units[keys_[n]] = unitList_.row(static_cast<int>(n)).picker.amount();
  return chosen;
}

void RTSDeployUI::deploy() {
  // A refusal ends it here, with the panel open and the selection kept. Only after a deployment
  // are the keys cleared, so that its amounts aren't taken over into the next one.
  if (u.refused(i.worldMap.deploy(chosenTroops()))) return;
  keys_.clear();
  u.unsetPopupUI();
}

void RTSDeployUI::RTSDeploySource::bound() {
  setCaption(sourceText(above<UIEngine>().i, id()));
  label.setColour(look::ink);
}
