#include "ui/Panel.h"

#include "engine/Platform.h"
#include "storage/LngManager.h"

Panel::Panel(UIEngine& engine, std::string title, Size size)
    : Node(engine.popups, {(Platform::stage.w - size.w) / 2, (Platform::stage.h - size.h) / 2, size.w, size.h}),
      u(engine),
      i(engine.i),
      titleKey_(std::move(title)) {
  startHidden();
  title_.setStyle({.size = 24, .colour = look::inkOnDark, .bold = true, .align = Align::centre});
  title_.place(60, 0, size.w - 120, kTitleHeight);
  title_.show(!titleKey_.empty());
  close_.place(size.w - 52, 6, 44, 44);
  close_.face = look::plain;
  close_.show(!titleKey_.empty());
}

std::string Panel::text(std::string_view key) const { return i.lng.getText(key); }

void Panel::onShown() {
  if (!titleKey_.empty()) title_.set(text(titleKey_));
}

void Panel::draw(Canvas& canvas) {
  Size size = box().size();
  look::sheet(canvas, size);
  if (titleKey_.empty()) return;
  canvas.box({0, 0, size.w, kTitleHeight}, look::plain, 12);
  canvas.box({0, kTitleHeight - 12, size.w, 12}, look::plain);
}
