// What a player does for the council of his nation. Its record is the server's, and core/Council.h tells what
// is in it.
//
//   u.refused(i.nation.council.payRespect());
#pragma once

#include "core/DataEngine.h"
#include "core/Refusal.h"

class CouncilRules {
 public:
  explicit CouncilRules(DataEngine& i);

  // Everybody, every few hours: it costs gold and brings gems.
  Value respectPrice() const;
  Value respectUntil() const;  // when he can do it again
  Refusal whyWait() const;     // until then
  Refusal whyNotPayRespect() const;
  Refusal payRespect();

  // The president of a brotherhood with a seat, from its treasury.
  Value donatable() const;
  Refusal whyNotDonate() const;
  Refusal whyNotDonate(Value civilizationRes) const;  // so much of it
  Refusal donate(Value civilizationRes);

  // The president of the brotherhood with the first seat.
  Refusal activatePolicy(int policy);
  Refusal whyNotReady(int policy) const;  // whoever asks: the nation has not come so far

 private:
  Value drawReward();
  void respected(FieldView request);

  DataEngine& i_;
};
