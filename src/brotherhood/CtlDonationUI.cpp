/*
 * Lets the player choose amounts of his goods and give them to the brotherhood. Each update lists
 * the stock again, gathers the chosen lots and shows the coins they would bring. A donation that
 * is not refused closes the panel.
 */
#include "brotherhood/CtlDonationUI.h"

#include "core/Format.h"
#include "core/Goods.h"
#include "ui/Usable.h"

void CtlDonationItem::bind(const Lot& held) {
  held_ = held;
  icon_.set(i.goods.getPicture(held));
  name_.set(i.goods.getShowName(held));
  owned_.set(getNumberText(held.amount, i.lng));
  amount_.setRoom(held.amount);
  amount_.setInteractable(held.amount > 0);
}

void CtlDonationUI::onShown() {
  fill();
  // The rows must be filled first; then every choice starts at zero, even when the list is the
  // same as last time.
  for (int n = 0; n < items_.count(); ++n) items_.row(n).reset();
}

// A row keeps what was chosen in it while the stock changes, as long as the same things are listed.
void CtlDonationUI::fill() {
  std::vector<Lot> lots = i.brotherhood.donatable();
  std::vector<std::pair<const Good*, std::string>> listed;
  for (const Lot& lot : lots) listed.emplace_back(lot.good, lot.id);
  // Only good and id are compared, in order. A stock falling from 5 to 3 keeps the choices, while
  // a new or vanished lot resets every row.
  bool isSame = listed == listed_;
  listed_ = std::move(listed);
  items_.fill(lots, [isSame](CtlDonationItem& row, const Lot& lot) {
    if (!isSame) row.reset();
    row.bind(lot);
  });
}

std::vector<Lot> CtlDonationUI::given() const {
  std::vector<Lot> lots;
  for (int n = 0; n < items_.count(); ++n)
    if (Lot lot = items_.row(n).given(); lot.amount > 0) lots.push_back(std::move(lot));
  return lots;
}

void CtlDonationUI::update() {
  // The stock comes before the choice, so the coins are reckoned from rows that are up to date.
  fill();
  std::vector<Lot> lots = given();
  coins_.set("+" + getNumberText(i.brotherhood.coinsFor(lots), i.lng));
  setUsable(donate_, !lots.empty(), "ChooseAmount");
}

void CtlDonationUI::doDonation() {
  if (!u.refused(i.brotherhood.donate(given()))) u.unsetPopupUI();
}
