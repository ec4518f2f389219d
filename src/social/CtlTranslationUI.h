// The player betters texts of his language, one after the other, and is thanked with gems.
#pragma once

#include "ui/CensoredField.h"
#include "ui/IconAmount.h"
#include "ui/Panel.h"

class CtlTranslationUI : public Panel {
 public:
  explicit CtlTranslationUI(UIEngine& u);

  void about(std::deque<std::string> keys);  // of the texts

 private:
  void next();
  void getReward();
  void update() override { gems_.set(gems()); }
  void showText();
  Value gems() const;

  std::deque<std::string> translationList_;  // the first one is shown
  bool isRewardDue_ = false;

  IconAmount gems_{this, "iconGem", {796, 66, 88, 32}, look::heading};
  Text enTitle_{this, "English", {24, 66, 416, 32}, look::heading};
  Text targetTitle_{this, std::string(i.lng.language().name), {460, 66, 300, 32}, look::heading};
  struct Sheet : Node {
    using Node::Node;
    void draw(Canvas& canvas) override { canvas.box({0, 0, box().w, box().h}, look::rowLight, look::round); }
  };
  Sheet en_{this, {24, 104, 416, 210}}, target_{this, {460, 104, 416, 210}};
  Text enContent_{&en_, "", {16, 12, 384, 186}}, targetContent_{&target_, "", {16, 12, 384, 186}};
  CensoredField translation_{this, "InputTranslationHint"_t, {24, 334, 852, look::touch}, 500};
  Button next_{this, "NextBtn"_t, [this] { next(); }, {330, 434, 240, look::line}, look::yes};
  Button reward_{this, "BtnClaim"_t, [this] { getReward(); }, {330, 434, 240, look::line}, look::yes};
};
