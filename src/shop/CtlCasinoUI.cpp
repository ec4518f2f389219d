/*
 * Keeps the casino's buttons and texts in step with the player's data. BtnBet takes price and
 * refusal from the same functions that placeBet() uses, so button and bet agree. The panel itself
 * only decides which of its parts are visible.
 */
#include "shop/CtlCasinoUI.h"

#include "core/BuffManager.h"
#include "core/Cost.h"
#include "core/Format.h"
#include "core/VIP.h"
#include "shop/Casino.h"
#include "storage/Database.h"
#include "ui/Usable.h"

BtnBet::BtnBet(Parent parent, const Bet& bet, Words caption, Place place)
    : PriceButton(parent, std::move(caption), {}, place, look::yes), i(above<UIEngine>().i), bet_(bet) {
  action = [this] { placeBet(i, bet_); };
}

void BtnBet::update() {
  // A free bet gets an empty Cost, so no amount of 0 stands on the button.
  setPrice(bet_.isFree() ? Cost() : Cost{{*bet_.table.stake, betPrice(i.d.db, bet_)}});
  setUsable(*this, whyNotBet(i, bet_));
}

CtlCasinoUI::Table::Table(Parent parent, Place place, Words words, std::string_view icon, const Bet& one,
                          const Bet& ten)
    : Node(parent, place),
      once(this, one, "BetOnce"_t, buttons.rest().column(0, 2, 12)),
      tenTimes(this, ten, "BetTenTimes"_t, buttons.rest().column(1, 2, 12)),
      title(this, std::move(words), room.top(32), look::centred(look::heading)),
      picture(this, icon, room.rest().middle({180, 180})) {}

std::string CtlCasinoUI::free() const {
  return text("FREE") + ' ' + std::to_string(getVIPBetLeft(i.d.db, i.d.serverTime));
}

void CtlCasinoUI::update() {
  // Both buttons have the same place, so exactly one is shown: free bets go first, and ten gem
  // bets return when none is left.
  const bool isFree = getVIPBetLeft(i.d.db, i.d.serverTime) > 0;
  vipBet_.show(isFree);
  gem_.tenTimes.show(!isFree);
  const float buff = i.bm.getCasinoBuff();
  casinoBuff_.show(buff != 0);
  // A buff of 0.15 is shown as 15 percent.
  casinoBuff_.set(text("CasinoBuff", getPercentText(roundEven(buff * 100), i.lng)));
}
