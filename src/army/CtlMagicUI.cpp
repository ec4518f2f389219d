/*
 * Shows a row for each spell and lets the player cast it for gems. bind sets what depends on the
 * spell alone, while update reads the countdown, the scroll's picture and the gems anew.
 */
#include "army/CtlMagicUI.h"

#include "army/Magic.h"
#include "core/Format.h"
#include "core/Goods.h"
#include "ui/Usable.h"

CtlMagicUI::CtlMagicUI(Parent parent, Place place) : Piece(parent, place) {
  spells_.fill(allSpells(), [](CtlMagicItem& row, const std::string& spell) { row.bind(spell); });
}

void CtlMagicItem::bind(const std::string& spell) {
  spell_ = spell;
  name_.set(Words::key(spell + "Name"));
  desc_.set(Words::key(spell + "Desc"));
  desc_.down = Align::start;
  activate_.picture = "iconGem";
  activate_.setCaption(getNumberText(kSpellPrice, i.lng));
}

void CtlMagicItem::update() {
  icon_.set(i.goods.getPicture({&good::scroll, spell_}));
  Value left = getMagicCountdown(i, spell_);
  left_.set(left > 0 ? text("Activated") + ' ' + getCountdownText(left) : text("NotActive"));
  setUsable(activate_, i.goods.lacking({{good::gem, kSpellPrice}}));
}

void CtlMagicItem::activate() {
  // Those for battles tell what they do at first, and then only that they last longer.
  bool isLonger = getMagicCountdown(i, spell_) > 0 && spell_ != "scroll1" && spell_ != "scroll2";
  // isLonger has to be read before this call: a successful cast moves the end forward, and the
  // countdown would then be above zero for a first cast too.
  if (castSpell(i, spell_)) return u.toast(text("MagicActivateFailed"), "red");
  u.toast(isLonger ? text("MagicExtended", text(spell_ + "Name")) : text(spell_ + "Cast"), "green");
}
