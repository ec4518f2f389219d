// Troops are about to leave: shall some illusions of them fight at their side? Each makes them one army more.
#pragma once

#include "core/DeployPrice.h"
#include "engine/Cover.h"
#include "engine/Slider.h"
#include "ui/PopIn.h"
#include "ui/PopupSheet.h"
#include "ui/PriceButton.h"

class IllusionQuestion : public Cover {
 public:
  IllusionQuestion(Parent parent, Value price);

  struct Answer {
    bool isSent = false;  // the back key keeps them at home
    Value illusions = 0;
  };
  std::optional<Answer> answer;

  bool onBack() override {
    answer.emplace();
    return true;
  }

 protected:
  void update() override;

 private:
  Value count() const { return 1 + roundEven(slider_.value() * (kMostIllusions - 1)); }

  const Value price_;  // of each
  PopupSheet sheet_{this, Place::inside().middle({560, 330})};
  PopIn opening_{&sheet_};
  Room room_{Place::inside({24, 24, 24, 24})};
  Room buttons_ = room_.bottom(look::line);
  Text hint_{&sheet_, "WWIllusionHint"_t, room_.top(90), look::centred(look::body)};
  Slider slider_{&sheet_, nullptr, room_.top(look::touch)};
  Text times_{&sheet_, {}, room_.rest(), look::centred(look::heading)};
  Button skip_{&sheet_, "BtnSkip"_t, [this] { answer = Answer{true, 0}; }, buttons_.rest().column(0, 2, 24)};
  PriceButton yes_{&sheet_, "Sure"_t,
                   [this] {
                     answer = Answer{true, count()};
                   },
                   buttons_.rest().column(1, 2, 24), look::yes};
};
