#include "ui/Panel.h"

#include "engine/Platform.h"

namespace {

Box placeOf(Size size) {
  constexpr float kCounters = 92, kEdge = 12;
  float lowest = Platform::stage.h - kEdge - size.h;
  return {(Platform::stage.w - size.w) / 2, std::max(lowest / 2, std::min(kCounters, lowest)), size.w,
          size.h};
}

}  // namespace

Panel::Panel(UIEngine& engine, Words title, Size size)
    : Piece(engine.popups, placeOf(size)),
      page(Place::inside({edge, title.empty() ? edge : titleHeight + 12, edge, edge})) {
  startHidden();
  bool hasBar = !title.empty();
  title_.set(std::move(title));
  title_.place(64, 0, size.w - 128, titleHeight);
  title_.show(hasBar);
  close_.place(size.w - look::touch, 0, look::touch, look::touch);
  close_.face = colours::clear;
  close_.picture = "close";
  close_.margin = 10;
  close_.show(hasBar);
}

void Panel::draw(Canvas& canvas) {
  Size size = box().size();
  look::sheet(canvas, size);
  if (!title_.on()) return;
  canvas.box({0, 0, size.w, titleHeight}, look::plain, 12);
  canvas.box({0, titleHeight - 12, size.w, 12}, look::plain);
  canvas.box({0, titleHeight, size.w, 3}, Colour{0, 0, 0, 0.18f});
}
