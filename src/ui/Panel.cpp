#include "ui/Panel.h"

#include "engine/Platform.h"

Panel::Panel(Parent parent, std::string title, Size size)
    : Node(parent, {(Platform::stage.w - size.w) / 2, (Platform::stage.h - size.h) / 2, size.w, size.h}) {
  startHidden();
  title_.set(std::move(title));
  title_.setStyle({.size = 26, .colour = look::inkOnDark, .bold = true, .align = Align::centre});
  title_.place(20, 0, size.w - 40, kTitleHeight);
}

void Panel::draw(Canvas& canvas) {
  Size size = box().size();
  Box all{0, 0, size.w, size.h};
  canvas.shadow(all, 16, 18, Colour{0, 0, 0, 0.45f});
  canvas.shade(all, look::paper, look::paperDark, 16);
  if (!title_.words().empty()) {
    canvas.shade({0, 0, size.w, kTitleHeight}, look::nightLight, look::night, 16);
    canvas.box({0, kTitleHeight - 16, size.w, 16}, look::night);
    canvas.box({0, kTitleHeight, size.w, 3}, look::gold);
  }
  canvas.frame(all, look::edge, 2, 16);
}
