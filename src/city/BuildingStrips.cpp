#include "city/BuildingStrips.h"

#include "city/City.h"
#include "core/Format.h"
#include "engine/Platform.h"

namespace {

// On the screen, from the middle of a plot: the name hangs below it, and the work stands above the roof.
constexpr float kName = 20, kLowest = 62, kWork = 80;
// What the main screen shows at its top: the player's plate, his counters, and below them VIP level, shield and battle.
constexpr Place kTop[] = {{0, 0, 248, 92}, Room().top(56), Room(Room().top(108)).right(536)};
constexpr float kLeast = 120, kHeight = 20, kPadding = 2, kGap = 2;
// Times as wide as its plot, where nobody stands beside it, or else where two lines would not do.
constexpr float kWidest = 1.4f;

}  // namespace

void BuildingStrips::set(const Building& building) {
  if (at != building.at()) relayout();
  at = building.at();
  depth = at.y - 2 * ground::whole.h;  // above all pictures
  name_.set(building.title());
  upgrade_.show(building.isUpgrading());
  if (upgrade_.on()) upgrade_.set("", building.upgradeProcess(), building.upgradeLeft(), isAlone());
  auto work = building.strip();
  work_.show(work.has_value());
  if (work) work_.set(work->left > 0 ? work->text + ' ' : work->text, work->process, work->left, isAlone());
  const Box workPlace = findWork(), namePlace = findName(workPlace);
  if (workPlace == workPlace_ && namePlace == namePlace_) return;
  workPlace_ = workPlace;
  namePlace_ = namePlace;
  relayout();
}

bool BuildingStrips::isAlone() const {
  return std::ranges::none_of(layer().children(), [this](const Node* node) {
    auto* other = dynamic_cast<const BuildingStrips*>(node);
    return other && other != this && other->shown() && std::abs(other->at.x - at.x) < size.w * kWidest &&
           std::abs(other->at.y - at.y) < size.h;
  });
}

Box BuildingStrips::findWork() const {
  Size all;
  for (const Strip* strip : {&work_, &upgrade_}) {
    if (!strip->on()) continue;
    Size size = strip->wish();
    all = {std::max(all.w, size.w), all.h + size.h + kGap};
  }
  return all.h > 0 ? lowered({-all.w / 2, -kWork, all.w, all.h}) : Box();
}

// It hangs lower where there is no room for the work above it.
Box BuildingStrips::findName(Box work) const {
  Size name = name_.wish();
  return lowered({-name.w / 2, std::max(std::min(kName, kLowest - name.h), work.bottom()), name.w, name.h});
}

// As far as needed to hide no words of the buildings above, and not to be hidden by the main screen. What stands
// beside it doesn't count: the two would drive each other down. Its empty edge may touch what is above.
Box BuildingStrips::lowered(Box strip) const {
  const Box plot = boxNow();
  const Point middle = plot.centre();
  auto avoid = [&strip](Box taken, Point from) {
    taken.x += from.x;
    taken.y += from.y;
    if (!strip.grown(-kPadding).common(taken).empty()) strip.y = taken.bottom() + kGap;
  };
  Size screen = layer().box().size();
  for (const Place& plate : kTop) {
    Box taken = plate.in(screen, look::widening(platform().stage()));
    if (layer().parent()->mirrored()) taken.x = screen.w - taken.right();
    avoid(taken, {-middle.x, -middle.y});
  }
  const float scale = plot.w / size.w;
  for (const Node* node : layer().children()) {  // the upper ones come first
    auto* other = dynamic_cast<const BuildingStrips*>(node);
    if (!other || !other->shown()) continue;
    if (other->at.y <= at.y) break;
    const Point away = Point{other->at.x - at.x, at.y - other->at.y} * scale;
    avoid(other->workPlace_, away);
    Box name = other->namePlace_;
    name.y -= kHeight + kGap;  // what stands right above a name would seem to tell of that building
    name.h += kHeight + kGap;
    avoid(name, away);
  }
  return strip;
}

void BuildingStrips::arrange() {
  const Size plot = boxNow().size();
  auto give = [&](Strip& strip, Size size, float y) {
    giveBox(strip, {(plot.w - size.w) / 2, plot.h / 2 + y, size.w, size.h});
  };
  give(name_, namePlace_.size(), namePlace_.y);
  float y = workPlace_.y;
  for (Strip* strip : {&work_, &upgrade_}) {
    if (!strip->on()) continue;
    Size size = strip->wish();
    give(*strip, size, y);
    y += size.h + kGap;
  }
}

void BuildingStrips::Strip::set(const std::string& words, float process, Value left, bool hasRoom) {
  process_ = process;
  const float plot = above<Thing>().box().w - 2 * kPadding;
  // With room for the longest countdown, so the strip keeps its size while it runs.
  const std::string all = words + (left <= 0 ? "" : left < 100 * kHour ? "00:00:00" : "000:00:00");
  const float letters = platform().fonts.growth;
  if (all != said_ || letters != letters_ || hasRoom != hasRoom_) {
    said_ = lines_ = all;
    letters_ = letters;
    hasRoom_ = hasRoom;
    auto layout = [this](const std::string& text, float width) {
      return platform().fonts.layout(text, words_.style(), width);
    };
    // What is too long for a line does not leave a number alone on the second one.
    float width = hasRoom ? plot * kWidest : plot;
    auto isLong = [&](const std::string& text) { return layout(text, 0).size.w > width; };
    size_t end = left > 0 && !isLong(words) ? words.rfind(' ') : words.find(" Lv. ");
    if (end != std::string::npos && isLong(all)) lines_[end] = '\n';
    TextLayout laidOut = layout(lines_, width);
    while ((laidOut.lines > 2 || laidOut.cut) && width < kWidest * plot) laidOut = layout(lines_, width += 4);
    wish_ = {std::max(kLeast, std::ceil(laidOut.size.w) + 2 * kPadding),
             std::max(kHeight, std::ceil(laidOut.size.h))};
  }
  words_.set(lines_.substr(0, words.size()) + (left > 0 ? getCountdownText(left) : ""));
}

void BuildingStrips::Strip::arrange() {
  Size size = boxNow().size();
  giveBox(words_, {kPadding, 0, size.w - 2 * kPadding, size.h});
}

void BuildingStrips::Strip::draw(Canvas& canvas) {
  Size size = box().size();
  canvas.box({0, 0, size.w, size.h}, look::night.faded(0.8f), 6);
  if (process_ <= 0) return;
  canvas.clip({0, 0, size.w * process_, size.h});
  canvas.box({0, 0, size.w, size.h}, fill_, 6);
  canvas.unclip();
}
