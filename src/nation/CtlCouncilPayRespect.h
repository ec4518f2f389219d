// The player pays his respect to the council, for gold. It brings him some gems.
#pragma once

#include "nation/NationRules.h"
#include "ui/Panel.h"
#include "ui/PriceButton.h"
#include "ui/Usable.h"

// The price and the state of the button are read from the rules at each update, so a pause, a
// payment under way or a lack of gold shows on the button.
class CtlCouncilPayRespect : public Panel {
 public:
  explicit CtlCouncilPayRespect(UIEngine& u) : Panel(u, "CouncilSaluteTitle"_t, {620, 240}) {}

 protected:
  void onShown() override { update(); }
  void update() override {
    pay_.setPrice({{good::money, i.nation.council.respectPrice()}});
    setUsable(pay_, i.nation.council.whyNotPayRespect());
  }

 private:
  void doDonation() {
    // Closes once the payment is accepted for sending; the gems come later, with the answer.
    if (!u.refused(i.nation.council.payRespect())) u.unsetPopupUI();
  }

  PriceButton pay_{this, "SCSalute"_t, [this] { doDonation(); }, page.bottom({300, look::line}), look::yes};
  Text hint_{this, "CouncilSaluteHint"_t, page.rest(), look::centred(look::body)};
};
