/*
 * Lists who is wanted by the brotherhood and starts the revenge on a chosen one. The list is
 * filled when it is shown and again whenever the brotherhood changes. Binding a row copies the two
 * ids that a later press hands to the battle search.
 */
#include "brotherhood/CtlBroWantedUI.h"

#include "battle/BattleRules.h"
#include "core/Format.h"
#include "engine/Fonts.h"
#include "ui/Usable.h"

void CtlBroWantedItem::bind(FieldView entry) {
  FieldView attacker = entry["attackerPlayerInfo"];
  urid_ = entry["urid"].text();
  targetUUID_ = attacker["uuid"].text();
  PlayerLine::Player player = PlayerLine::read(attacker);
  // The name comes from the entry itself and replaces whatever was read from the attacker's info.
  player.name = entry["attackerName"].text();
  attacker_.set(player);
  defender_.set(text("BroWantedBy", plain(entry["defenderName"].text())));
  bool isAvenged = entry["broRevenged"].b();
  revenge_.show(!isAvenged);
  avenged_.show(isAvenged);
  avenged_.set(text("AvengedBy", plain(entry["revenger"].text())));
  age_.since(entry["validTimestamp"].GetNumber());
  update();
}

void CtlBroWantedItem::update() {
  // The brotherhood's refusal goes first; the battle search is asked only when there is none.
  Refusal why = i.brotherhood.whyNot(bro::avenge);
  setUsable(revenge_, why ? why : i.battle.search.whyNot(attack::target));
}

void CtlBroWantedItem::broRevengeRequest() { u.refused(i.battle.search.revenge(targetUUID_, urid_, true)); }

CtlBroWantedUI::CtlBroWantedUI(Parent parent) : Piece(parent, Place::inside()) {
  wantedList_.keepsPlace = true;
  wantedList_.whenEmpty.set("NoBroWanted"_t);
  i.brotherhood.changed.connect([this] { fill(); });
}

void CtlBroWantedUI::fill() {
  wantedList_.fill(newestFirst(i.brotherhood.record()["wantedList"]),
                   [](CtlBroWantedItem& row, FieldView entry) { row.bind(entry); });
}
