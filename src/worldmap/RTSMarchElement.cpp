/*
 * Fills one row of a list with a march. bind() reads the march into the texts, the countdown and
 * the army; update() moves the bar by the server's clock, without reading the march again;
 * arrange() places the parts within the height that wish() asks for.
 */
#include "worldmap/RTSMarchElement.h"

#include "storage/Database.h"
#include "worldmap/MapPlace.h"

namespace {
constexpr float kWay = 30, kLine = 12, kHead = kWay + kLine + 4, kEdge = 12;
}

RTSMarchElement::RTSMarchElement(Parent parent) : ListRow(parent, 0) { arrow_.pointsOn = true; }

void RTSMarchElement::bind(FieldView march) {
  auto name = [&](const char* end) { return plain(MapPlace(i, march[end].text()).getLocationName()); };
  sourceCity_.set(name("sourceCity"));
  destinationCity_.set(name("targetCity"));
  startTime_ = march["startTime"].GetNumber();
  duration_ = march["channelMarchEnd"].GetNumber() - startTime_;
  left_.until(startTime_ + duration_);
  army_.set(ownerOf(i, march), march);
  // The widths of the names and the height of the army depend on the march, so the row is laid out
  // anew.
  relayout();
}

void RTSMarchElement::update() { marchLine_.set(i.d.serverTime - startTime_, duration_); }

Size RTSMarchElement::wish(float width) const { return {0, kHead + army_.wish(width - 2 * kEdge).h + kEdge}; }

void RTSMarchElement::arrange() {
  Size size = boxNow().size();
  float width = size.w - 2 * kEdge;
  constexpr float kTime = 100, kArrow = 24;
  float room = width - kTime - kArrow - 2 * look::gap, half = room / 2;
  // The source may take more than half if the destination leaves room. With a room of 200 and
  // wishes of 150 and 60, it gets min(150, max(100, 140)) = 140, and 60 remain for the
  // destination.
  float from = std::min(sourceCity_.wish(0).w, std::max(half, room - destinationCity_.wish(0).w));
  float x = kEdge + from + look::gap;
  giveBox(sourceCity_, {kEdge, 4, from, kWay - 4});
  giveBox(arrow_, {x, 5, kArrow, kWay - 6});
  x += kArrow + look::gap;
  giveBox(destinationCity_, {x, 4, kEdge + width - kTime - x, kWay - 4});
  giveBox(left_, {kEdge + width - kTime, 4, kTime, kWay - 4});
  giveBox(marchLine_, {kEdge, kWay, width, kLine});
  giveBox(army_, {kEdge, kHead, width, size.h - kHead});
}
