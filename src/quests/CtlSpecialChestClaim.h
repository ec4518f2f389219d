// The special chest: after three seconds the player taps out of it as much as he can, for some seconds more. What is
// left in it then is gone.
#pragma once

#include "ui/KEBParticleSpark.h"
#include "ui/Panel.h"
#include "ui/ToBeRead.h"

class CtlSpecialChestClaim : public Panel {
 public:
  explicit CtlSpecialChestClaim(UIEngine& u);

  void about(Value chestID) { chestID_ = chestID; }  // one of the king's that is ready
  bool onBack() override { return true; }            // nobody leaves it by mistake

 protected:
  void onShown() override;
  void onFrame(float dt) override;

 private:
  void click();

  Value chestID_ = 0;
  BSONObject rewards_;  // to be tapped out, the first one next
  float prepareCountdown_ = 0, clickCountdown_ = 0, cdCountdown_ = 0;
  std::string lastSeconds_;  // the first number of the tapping
  bool isOpen_ = false;

  Text notice_{this, "SpecialClaimNotice"_t, page.top(60), look::centred(look::heading)};
  Text timeIndicator_{
      this, {}, page.top(80), {.size = 56, .colour = look::danger, .bold = true, .align = Align::centre}};
  ToBeRead seconds_{&timeIndicator_, ToBeRead::seconds};
  Image chest_{this, {}, page.rest().middle({220, 220})};
  KEBParticleSpark spark_{this, Place::inside()};
};
