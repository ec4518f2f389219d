/*
 * Shows the opponent that the search holds, and offers to attack him or to look for the next.
 * While the search has no mode, update does nothing and onFrame closes the panel; hiding it in
 * turn tells the search to leave. showOpponent sets what belongs to one opponent, while
 * updateActions works out buttons, prices and refusals again at each update.
 */
#include "battle/CtlBattleUI.h"

#include "battle/BattleRules.h"
#include "city/City.h"
#include "core/BuffManager.h"
#include "core/Format.h"
#include "core/Opponents.h"
#include "storage/Database.h"
#include "ui/Usable.h"

// Once the attack has begun, there is nobody to look at any more.
void CtlBattleUI::onFrame(float) {
  if (!i.battle.search.mode()) u.unsetPopupUI();
}

void CtlBattleUI::onHidden() { i.battle.search.leave(); }

void CtlBattleUI::update() {
  const AttackMode* mode = i.battle.search.mode();
  if (!mode) return;
  if (std::exchange(shown_, i.battle.search.number()) != shown_) showOpponent(*mode);
  updateActions(*mode);
}

void CtlBattleUI::showOpponent(const AttackMode& mode) {
  const std::string& id = i.battle.search.id();
  FieldView opponent = i.battle.search.opponent(), settings = i.d.db["gameSettings"]["pvpControl"];
  title.set(Words::key(mode.title));
  bar = mode.isRevenge ? look::danger : look::plain;
  if (!mode.notice.empty()) notice_.set(Words::key(mode.notice));
  notice_.show(!mode.notice.empty());
  const bool isStory = mode.head == AttackMode::story;
  story_.show(isStory);
  head_.show(!isStory);
  isStory ? story_.set(opponent) : head_.set(mode, id, opponent);
  victory_.set(mode, id, mode.isMatch && i.opponents.isAtWar(opponent["playerInfo"]["nation"].str()));
  troops_.set(opponent);
  found_.hide();  // they pop in anew: a search can find the same ones again, and is to be seen
  found_.show();

  std::string level = std::to_string(i.d.db["buildings"]["barrackLv"].GetNumber());
  maxHonor_.icon.set(i.city.find(kind::barrack).picture());
  // The limit stands under a key with the level in it, such as maxHonor12.
  Value most = settings["maxHonor" + level].GetNumber();
  maxHonor_.set([this, level, most] {
    return text("HonorLimit", getNumberText(most, i.lng)) + " (Lv. " + level + ')';
  });
  maxHonor_.show(mode.battle.honor);

  const float council = i.bm.getWorldWarMatchBuff();
  // A buff under 0.0005 counts as none, and a story opponent never shows the line.
  council_.show(!isStory && council >= 0.0005f);
  council_.set([this, council] { return text("CouncilWWBuff", getPartText(council, i.lng)); });
}

void CtlBattleUI::updateActions(const AttackMode& mode) {
  // Attack and refill share one place, so just one may show: when stamina is among what is
  // lacking, refill takes it, while other refusals leave the attack button there.
  Refusal why = i.battle.attacks.whyNotNow();
  auto isStamina = [](const Lot& lot) { return lot.good == &good::stamina; };
  bool lacksStamina = std::ranges::any_of(why.lacks, isStamina);
  refill_.show(lacksStamina);
  attack_.show(!lacksStamina);
  setUsable(attack_, why);

  Cost price = mode.price ? mode.price(i) : Cost();
  attack_.setPrice(price);
  stamina_.show(std::ranges::any_of(price.lots(), isStamina));

  next_.show(mode.next);
  setUsable(next_, i.battle.search.whyNot(mode));
  next_.setPrice(mode.searchPrice ? mode.searchPrice(i) : Cost());
}

void CtlBattleUI::attack() { u.refused(i.battle.attacks.attack()); }

Routine CtlBattleUI::next() {
  const AttackMode* mode = i.battle.search.mode();
  // The search may have no mode any more when this runs; then nothing is asked, and next() of the
  // search gives the answer.
  std::string_view question = mode ? i.battle.search.question(*mode) : "";
  if (!question.empty()) {
    bool isSure = co_await u.confirm(text(question));
    if (!isSure) co_return;
  }
  u.refused(i.battle.search.next());
}
