#include "ui/CtlChangeLng.h"

BtnChooseLng::BtnChooseLng(Parent parent, CtlChangeLng& panel, const Language& language)
    : Button(parent, std::string(language.name), [this] { changeLngUI_.selectLng(targetLng); }),
      targetLng(language.code),
      changeLngUI_(panel) {
  face = Colour::rgb(0xfffaf0);
  label.setColour(look::ink);
}

void BtnChooseLng::onFrame(float) {
  tint = changeLngUI_.choosenLng() == targetLng ? Colour{0.6f, 1, 0.65f, 1} : Colour{};
}

CtlChangeLng::CtlChangeLng(UIEngine& engine) : Panel(engine, "", {620, 340}) {
  for (const Language& language : kLanguages) languages_.make<BtnChooseLng>(*this, language);
  setBtn_.face = look::yes;
}

void CtlChangeLng::onShown() {
  Panel::onShown();
  setBtn_.setCaption(text("Set"));
}

void CtlChangeLng::confirmChangeLng() {
  if (!choosenLng_.empty() && confirmed) confirmed(choosenLng_);
}
