// Trains units for an army: a row for each type to count them out, what they cost together, and the button.
#pragma once

#include "army/Training.h"
#include "engine/Button.h"
#include "ui/Landmark.h"
#include "ui/Requirement.h"
#include "ui/UnitPicker.h"

class CtlTrainUI : public Piece {
 public:
  // With room for a button of that width before the one that trains.
  CtlTrainUI(Parent parent, const TrainedArmy& army, float beside = 0);

  void clear();  // nothing is ordered
  UnitPicker& row(std::string_view type) { return *rows_[type]; }

 protected:
  Place beside;

  void update() override;

 private:
  TrainOrder order() const;
  Routine train();

  const TrainedArmy& army_;
  PerUnit<UnitPicker*> rows_{};
  CostView cost_{this, Stack::across};
  Button train_{this, "BtnTrain"_t, [this] { start(train()); }, {}, look::yes};
  Landmark way_{&train_, "Train"};
};
