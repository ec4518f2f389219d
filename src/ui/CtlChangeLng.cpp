#include "ui/CtlChangeLng.h"

#include "storage/LngManager.h"

BtnChooseLng::BtnChooseLng(Parent parent, CtlChangeLng& panel, const Language& language)
    : Button(parent, std::string(language.name), [this] { changeLngUI_.selectLng(targetLng); }),
      targetLng(language.code),
      changeLngUI_(panel) {
  face = Colour::rgb(0xfffaf0);
}

void BtnChooseLng::onFrame(float) {
  tint = changeLngUI_.choosenLng() == targetLng ? Colour{0.6f, 1, 0.65f, 1} : Colour{};
}

CtlChangeLng::CtlChangeLng(Parent parent, const LngManager& lng, Confirm confirm)
    : Panel(parent, "", {620, 340}), lng_(lng), confirm_(std::move(confirm)) {
  for (const Language& language : kLanguages) languages_.make<BtnChooseLng>(*this, language);
}

void CtlChangeLng::onShown() { setBtn_.setCaption(lng_.getText("Set")); }

void CtlChangeLng::confirmChangeLng() {
  if (!choosenLng_.empty()) confirm_(choosenLng_);
}
