/*
 * Shows a button for each language and hands the chosen code to whoever set a callback. A press
 * goes to selectLng(), which remembers the code and calls selected if there is one; otherwise the
 * button "Set" passes it to confirmed. The rows ask marked() each frame, so the mark moves without
 * being told.
 */
#include "ui/CtlChangeLng.h"

#include "storage/Database.h"
#include "storage/LngManager.h"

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
    TextStyle style = label.style();
    style.colour = look::ink;
    style.wrap = false;  // a name stays whole, in smaller letters if need be
    label.setStyle(style);
  }

 protected:
  void onFrame(float) override { face = panel_.marked() == targetLng_ ? look::chosen : look::row; }

 private:
  CtlChangeLng& panel_;
  const std::string_view targetLng_;
};

}  // namespace

CtlChangeLng::CtlChangeLng(Parent parent, Place place, int columns)
    : Piece(parent, place), columns_(columns) {
  Room room;
  setBtn_.place(room.bottom({220, look::line}));
  languages_.place(room.rest());
  for (const Language& language : kLanguages) languages_.make<BtnChooseLng>(*this, language);
}

void CtlChangeLng::onShown() {
  choosenLng_ = {};  // what he only looked at is forgotten
  // selected has to be set before the panel is shown, or the button stays.
  setBtn_.show(!selected);
}

void CtlChangeLng::selectLng(std::string_view targetLng) {
  choosenLng_ = targetLng;
  if (selected) selected(targetLng);
}

std::string CtlChangeLng::marked() const {
  // What was pressed in this showing goes first, then the player's stored preference, then the
  // language in force.
  if (!choosenLng_.empty()) return std::string(choosenLng_);
  std::string own = i.d.db["playerInfo"]["preferLng"].text();
  return own.empty() ? std::string(i.lng.lngName()) : own;
}

void CtlChangeLng::arrange() {
  // The last column needs no gap after it, so one is added before dividing. With a width of 580,
  // gaps of 12 and three columns, 592 / 3 is floored to 197, which leaves 185 for a cell.
  float gap = languages_.spacing.w, width = boxNow().w + gap;
  float cell = std::floor(width / static_cast<float>(columns_)) - gap;
  languages_.cell = {cell / languages_.widening(), look::line};
  Piece::arrange();
}

void CtlChangeLng::confirmChangeLng() {
  if (!choosenLng_.empty() && confirmed) confirmed(choosenLng_);
}
