// A march in a list: from where to where, how far it has come, and who marches.
#pragma once

#include "ui/Bar.h"
#include "ui/Countdown.h"
#include "ui/ListRow.h"
#include "worldmap/RTSArmyElement.h"

class RTSMarchElement : public ListRow {
 public:
  explicit RTSMarchElement(Parent parent);

  void bind(FieldView march);

  Size wish(float width) const override;

 protected:
  void update() override;
  void arrange() override;

 private:
  Value startTime_ = 0, duration_ = 0;
  Text sourceCity_{this, {}, {}, look::heading}, destinationCity_{this, {}, {}, look::heading};
  Image arrow_{this, "arrow"};
  Countdown left_{this, Countdown::clock, {}, look::atEnd(look::heading)};
  Bar marchLine_{this};
  RTSArmyElement army_{this};
};
