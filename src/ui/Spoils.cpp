/*
 * Shows the spoils in up to three centred rows: stars, goods, finds. Setting them splits the lots,
 * hides empty rows and starts the stars anew; each frame then counts them up. The wished size and
 * the arrangement go by the same rows.
 */
#include "ui/Spoils.h"

#include "core/Format.h"
#include "core/Goods.h"
#include "engine/ShowEach.h"

namespace {
constexpr int kMostStars = 3;
constexpr float kStar = 58, kAmount = 28, kFind = 44, kApart = 8;
}  // namespace

void Spoils::set(int stars, const std::vector<Lot>& brought) {
  std::vector<Lot> goods, finds;
  // A lot with an id is a find and shown as a picture alone; the others show their amounts.
  for (const Lot& lot : brought) (lot.id.empty() ? goods : finds).push_back(lot);
  showEach(
      goods_, amounts_, goods,
      [this](IconAmount& shown, const Lot& lot) {
        shown.icon.set(lot.good->picture);
        shown.set(getSignedNumberText(lot.amount, i.lng));
      },
      "", Place(), look::onDark);
  showEach(
      finds_, pictures_, finds, [this](Image& shown, const Lot& lot) { shown.set(i.goods.getPicture(lot)); },
      "", Place(0, 0, kFind, kFind));
  goods_.show(!goods.empty());
  finds_.show(!finds.empty());
  all_ = stars;
  time_ = 0;
  stars_.set(0, kMostStars);
  relayout();
}

void Spoils::onFrame(float dt) {
  constexpr float kNext = 0.2f;
  time_ += dt;
  // One more star every 0.2 seconds: after 0.5 seconds there are two, if so many were won.
  stars_.set(std::min(all_, static_cast<int>(time_ / kNext)), kMostStars);
}

Size Spoils::wish(float) const {
  // With all three rows the height is 66 + 36 + 52 = 154.
  Size all{kMostStars * kStar, kStar + kApart};
  if (goods_.on()) all = {std::max(all.w, goods_.wish(0).w), all.h + kAmount + kApart};
  if (finds_.on()) all = {std::max(all.w, finds_.wish(0).w), all.h + kFind + kApart};
  return all;
}

void Spoils::arrange() {
  const float width = boxNow().w;
  float top = 0;
  auto give = [&](Node& row, Size size) {
    if (!row.on()) return;
    giveBox(row, {(width - size.w) / 2, top, size.w, size.h});
    top += size.h + kApart;
  };
  // Small stars are 0.8 of the row's height, so three take about this width.
  give(stars_, {kMostStars * kStar * 0.8f, kStar});
  give(goods_, {goods_.wish(0).w, kAmount});
  give(finds_, {finds_.wish(0).w, kFind});
}
