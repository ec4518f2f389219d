#include "nation/IllusionQuestion.h"

#include "ui/Usable.h"

IllusionQuestion::IllusionQuestion(Parent parent, Value price) : Cover(parent, look::veil), price_(price) {
  opens_ = true;
}

void IllusionQuestion::update() {
  times_.set("X " + std::to_string(count()));
  gems_.set({&good::gem, "", safeMultiply(price_, count())});
  setUsable(yes_, gems_.met());
}
