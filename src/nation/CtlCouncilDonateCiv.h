// The president of a brotherhood with a seat gives the council civilisation points from the treasury.
#pragma once

#include "nation/NationRules.h"
#include "ui/AmountPicker.h"
#include "ui/Panel.h"
#include "ui/Usable.h"

// The amount picker, the button and the rules work together: update limits the picker to the
// treasury, and the button follows what whyNotDonate says about the chosen amount.
class CtlCouncilDonateCiv : public Panel {
 public:
  explicit CtlCouncilDonateCiv(UIEngine& u) : Panel(u, "CouncilDonateTitle"_t, {620, 300}) {}

 protected:
  // The limit is set before the amount goes back to 0, so nothing is left of an earlier choice.
  void onShown() override {
    update();
    count_.setAmount(0);
  }
  void update() override {
    count_.setRoom(i.nation.council.donatable());
    count_.setInteractable(i.nation.council.donatable() > 0);
    setUsable(donate_, i.nation.council.whyNotDonate(count_.amount()));
  }

 private:
  void doDonation() {
    // After a refusal the panel stays open, so that another amount can be chosen.
    if (!u.refused(i.nation.council.donate(count_.amount()))) u.unsetPopupUI();
  }

  // Declared first to take the bottom of the page. The picker comes last and is centred in the
  // rest.
  Button donate_{this, "SCDonate"_t, [this] { doDonation(); }, page.bottom({240, look::line}), look::yes};
  Text hint_{this, "CouncilDonateHint"_t, page.top(60), look::small};
  AmountPicker count_{this, page.rest().middle({0, look::touch}), AmountPicker::nearest};
};
