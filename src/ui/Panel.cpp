/*
 * Places a sheet below the counters and draws it, with a coloured bar on top if it has a caption.
 * An empty caption decides in the constructor that title and × are hidden, and `draw` then stops
 * after the sheet.
 */
#include "ui/Panel.h"

namespace {

// In the middle, below the counters of the main screen. The titles of small ones stand where those of all others do.
Place placeOf(Size size) {
  constexpr float kCounters = 80, kEdge = 12;
  return Room(Place::inside({0, kCounters, 0, kEdge}).middle({size.w, Panel::full.h})).top(size.h);
}

}  // namespace

Panel::Panel(UIEngine& engine, Words caption, Size size)
    : Piece(engine.popups, placeOf(size)),
      page(Place::inside({edge, caption.empty() ? edge : titleHeight + 12, edge, edge})),
      width_(size.w),
      read_(this, ToBeRead::opened, caption.empty() ? size.h : titleHeight) {
  startHidden();
  opens_ = true;
  // Asked before the caption is moved into the title, after which its content can't be relied on.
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
  Colour light = bar.towards(colours::white, 0.12f);
  canvas.shade({0, 0, size.w, titleHeight}, light, bar, round);
  // Squares off the rounded lower corners of the bar. It starts in the colour that the shade above
  // has reached there, 12/56 of the way back from `bar` to `light`, so no seam is seen.
  canvas.shade({0, titleHeight - round, size.w, round}, bar.towards(light, round / titleHeight), bar);
  canvas.box({0, titleHeight - 3, size.w, 3}, look::accent);
  canvas.shade({0, titleHeight, size.w, 8}, Colour{0, 0, 0, 0.2f}, Colour{0, 0, 0, 0});
}
