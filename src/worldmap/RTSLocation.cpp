/*
 * Draws one place of the map and keeps its words readable at different zooms. `refresh` copies the
 * state of the place into fields, `follow` turns the camera's scale into widths for picture and
 * lines, and `arrange` and `draw` work from these stored values. The running time and the beat of
 * a fight come from the server time instead.
 */
#include "worldmap/RTSLocation.h"

#include "core/Format.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

namespace {

constexpr float kLine = 17, kReach = 6;  // some scripts reach above and below their line
constexpr float kAround = 12;            // between words and the edges of their plate, both together
constexpr float kName = 150;  // for a name, which is read whole where the other lines have less room

constexpr TextStyle lineStyle(Colour colour, bool bold, bool tags) {
  return {.size = 15, .colour = colour, .bold = bold, .wrap = false, .tags = tags, .align = Align::centre};
}

Colour domeColour(const std::string& name) {
  if (name == "green") return Colour::rgb(0x2ef04a);
  if (name == "blue") return Colour::rgb(0x3f8cff);
  if (name == "red") return Colour::rgb(0xff3b30);
  return colours::white.faded(0.8f);
}

}  // namespace

RTSLocation::RTSLocation(Parent parent, const DataEngine& i, const std::string& id)
    : Thing(parent),
      place(i, id),
      i_(i),
      name_(this, {}, {}, lineStyle(look::inkOnDark, true, false)),
      holder_(this, {}, {}, lineStyle(look::inkOnDark, false, false)),
      time_(this, {}, {}, lineStyle(look::inkOnDark.faded(0.75f), false, true)) {
  refresh();
}

// If `place` yields false, the sign is hidden and nothing more is read, so the other fields keep
// their former values.
void RTSLocation::refresh() {
  show(static_cast<bool>(place));
  if (!place) return;
  at = place.onMap();
  depth = at.y - 2 * 4096;  // above all lines, and what lies further south above the rest
  picture = place.settings()["icon"].text();

  FieldView owner = place.ownerInfo();
  owner_ = owner["uuid"].text();
  const MapPlace::Side holder = place.holder();
  const bool isHeld = holder != MapPlace::Side::nobody;
  // The flag is the holder's nation, or that in the settings of the place while nobody holds it.
  // If the chosen one is empty, "neutral" stands in.
  flag_ = isHeld ? owner["nation"].text() : place.settings()["co"].text();
  if (flag_.empty()) flag_ = "neutral";
  bonus_ = place.getBuffImage();
  dome_ = domeColour(place.domeColour());
  isBattling_ = place.city()["battleKeys"].Count() > 0;
  // A fight goes before the shield: a rally point with battles shows only the fight.
  isShielded_ = !isBattling_ && place.city()["cityType"] == "rally";
  occupiedSince_ = isHeld ? owner["occupiedSince"].GetNumber() : 0;

  const std::string troops = place.ownTroops();
  troops_.set(troops);
  troops_.show(!troops.empty());

  name_.set(place.getLocationName());
  // Without a city entry the line stays empty, rather than saying that the place isn't occupied.
  holder_.set(isHeld ? owner["username"].text() : place.city() ? i_.lng.getText("NotOccupied") : "");
  holder_.setColour(holder == MapPlace::Side::player ? look::good
                    : holder == MapPlace::Side::bro  ? Colour::rgb(0x9cc8ff)
                                                     : look::inkOnDark.faded(isHeld ? 1 : 0.6f));
}

// From far above there is only room for its name.
void RTSLocation::follow(const Camera& camera, Box view) {
  constexpr float kOfLand = 132, kLargest = 84;              // of its picture
  constexpr float kApart = 258, kNarrow = 106, kWide = 124;  // of its lines: no two places are nearer
  const float scale = camera.scale(view), side = std::clamp(kOfLand * scale, look::touch, kLargest);
  const float widest = std::clamp(kApart * scale, kNarrow, kWide);
  // `std::clamp` returns the bound itself, so comparing floats for equality is exact here. At
  // scale 0.4, 258 gives 103, raised to 106: only the name shows. At 0.45 it gives 116: the holder
  // shows too. At 0.5 it gives 129, cut to 124: the time may join them.
  const bool isFar = widest == kNarrow;
  const float aside = isFar ? findAside(scale) : 0;
  // The size is in units of the land, so dividing by the scale keeps the picture `side` wide on
  // the screen.
  size = {side / scale, side / scale};
  holder_.show(!isFar);
  time_.show(occupiedSince_ != 0 && widest == kWide);
  // Spares a new layout while the camera moves without changing any of these sizes.
  if (side == side_ && widest == widest_ && aside == aside_) return;
  side_ = side;
  widest_ = widest;
  aside_ = aside;
  relayout();
}

