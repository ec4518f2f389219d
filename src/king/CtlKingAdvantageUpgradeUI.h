// An advantage of the king, beside the list: what the next levels of its two attributes take.
#pragma once

#include "king/Advantage.h"
#include "ui/IconAmount.h"
#include "ui/Requirement.h"
#include "ui/StarRow.h"
#include "ui/TabView.h"

// A level as stars, on the colour of its quality.
class KingStars : public Node {
 public:
  using Node::Node;
  void set(Value level, int quality);

 protected:
  void draw(Canvas& canvas) override;

 private:
  int quality_ = 0;
  StarRow stars_{this, Place::inside({4, 2, 4, 4})};
};

// From a level to the next one. The two attributes differ in what gems do for them.
class CtlKingAttribute : public Piece {
 public:
  CtlKingAttribute(Parent parent, const Attribute& attribute, const Advantage& advantage,
                   Button::Action done);

 protected:
  void update() override;
  virtual bool isThere() const { return true; }

  const Attribute& attribute;
  const Advantage& advantage;

  Room inside, levels = inside.top(32);
  Place act = inside.bottom(look::touch);
  KingStars now{this, levels.left(116)};
  Image arrow{this, "arrow", levels.left({22, 22})};
  KingStars next{this, levels.left(116)};
  IconAmount time{this, "Hourglass", levels.rest().middle({0, 26}), look::small};
  Text desc{this, {}, inside.top(63), look::small};
  CostView cost{this, Stack::down, inside.rest(), 30};
  Text maxed{this, "MaxedLv"_t, inside.rest(), look::centred(look::body)};
  Button upgrade{this, "BtnUpgrade"_t, [this] { start(); }, act.column(0, 2), look::yes};
  Button gems{this, {}, {}, act.column(1, 2)};

 private:
  void start();

  Button::Action done_;
};

class CtlKingMainAttribute : public CtlKingAttribute {
 public:
  CtlKingMainAttribute(Parent parent, const Advantage& advantage, Button::Action done);

 protected:
  void update() override;
};

// Until a buff is drawn there is nothing to make better.
class CtlKingAttachedAttribute : public CtlKingAttribute {
 public:
  CtlKingAttachedAttribute(Parent parent, const Advantage& advantage, Button::Action done);

 protected:
  void update() override;
  bool isThere() const override;

 private:
  void askForDraw();

  Text notice_{this, {}, inside.rest(), look::centred(look::body)};
};

class CtlKingAdvantageUpgradeUI : public Piece {
 public:
  // `done`: an upgrade has begun.
  CtlKingAdvantageUpgradeUI(Parent parent, const KingKind& kind, Place place, const Button::Action& done);

  void choose(const std::string& id);

 private:
  Advantage advantage_;
  TabView tabs_{this, Place::inside()};
};
