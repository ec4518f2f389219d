#include "ui/Panel.h"

namespace {

// In the middle, but where there is room it leaves the counters of the main screen in sight.
Place placeOf(Size size) {
  constexpr float kCounters = 92, kEdge = 12;
  float free = Canvas::least.h - kEdge - size.h;
  return Place::inside({0, std::clamp(2 * kCounters - free, 0.f, std::max(0.f, free)), 0, kEdge})
      .middle(size);
}

}  // namespace

Panel::Panel(UIEngine& engine, Words caption, Size size)
    : Piece(engine.popups, placeOf(size)),
      page(Place::inside({edge, caption.empty() ? edge : titleHeight + 12, edge, edge})),
      width_(size.w) {
  startHidden();
  opens_ = true;
  bool hasBar = !caption.empty();
  title.set(std::move(caption));
  title.place(64, 0, size.w - 128, titleHeight);
  title.show(hasBar);
  close_.place(size.w - look::touch, 0, look::touch, look::touch);
  close_.face = colours::clear;
  close_.picture = "close";
  close_.margin = 10;
  close_.show(hasBar);
}

void Panel::setHeight(float height) { place(placeOf({width_, height})); }

void Panel::draw(Canvas& canvas) {
  Size size = box().size();
  look::sheet(canvas, size);
  if (!title.on()) return;
  constexpr float round = 12;
  Colour light = bar.towards(colours::white, 0.16f);
  canvas.shade({0, 0, size.w, titleHeight}, light, bar, round);
  canvas.shade({0, titleHeight - round, size.w, round}, bar.towards(light, round / titleHeight), bar);
  canvas.box({0, titleHeight - 3, size.w, 3}, look::accent);
  canvas.shade({0, titleHeight, size.w, 8}, Colour{0, 0, 0, 0.2f}, Colour{0, 0, 0, 0});
}
