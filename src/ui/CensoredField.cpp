#include "ui/CensoredField.h"

#include "core/Censor.h"
#include "ui/UIEngine.h"

std::string CensoredField::value() const { return cutName(censorInput(typedValue()), longest_); }

void CensoredField::finishEdit() {
  if (nameLength(typedValue()) > longest_) {
    set(cutName(typedValue(), longest_));
    above<UIEngine>().toast(whenCut_.now(platform()), "red");
  }
  InputField::finishEdit();
}
