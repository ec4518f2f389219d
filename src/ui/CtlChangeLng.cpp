#include "ui/CtlChangeLng.h"

namespace {

// One language, in its own script.
class BtnChooseLng : public Button {
 public:
  BtnChooseLng(Parent parent, CtlChangeLng& panel, const Language& language)
      : Button(
            parent, std::string(language.name), [&panel, &language] { panel.selectLng(language.code); }, {},
            look::row),
        panel_(panel),
        targetLng_(language.code) {
    label.setColour(look::ink);
  }

 protected:
  void onFrame(float) override { face = panel_.choosenLng() == targetLng_ ? look::chosen : look::row; }

 private:
  CtlChangeLng& panel_;
  const std::string_view targetLng_;
};

}  // namespace

CtlChangeLng::CtlChangeLng(Parent parent, Point at) : Piece(parent, {at.x, at.y, size.w, size.h}) {
  for (const Language& language : kLanguages) languages_.make<BtnChooseLng>(*this, language);
}

void CtlChangeLng::confirmChangeLng() {
  if (!choosenLng_.empty() && confirmed) confirmed(choosenLng_);
}
