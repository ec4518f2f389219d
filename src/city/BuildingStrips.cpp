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
constexpr float kWider = 14;  // than its plot: only few buildings tell of work

}  // namespace

void BuildingStrips::set(const Building& building) {
  if (at != building.at()) relayout();
  at = building.at();
  depth = at.y - 2 * ground::whole.h;  // above all pictures
  name_.set(building.title());
  upgrade_.show(building.isUpgrading());
  if (upgrade_.on()) upgrade_.set(getCountdownText(building.upgradeLeft()), building.upgradeProcess());
  auto work = building.strip();
  work_.show(work.has_value());
  if (work)
    work_.set(work->left > 0 ? work->text + ' ' + getCountdownText(work->left) : work->text, work->process);
  // To look at all others takes longer, the more there are.
  Box place = work_.on() || upgrade_.on() ? findWork() : Box();
  if (place == workPlace_) return;
  workPlace_ = place;
  relayout();
}

float BuildingStrips::widestWork() const {
  return (boxNow().w + kWider) * look::widening(platform().stage());
}

// It hangs lower where there is no room for the work above it.
Box BuildingStrips::nameBox(Point middle, float width) const {
  Size name = name_.wish(width * look::widening(platform().stage()));
  float top = std::max(std::min(kName, kLowest - name.h), workPlace_.bottom());
  return {middle.x - name.w / 2, middle.y + top, name.w, name.h};
}

// It hides no other building's name, and nothing of the main screen hides it.
Box BuildingStrips::findWork() const {
  Box plot = boxNow();
  const Point middle = plot.centre();
  Size all;
  for (const Strip* strip : {&work_, &upgrade_}) {
    if (!strip->on()) continue;
    Size size = strip->wish(widestWork());
    all = {std::max(all.w, size.w), all.h + size.h + kGap};
  }
  Box work{middle.x - all.w / 2, middle.y - kWork, all.w, all.h};
  auto avoid = [&work](Box taken) {
    if (!work.common(taken).empty()) work.y = taken.bottom() + kGap;
  };
  Size screen = layer().box().size();
  for (const Place& plate : kTop) {
    Box taken = plate.in(screen, look::widening(platform().stage()));
    if (layer().parent()->mirrored()) taken.x = screen.w - taken.right();
    avoid(taken);
  }
  const float scale = plot.w / size.w;
  for (const Node* node : layer().children()) {  // the upper ones come first
    auto* other = dynamic_cast<const BuildingStrips*>(node);
    if (!other || other == this || !other->shown()) continue;
    const Point away{other->at.x - at.x, at.y - other->at.y};
    if (std::abs(away.x) < size.w + other->size.w)  // no words reach further
      avoid(other->nameBox(middle + away * scale, other->size.w * scale));
  }
  return {work.x - middle.x, work.y - middle.y, work.w, work.h};
}

void BuildingStrips::arrange() {
  Box plot = boxNow(), name = nameBox(plot.centre(), plot.w);
  giveBox(name_, {name.x - plot.x, name.y - plot.y, name.w, name.h});
  float y = plot.h / 2 + workPlace_.y;
  for (Strip* strip : {&work_, &upgrade_}) {
    if (!strip->on()) continue;
    Size size = strip->wish(widestWork());
    giveBox(*strip, {(plot.w - size.w) / 2, y, size.w, size.h});
    y += size.h + kGap;
  }
}

void BuildingStrips::Strip::set(const std::string& words, float process) {
  process_ = process;
  const float letters = platform().fonts.growth;
  if (words == said_ && letters == letters_) return;
  said_ = words;
  letters_ = letters;
  // What is too long for a line does not leave a number alone on the second one.
  words_.set(words);
  size_t level = words.find(" Lv. ");
  if (level != std::string::npos && words_.wish(0).w > above<Thing>().box().w - 2 * kPadding)
    words_.set(words.substr(0, level) + '\n' + words.substr(level + 1));
}

Size BuildingStrips::Strip::wish(float widest) const {
  float words = words_.wish(widest - 2 * kPadding).w + 2 * kPadding;
  return {std::clamp(words, kLeast, widest), std::max(kHeight, words_.wish(widest - 2 * kPadding).h)};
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
