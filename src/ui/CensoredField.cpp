/*
 * Filters letters as they are typed, cuts the text when editing ends, and censors it when value()
 * is read.
 */
#include "ui/CensoredField.h"

#include "core/Censor.h"
#include "engine/Platform.h"
#include "engine/Utf8.h"
#include "ui/UIEngine.h"

std::string CensoredField::value() const { return cutName(censorInput(typedValue()), longest_); }

void CensoredField::typed(std::string_view text) {
  // Whole letters are erased, not bytes, so no UTF-8 sequence is torn.
  std::u32string letters = toLetters(text);
  if (std::erase_if(letters, std::not_fn(canBeSent)) > 0)
    above<UIEngine>().toast(platform().getText("NoEmoji"), "red");
  InputField::typed(toUtf8(letters));
}

void CensoredField::finishEdit() {
  if (nameLength(typedValue()) > longest_) {
    set(cutName(typedValue(), longest_));
    above<UIEngine>().toast(whenCut_.now(platform()), "red");
  }
  InputField::finishEdit();
}
