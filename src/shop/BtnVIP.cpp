/*
 * Shows the VIP level and the progress to the next on a button that opens the VIP panel. Label,
 * bar and plate are all set in by the same margin, so a change to it moves them together.
 */
#include "shop/BtnVIP.h"

#include "core/VIP.h"
#include "shop/CtlVIPUI.h"
#include "storage/Database.h"

BtnVIP::BtnVIP(Parent parent, Place place)
    : Button(
          parent, {}, [this] { u.open<CtlVIPUI>(); }, place),
      u(above<UIEngine>()) {
  margin = 11;
  label.setStyle(look::centred(look::in(look::accent, look::onDark)));
}

void BtnVIP::update() {
  label.set("VIP " + std::to_string(getVIPLevel(u.i.d.db)));
  process_.set(static_cast<double>(getVIPProcess(u.i.d.db)));
}

void BtnVIP::arrange() {
  // At a width of 200 and a margin of 11, the label starts at 15 and is 170 wide.
  Size size = boxNow().size();
  giveBox(label, {margin + 4, margin + 2, size.w - 2 * margin - 8, 22});
  giveBox(process_, {margin + 8, size.h - margin - 9, size.w - 2 * margin - 16, 5});
}

void BtnVIP::draw(Canvas& canvas) {
  Size size = box().size();
  canvas.begin({margin, margin, size.w - 2 * margin, size.h - 2 * margin});
  look::plate(canvas, {size.w - 2 * margin, size.h - 2 * margin});
  canvas.end();
}
