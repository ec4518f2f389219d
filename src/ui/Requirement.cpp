/*
 * Shows the parts of a price or the conditions for something, each with a picture, words and a
 * sign that tells whether it is met. New contents are laid out only when they differ, while colour
 * and sign follow what the player holds. A view of a whole cost matches each part with its former
 * price and lines up the signs of its rows.
 */
#include "ui/Requirement.h"

#include "core/Format.h"
#include "core/GoodNames.h"
#include "core/Goods.h"
#include "engine/ShowEach.h"

namespace {

constexpr float kIcon = 36, kSign = 28, kGap = 8;
constexpr float kLine = 20;    // at least, where a price that was higher stands below the new one
constexpr float kLeast = 110;  // short amounts below each other have their signs in one column

}  // namespace

Requirement::Requirement(Parent parent, Place place) : Piece(parent, place) {}

void Requirement::set(const Lot& lot, Value before) {
  // From here on 0 means that there is no higher price to tell. For a lot of 600, a former 800 is
  // kept and a former 600 is dropped.
  if (before <= lot.amount || before == Cost::unknown) before = 0;
  if (lot.good != lot_.good || lot.id != lot_.id || lot.amount != lot_.amount || before != before_) {
    lot_ = lot;
    before_ = before;
    icon_.set(picture());
    text_.set(words());
    higher_.set(before ? getNumberText(before, i.lng) : "");
    relayout();
  }
  // Also when the lot is the same, since what the player holds can have changed.
  update();
}

// Without a good nothing is met, so an unset requirement doesn't count as fulfilled.
bool Requirement::met() const { return lot_.good && i.goods.has(lot_); }

void Requirement::update() {
  if (!lot_.good) return;
  if (lot_.good->price == Good::Price::room) text_.set(words());  // there can be more of it by now
  text_.setColour(met() ? look::ink : look::danger);
  sign_.set(met() ? "button-ok" : "button-no");
}

std::string neededText(const DataEngine& i, const Lot& lot) {
  const Good* good = lot.good;
  std::string amount = getPriceText(lot.amount, i.lng);
  // Goods are told apart by address. Levels, civilizations and stars have their own wording; the
  // rest falls through to the common one.
  if (good == &good::palaceLevel || good == &good::buildingLevel)
    return i.goods.getShowName(lot) + " Lv. " + amount;
  if (good == &good::broLevel) return i.lng.getText("BroLv") + ' ' + amount;
  if (good == &good::playerLevel) return i.lng.getText("PlayerLv") + ' ' + amount;
  if (good == &good::civilization) return i.lng.getText("Civilization") + ' ' + i.goods.getShowName(lot);
  if (good == &good::unitStar) return amount + i.lng.getText("Star") + ' ' + i.goods.getShowName(lot);
  return getAmountText(i, lot, amount);
}

std::string Requirement::words() const {
  const Good* good = lot_.good;
  std::string amount = getPriceText(lot_.amount, i.lng);
  // Amount and what is held, as in "5/12"; a negative count is shown as 0.
  if (good->price == Good::Price::room)
    return amount + '/' + getNumberText(std::max<Value>(0, i.goods.held(*good, lot_.id)), i.lng);
  if (good->price == Good::Price::level) return neededText(i, lot_);
  // Everybody knows the pictures of the main screen; the king's jewels are seen only here.
  const bool isPlain = lot_.id.empty() && good->reward != Good::Reward::slot;
  return isPlain ? amount : i.goods.getFullName(lot_) + " x" + amount;
}

std::string Requirement::picture() const {
  // A price of time that has been brought down to nothing has its own picture.
  if (lot_.good == &good::timeSand && lot_.amount == 0 && before_ > 0) return "frozenHourglass";
  return i.goods.getPicture(lot_);
}

// The width for everything in one line. Words of 50 without an old price need 36 + 6 + 50 + 6 + 28
// = 126; words of 20 would need 96 and get 110.
float Requirement::needed() const {
  float old = before_ ? kGap + higher_.wish(0).w : 0;
  return std::max(kLeast, kIcon + 6 + text_.wish(0).w + old + 6 + kSign);
}

void Requirement::setColumn(float width) {
  // `CostView::arrange` calls this on each layout, so an unchanged width must not ask for another
  // one.
  if (column_ == width) return;
  column_ = width;
  relayout();
}

void Requirement::arrange() {
  Size size = boxNow().size();
  // In a box of 200 with a column of 150, the sign starts at 122 and the words have 74, from 42 to
  // 116.
  float right = std::min(size.w, std::max(column_, needed())) - kSign, width = right - kIcon - 12;
  giveBox(icon_, {0, (size.h - kIcon) / 2, kIcon, kIcon});
  giveBox(sign_, {right, (size.h - kSign) / 2, kSign, kSign});
  if (before_ && needed() > size.w && size.h >= 2 * kLine) {  // one below the other
    giveBox(text_, {kIcon + 6, 0, width, size.h / 2});
    giveBox(higher_, {kIcon + 6, size.h / 2, width, size.h / 2});
    return;
  }
  // The old price gets what the words leave, but may take up to half. With a width of 74, words of
  // 50 and an old price of 60, it gets 37 and the words 29.
  float room = std::max(width / 2, width - text_.wish(0).w - kGap);
  float old = before_ ? std::min(higher_.wish(0).w, room) : 0;
  giveBox(text_, {kIcon + 6, 0, width - old - (before_ ? kGap : 0), size.h});
  giveBox(higher_, {kIcon + 6 + width - old, 0, old, size.h});
}

void CostView::set(const Cost& cost, const Cost& before) {
  count_ = cost.lots().size();
  auto show = [&](Requirement& row, const Lot& lot) {
    // A part that the former cost didn't have is shown without an old price.
    auto higher = std::ranges::find_if(
        before.lots(), [&](const Lot& other) { return other.good == lot.good && other.id == lot.id; });
    row.set(lot, higher == before.lots().end() ? 0 : higher->amount);
  };
  showEach(*this, rows_, cost.lots(), show, Place(0, 0, 0, height_));
}

void CostView::arrange() {
  Stack::arrange();
  if (way != down) return;
  float widest = 0;
  // Only the first `count_` rows belong to the present cost.
  for (size_t n = 0; n < count_; ++n) widest = std::max(widest, rows_[n]->needed());
  for (size_t n = 0; n < count_; ++n) rows_[n]->setColumn(widest);
}

// A cost without parts is met.
bool CostView::met() const {
  return std::all_of(rows_.begin(), rows_.begin() + static_cast<std::ptrdiff_t>(count_),
                     [](const Requirement* row) { return row->met(); });
}
