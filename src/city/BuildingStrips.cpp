#include "city/BuildingStrips.h"

#include "city/City.h"
#include "ui/Format.h"

namespace {

// On the screen, from the middle of a plot: the name hangs below it, but not onto the strips of the next row,
// and the work stands above the roof.
constexpr float kName = 20, kNeighbour = 58, kWork = 80;
// Nothing stands under the top of the main screen: the player's plate, his counters and his battle.
constexpr Box kTop[] = {{0, 0, 248, 84}, {248, 0, 426, 56}, {674, 0, 286, 96}};
constexpr float kLeast = 120, kHeight = 20, kPadding = 2;
constexpr float kWider = 14;  // than its plot: only few buildings tell of work

float freeBelow(float left, float right) {
  float free = 0;
  for (const Box& taken : kTop)
    if (left < taken.right() && right > taken.x) free = std::max(free, taken.bottom());
  return free;
}

}  // namespace

void BuildingStrips::set(const Building& building) {
  if (at != building.at()) relayout();
  at = building.at();
  depth = at.y - 2 * ground::whole.h;  // above all pictures
  name_.set(building.title());
  upgrade_.show(building.isUpgrading());
  upgrade_.set(getCountdownText(building.upgradeLeft()), building.upgradeProcess());
  auto work = building.strip();
  work_.show(work.has_value());
  if (!work) return;
  work_.set(work->left > 0 ? work->text + ' ' + getCountdownText(work->left) : work->text, work->process);
}

void BuildingStrips::arrange() {
  Box plot = boxNow();
  auto give = [&](Strip& strip, float y, float widest) {
    Size size = strip.wish(widest);
    giveBox(strip, {(plot.w - size.w) / 2, y, size.w, size.h});
    return y + size.h + 2;
  };
  give(name_, plot.h / 2 + std::min(kName, kNeighbour - name_.wish(plot.w).h), plot.w);
  float free = freeBelow(plot.x - kWider / 2, plot.right() + kWider / 2);
  float top = std::max(plot.h / 2 - kWork, free - plot.y);
  if (work_.on()) top = give(work_, top, plot.w + kWider);
  if (upgrade_.on()) give(upgrade_, top, plot.w);
}

void BuildingStrips::Strip::set(const std::string& words, float process) {
  process_ = process;
  if (words == said_) return;
  said_ = words;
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
