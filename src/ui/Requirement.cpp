#include "ui/Requirement.h"

#include "core/BuildingKind.h"
#include "core/Goods.h"
#include "ui/Format.h"

namespace {
constexpr float kIcon = 36, kSign = 28;
}

Requirement::Requirement(Parent parent, Place place) : Piece(parent, place) {}

void Requirement::set(const Lot& lot, Value before) {
  if (lot.good != lot_.good || lot.id != lot_.id || lot.amount != lot_.amount) {
    lot_ = lot;
    icon_.set(picture());
    text_.set(words());
  }
  std::string higher = before > lot.amount ? getNumberText(before) : "";
  if (higher != before_.words()) {
    before_.set(higher);
    relayout();
  }
  update();
}

bool Requirement::met() const { return lot_.good && i.goods.has(lot_); }

std::string Requirement::words() const {
  const Good* good = lot_.good;
  std::string amount = lot_.amount == Cost::unknown ? "?" : getNumberText(lot_.amount);
  if (good == &good::palaceLevel) return text("Palace") + " Lv. " + amount;
  if (good == &good::playerLevel) return text("PlayerLv") + ' ' + amount;
  if (good == &good::civilization) return text("Civilization") + ' ' + i.goods.getShowName(lot_);
  if (good == &good::unitStar) return amount + text("Star") + ' ' + i.goods.getShowName(lot_);
  return lot_.id.empty() ? amount : i.goods.getShowName(lot_) + " x" + amount;
}

std::string Requirement::picture() const {
  if (lot_.good == &good::palaceLevel) return kind::palace.picture(lot_.amount);
  return lot_.good->picture == "#" ? lot_.id : std::string(lot_.good->picture);
}

void Requirement::arrange() {
  Size size = boxNow().size();
  float right = size.w - kSign, width = right - kIcon - 12;
  giveBox(icon_, {0, (size.h - kIcon) / 2, kIcon, kIcon});
  giveBox(sign_, {right, (size.h - kSign) / 2, kSign, kSign});
  float old = before_.words().empty() ? 0 : std::min(before_.wish(0).w + 8, width / 2);
  giveBox(text_, {kIcon + 6, 0, width - old, size.h});
  giveBox(before_, {kIcon + 6 + width - old, 0, old, size.h});
}

void Requirement::drawOver(Canvas& canvas) {
  if (before_.words().empty()) return;
  Box place = before_.box();
  float middle = place.centre().y;
  canvas.line({place.x, middle}, {place.x + before_.measured().w, middle}, look::danger, 2);
}

void CostView::set(const Cost& cost, Value materialBefore) {
  count_ = cost.lots().size();
  while (rows_.size() < count_) rows_.push_back(&make<Requirement>());
  for (size_t n = 0; n < rows_.size(); ++n) {
    rows_[n]->show(n < count_);
    if (n >= count_) continue;
    const Lot& lot = cost.lots()[n];
    rows_[n]->set(lot, lot.good == &good::material ? materialBefore : 0);
  }
}

bool CostView::met() const {
  return std::all_of(rows_.begin(), rows_.begin() + static_cast<std::ptrdiff_t>(count_),
                     [](const Requirement* row) { return row->met(); });
}
