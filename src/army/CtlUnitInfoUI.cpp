/*
 * Fills a card for each unit type: a sheet with its values when the type is unlocked, otherwise a
 * card with the level that opens it.
 */
#include "army/CtlUnitInfoUI.h"

#include "core/BuffManager.h"
#include "core/Format.h"
#include "core/UnitItemBuff.h"
#include "core/Units.h"
#include "storage/Database.h"
#include "ui/Usable.h"

void CtlUnitInfoUI::update() {
  cards_.fill(kUnitTypes, [this](Card& card, std::string_view type) { card.bind(i, type); });
}

void CtlUnitInfoUI::Card::bind(DataEngine& i, std::string_view type) {
  FieldView record = i.d.db["units"][type];
  UnitCard::Shown shown = UnitCard::read(type, record);
  sheet.show(shown.phase > 0);
  locked.show(shown.phase == 0);
  // Phase 0 means that the player doesn't have the type yet, so there are no values to which a
  // buff could be added.
  if (shown.phase > 0) {
    sheet.set(type, record, [&](std::string_view attribute, Value value) {
      return i.bm.getUnitBuff(type, attribute, value);
    });
  } else {
    shown.opensAt = i.units.getUnlockLevel(type);
    locked.set(shown);
  }
  // Both pieces look their buff up by this type in their own update, so it has to be set here.
  atk.type = health.type = type;
}

CtlUnitInfoUI::ItemBuff::ItemBuff(Parent parent, std::string_view attribute, std::string_view icon)
    : Piece(parent), attribute(attribute), icon(this, icon, room.left(24)) {}

void CtlUnitInfoUI::ItemBuff::update() {
  UnitItemBuff buff = getUnitItemBuff(i.d.db, i.d.db["gameSettings"], type, attribute, i.d.serverTime);
  percent.set("+ " + getPercentText(buff.percent, i.lng));
  left.set(buff.percent > 0 ? getCountdownText(buff.left) : "");
  setUsable(*this, buff.percent > 0);
}
