/*
 * Reads an item's row in the settings and derives from it what the inventory shows. The row's type
 * decides the kind, and title, picture and sign branch on that. No result is kept, so each call
 * reads the row anew.
 */
#include "core/PlayerItem.h"

#include "core/Units.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

// Looks up by the member `id`, which is declared first in the class and therefore set before
// `row_`.
PlayerItem::PlayerItem(const DataEngine& i, std::string_view theId)
    : id(theId), i_(i), row_(i.d.db["gameSettings"]["itemControl"][id]) {}

PlayerItem::Kind PlayerItem::kind() const {
  FieldView type = row_["type"];
  return type == "unitBuff"      ? unitBuff
         : type == "treasureBox" ? treasureBox
         : type == "shadowCard"  ? shadowCard
                                 : none;
}

std::string PlayerItem::scope() const { return i_.lng.getText(forAll() ? "AllUnits" : row_["scope"].str()); }

std::string PlayerItem::title() const {
  auto text = [this](std::string_view key) { return i_.lng.getText(key); };
  switch (kind()) {
    case unitBuff:
      return scope() + ' ' + text("Buff");
    case treasureBox:
      return text("KingChest") + " - " +
             (subType() == "kingship" ? text("BtnMajesty") : text("ScrollsAndItems"));
    case shadowCard:
      return text("ShadowCard");
    case none:
      break;
  }
  return "?";
}

// Doesn't check the kind: whatever is not "kingship" gets the scroll box, so ask `kind()` first.
const Chest& PlayerItem::box() const { return subType() == "kingship" ? chest::kingBox : chest::scrollBox; }

std::string PlayerItem::picture() const {
  switch (kind()) {
    case unitBuff: {
      if (forAll()) return "unitAll";
      std::string type = row_["scope"].str();
      // Of a type that he has not unlocked, its first unit.
      const Unit* unit = findUnit(type, std::max<Value>(1, i_.d.db["units"][type]["unitPhase"].GetNumber()));
      return unit ? std::string(unit->name) : "";
    }
    case treasureBox:
      return std::string(box().picture);
    case shadowCard:
      return "illusion";
    case none:
      break;
  }
  return "";
}

std::string PlayerItem::sign() const {
  if (kind() != unitBuff) return "";
  // Any subtype but "health" shows the damage icon.
  return subType() == "health" ? "IconHitpoint" : "IconDamage";
}
