#include "shop/CtlCasinoUI.h"

#include "core/BuffManager.h"
#include "core/Cost.h"
#include "core/Format.h"
#include "core/VIP.h"
#include "shop/Casino.h"
#include "storage/Database.h"
#include "ui/Usable.h"

BtnBet::BtnBet(Parent parent, const Bet& bet, Words caption, Place place)
    : Button(parent, std::move(caption), {}, place, look::yes), i(above<UIEngine>().i), bet_(bet) {
  action = [this] { placeBet(i, bet_); };
  price_.icon.set(bet.table.stake->picture);
  price_.show(!bet.isFree());
}

void BtnBet::update() {
  const Value price = betPrice(i.d.db, bet_);
  price_.set(getPriceText(price, i.lng));
  setUsable(*this, whyNotBet(i, bet_));
}

void BtnBet::arrange() {
  Node::arrange();
  Size size = boxNow().size(), price = price_.wish(0);
  if (!price_.on()) return giveBox(label, {8, 0, size.w - 16, size.h});
  constexpr float kCaption = 36;
  const float top = (size.h - kCaption - price.h) / 2;
  giveBox(label, {8, top, size.w - 16, kCaption});
  giveBox(price_, {(size.w - price.w) / 2, top + kCaption, price.w, price.h});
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
  const bool isFree = getVIPBetLeft(i.d.db, i.d.serverTime) > 0;
  vipBet_.show(isFree);
  gem_.tenTimes.show(!isFree);
  const float buff = i.bm.getCasinoBuff();
  casinoBuff_.show(buff != 0);
  casinoBuff_.set(i.bm.getPolicyBuffInfo(buff));
}