// Where two names would meet, the shorter one makes way.
float RTSLocation::findAside(float scale) const {
  const float own = name_.wish(kName).w;
  for (const Node* node : parent()->children()) {
    auto* other = dynamic_cast<const RTSLocation*>(node);
    // Heights are compared on the screen: names further apart than one line can't meet.
    if (!other || other == this || std::abs(other->at.y - at.y) * scale > kLine) continue;
    const float others = other->name_.wish(kName).w, away = (at.x - other->at.x) * scale;
    // Half of both widths plus the margin, less the distance. Names 80 and 100 wide whose places
    // are 70 apart overlap by 90 + 12 - 70 = 32, and the shorter one shifts by 32.
    const float meet = (own + others) / 2 + kAround - std::abs(away);
    // With equal widths the smaller x makes way, so the two don't both move. The sign of `away`
    // points from the other name, and the first neighbour that matches decides.
    if (meet > 0 && std::pair(own, at.x) < std::pair(others, other->at.x)) return std::copysign(meet, away);
  }
  return 0;
}

void RTSLocation::onFrame(float) {
  if (time_.on())
    time_.set(getReadableTime(std::max<Value>(0, i_.d.serverTime - occupiedSince_) / kSecond, i_.lng));
}

// By the side that `follow` has given it: while the window changes, its box is still that of the last frame.
void RTSLocation::arrange() {
  // Lines advance by `kLine`, but each box also reaches `kReach` beyond it on both sides, so
  // neighbouring boxes overlap on purpose.
  float y = side_ - 2;
  for (Text* line : {&name_, &holder_, &time_}) {
    const float width = line == &name_ ? kName : widest_;
    giveBox(*line, {(side_ - width) / 2 + aside_, y - kReach, width, kLine + 2 * kReach});
    y += kLine;
  }
  const float troops = side_ * 0.56f;
  giveBox(troops_, {side_ - troops * 0.55f, side_ - troops - 2, troops, troops});
}

// Below the words.
Box RTSLocation::plate() const {
  // Only lines that are on and have words count. `isReadAt` tests against this same box, so a
  // change here also moves the area in which a press on the words is noticed.
  float width = 0, height = 0;
  for (const Text* line : {&name_, &holder_, &time_}) {
    if (!line->on() || line->words().empty()) continue;
    width = std::max(width, line->measured().w);
    height += kLine;
  }
  Size size = box().size();
  width += kAround;
  return {(size.w - width) / 2 + aside_, size.h - 3, width, height + 3};
}

void RTSLocation::draw(Canvas& canvas) {
  const Size size = box().size();
  const Box all{0, 0, size.w, size.h};
  if (isRinged) {
    canvas.disc(all.centre(), size.w * 0.6f, look::accent.faded(0.25f));
    canvas.arc(all.centre(), size.w * 0.6f, 0, 360, look::accent, 5);
  }
  canvas.box(plate(), look::night.faded(0.72f), 6);
  canvas.picture(picture, all.grown(-size.w * 0.08f));
  canvas.picture("dome", all, dome_);

  const float flag = size.w * 0.46f, sign = size.w * 0.36f;
  canvas.picture(flag_, {-flag * 0.3f, 0, flag, flag * 2 / 3});
  const Box corner{size.w - sign * 0.75f, 0, sign, sign};
  // Shield and bonus share one corner. The bonus is drawn later, on a dark disc, and so covers the
  // shield if both apply.
  if (isShielded_) canvas.picture("Shield", corner);
  if (!bonus_.empty()) {
    canvas.disc(corner.centre(), sign * 0.62f, look::night.faded(0.8f));
    canvas.picture(bonus_, corner);
  }
  if (troops_.on()) {
    const Box ground = troops_.box().grown(3);
    canvas.box(ground, look::chosen, 8);
    canvas.frame(ground, look::yes, 3, 8);
  }
  if (isBattling_) {
    // The remainder is taken on whole numbers before the cast: a float has too few digits for a
    // full server time, and the beat would jump.
    auto time = static_cast<float>(i_.d.serverTime % kHour) / kSecond;
    // Runs between 0 and 1, so the disc's radius swings from 0.36 to 0.46 of the width and the
    // picture's scale from 0.9 to 1.1.
    float beat = std::abs(std::sin(time * 5));
    canvas.disc(all.centre(), size.w * (0.36f + 0.1f * beat), look::bad.faded(0.35f));
    canvas.begin(all.grown(-size.w * 0.16f), {.scale = 0.9f + 0.2f * beat, .turn = 8 * std::sin(time * 10)});
    canvas.picture("fight", {0, 0, size.w * 0.68f, size.h * 0.68f});
    canvas.end();
  }
}
