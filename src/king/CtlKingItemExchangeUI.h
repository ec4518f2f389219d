// Exchanges some of a good of the king for another quality of it: how many, and what each quality would bring.
#pragma once

#include "engine/Button.h"
#include "ui/AmountPicker.h"
#include "ui/IconAmount.h"
#include "ui/ListRow.h"

class CtlKingItemExchangeTarget : public Piece {
 public:
  CtlKingItemExchangeTarget(Parent parent, int quality, Place place, Button::Action exchange);

  const int quality;
  void set(const Lot& base);  // what would be given for it

 protected:
  void draw(Canvas& canvas) override;

 private:
  Room inside_{Place::inside({12, 0, 4, 0})};
  Button exchange_;
  IconAmount gained_{this, {}, inside_.rest().middle({0, 40}), look::heading};
};

class CtlKingItemExchangeUI : public Piece {
 public:
  CtlKingItemExchangeUI(Parent parent, Place place, Button::Action done);

  void choose(const Lot& base);  // nothing: it is hidden

 protected:
  void update() override;

 private:
  void exchange(int quality);

  Lot base_;
  Button::Action done_;
  Room inside_;
  Text name_{this, {}, inside_.top(28), look::heading};
  AmountPicker count_{this, inside_.top(look::touch), AmountPicker::nearest};
  Place targetsPlace_ = inside_.rest();
  std::vector<CtlKingItemExchangeTarget*> targets_;
};
