// The army of the player's brotherhood: what its president makes of it, and what a member borrows. See core/BroArmy.h
// for the rules.
#pragma once

#include "army/Training.h"
#include "core/BroArmy.h"

extern const TrainedArmy kBroArmy;

class BroBarrack {
 public:
  explicit BroBarrack(DataEngine& i);

  FieldView nextLevel() const;   // nothing: it has the last one
  Value mostPopulation() const;  // of the last level
  Refusal whyNotUpgrade() const;
  Refusal upgrade();

  // Its units come to the player's camp, as many as a part of his room holds.
  Value mostToBorrow(std::string_view type) const;
  Refusal whyNotBorrow(const BroLoan& loan) const;
  Refusal borrow(const BroLoan& loan);

 private:
  void borrowed(FieldView request, FieldView answer);

  DataEngine& i_;
};
