/*
 * Shows the brotherhood's war page and passes its two buttons on to the war and the battle search.
 * Filling sets both sides from the two brotherhoods' records, while update picks the view before
 * or during a war from the war's status. Both presses may still be refused, and the player is then
 * told through u.refused.
 */
#include "brotherhood/CtlBroWarUI.h"

#include "battle/BattleRules.h"
#include "core/BroWar.h"
#include "core/Format.h"
#include "storage/Database.h"
#include "ui/Usable.h"

void CtlBroWarMemberItem::bind(FieldView member) {
  // The president's mark is tested first, so it wins over an officer's; without either the member
  // is a plain one.
  title_.set(Words::key(member["president"] == 1 ? "BroLeader"
                        : member["officer"] == 1 ? "BroOfficer"
                                                 : "BroMember"));
  name_.set(member["memberName"].text());
  // Who has come during the war has no part in it.
  points_.set(member["warBlock"].b() ? "- -" : getNumberText(member["warPoints"].GetNumber(), i.lng));
}

void CtlBroWarPage::Side::set(FieldView brotherhood) {
  brotherhood_.set(brotherhood);
  members_.fill(broMembers(brotherhood, MembersBy::warPoints),
                [](CtlBroWarMemberItem& row, FieldView member) { row.bind(member); });
}

CtlBroWarPage::CtlBroWarPage(Parent parent) : Piece(parent, Place::inside()) {
  i.brotherhood.changed.connect([this] { fill(); });
}

void CtlBroWarPage::onShown() {
  // The page shows what is already known before the status is checked; a change signalled later
  // fills it again.
  fill();
  i.brotherhood.war.checkStatus();
}

void CtlBroWarPage::fill() {
  own_.set(i.brotherhood.record());
  opponent_.set(i.brotherhood.war.getOppBro());
}

void CtlBroWarPage::update() {
  const BrotherhoodWar& war = i.brotherhood.war;
  const Value status = war.getBrotherhoodWarStatus();
  before_.show(status != broWar::atWar);
  war_.show(status == broWar::atWar);
  // Any status but matching gets the leader's notice, yet the search button shows only in peace.
  notice_.set(status == broWar::matching ? "BroWarMatching"_t : "BroWarLeaderStart"_t);
  search_.show(status == broWar::peace);
  setUsable(search_, war.whyNotSearch());
  // What follows reads the opponent and the end of the attacks, which matter only during a war.
  if (status != broWar::atWar) return;
  FieldView own = i.brotherhood.record(), opponent = war.getOppBro();
  points_.set(getNumberText(own["proPoints"].GetNumber(), i.lng) + " : " +
              getNumberText(opponent["proPoints"].GetNumber(), i.lng));
  // The countdown needs its end before over() is asked, or the answer would concern the one set
  // earlier.
  left_.until(war.attacksUntil());
  if (left_.over())
    chances_.set("BroWarClosed"_t);
  else
    chances_.set(
        [this, left = war.chanceLeft()] { return text("BroWarChanceLeft") + ' ' + std::to_string(left); });
  setUsable(attack_, i.battle.search.whyNot(attack::broWar));
}

void CtlBroWarPage::search() { u.refused(i.brotherhood.war.search()); }
void CtlBroWarPage::attack() { u.refused(i.battle.search.begin(attack::broWar)); }
