// How a player reads and sees what he owns.
#include "core/GoodNames.h"

#include "core/ArmyBuffs.h"
#include "core/BuildingKind.h"
#include "core/Format.h"
#include "core/Goods.h"
#include "core/PlayerItem.h"
#include "engine/Utf8.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

namespace {

// Puts the id in place of each "#": "scroll#" with "12" becomes "scroll12". A pattern without "#"
// comes back as it is.
std::string filled(std::string_view pattern, std::string_view id) {
  return replaceAll(std::string(pattern), "#", id);
}

// What a scroll makes stronger: "Spearman - Attack". Spells have names of their own.
std::string unitAndAttribute(const LngManager& lng, FieldView scroll) {
  FieldView unit = scroll["unlockUnit"];
  // An empty answer makes getShowName fall back on the text of the good itself.
  if (!unit || unit == "null") return "";
  // The first attribute that is above 0 and has a title among the texts names the scroll; where
  // there is none, the unit's name stands alone.
  for (const UnitAttribute& attribute : kUnitAttributes)
    if (scroll[attribute.name].GetNumber() > 0 && lng.hasText(attribute.title()))
      return lng.getText(unit.str()) + " - " + lng.getText(attribute.title());
  return lng.getText(unit.str());
}

// A chest without an id is just a number of chests, as grantMessage hands it on, and goes by the
// text of its good.
bool isPlayerItem(const Lot& lot) {
  return lot.good == &good::playerItem || (lot.good == &good::chest && !lot.id.empty());
}

// The kind of building of which a level is needed.
const BuildingKind* buildingOf(const Lot& lot) {
  if (lot.good == &good::palaceLevel) return &kind::palace;
  return lot.good == &good::buildingLevel ? findBuildingKind(lot.id) : nullptr;
}

}  // namespace

// `amount` is ready text, so getRoomText can pass "500 of 600" where others pass a plain number.
std::string getAmountText(const DataEngine& i, const Lot& lot, std::string_view amount) {
  const std::string key = std::string(lot.good->text) + "Amount";
  return i.lng.hasText(key) ? i.lng.getText(key, {amount})
                            : std::string(amount) + ' ' + i.goods.getFullName(lot);
}

std::string Goods::getShowName(const Lot& lot) const {
  const Good& good = *lot.good;
  if (isPlayerItem(lot)) return PlayerItem(i_, lot.id).title();
  if (const BuildingKind* kind = buildingOf(lot)) return i_.lng.getText(kind->name);
  if (!good.table.empty() && lot.id.empty()) return "?";
  if (!i_.lng.hasText(filled(good.text, lot.id)))  // a server can name its scrolls
    if (std::string composed = unitAndAttribute(i_.lng, i_.d.db[good.table][lot.id]); !composed.empty())
      return composed;

  std::string_view id = lot.id;
  std::string prefix;
  // An id may end in its quality. If "12Blue" has quality 3, index 2 gives "Blue"; those four
  // letters are cut off, "12" fills the text, and the quality goes in front of the name.
  if (int quality = getQuality(lot)) {
    std::string_view name = kQualities[static_cast<size_t>(quality) - 1];
    id.remove_suffix(name.size());
    prefix = i_.lng.getText("Quality" + std::string(name)) + " - ";
  }
  return prefix + i_.lng.getText(filled(good.text, id));
}

std::string Goods::getFullName(const Lot& lot) const {
  std::string name = getShowName(lot);
  if (name == "?") return name;
  if (!lot.good->kind.empty()) name += " (" + i_.lng.getText(lot.good->kind) + ')';
  if (lot.good->level > 1) name += " Lv. " + std::to_string(lot.good->level);
  return name;
}

std::string Goods::getPicture(const Lot& lot) const {
  const Good& good = *lot.good;
  if (isPlayerItem(lot)) return PlayerItem(i_, lot.id).picture();
  if (lot.good == &good::unit) return std::string(i_.units.getCurrentUnitNameByType(lot.id));
  // For a building the amount is the level that is needed, and the picture is chosen by it.
  if (const BuildingKind* kind = buildingOf(lot)) return kind->picture(lot.amount);
  if (!good.table.empty()) {
    FieldView record = i_.d.db[good.table][lot.id];
    if (!record) return "BtnInventory";  // nobody knows what it is
    return (good.table == "items" ? record["itemName"] : record["scrollName"]).str();
  }
  // The quality is cut off the id, as in getShowName, so the pattern is filled with the bare id.
  int quality = getQuality(lot);
  size_t end = quality ? kQualities[static_cast<size_t>(quality) - 1].size() : 0;
  return filled(good.picture, std::string_view(lot.id).substr(0, lot.id.size() - end));
}

std::string Goods::getRoomText(const std::vector<Lot>& lots) const {
  const LngManager& lng = i_.lng;
  std::string text;
  for (const Lot& lost : withoutRoom(lots)) {
    // With room for 500, two lots of 300 money are joined by withoutRoom into a loss of 100; `all`
    // is 600, so the text says 500 of 600.
    Value all = 0;
    for (const Lot& lot : lots)
      if (lot.good == lost.good) all = safeAdd(all, lot.amount);
    std::string part =
        lng.getText("PartOf", {getNumberText(all - lost.amount, lng), getNumberText(all, lng)});
    addToList(text, getAmountText(i_, lost, part), lng);
  }
  return text;
}

std::string Goods::getLostText(const std::vector<Lot>& lost) const {
  std::string text;
  for (const Lot& lot : lost)
    addToList(text, getAmountText(i_, lot, getNumberText(lot.amount, i_.lng)), i_.lng);
  return i_.lng.getText("StoreHadNoRoom", {text});
}
