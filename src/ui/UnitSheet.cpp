/*
 * Shows the record of a unit as a head with picture, name, stars and number, and below it a grid
 * of attributes. The constructor makes one hidden row for each entry of kRows, and set() fills
 * them and shows those that have a value. wish() and arrange() both count only the rows that are
 * on and both ask columns(), so the height wished for fits the grid that is laid out.
 */
#include "ui/UnitSheet.h"

#include "core/Format.h"
#include "core/Units.h"
#include "engine/Platform.h"

namespace {

constexpr float kPicture = 74, kEdge = 6, kInside = 12, kHead = kPicture + 2 * kEdge, kLine = 26,
                kNarrowest = 212, kBetween = 28;

struct Row {
  std::string_view title, field;
};
constexpr Row kRows[] = {{"health", "health"},
                         {"atk", "atk"},
                         {"atkSpeed", "atkSpeed"},
                         {"atkCritical", "atkCriticalOdd"},
                         {"atkAccuracy", "atkAccuracy"},
                         {"atkSplash", "atkSplash"},
                         {"miss", "miss"},
                         {"armor", "armor"},
                         {"morale", "morale"},
                         {"rage", "rage"},
                         {"united", "united"}};

}  // namespace

UnitSheet::UnitSheet(Parent parent, Box place) : Piece(parent, place) {
  for (const Row& row : kRows) {
    attributes_.push_back(&makeHidden<Attribute>());
    attributes_.back()->title.set(Words::key(std::string(row.title)));
  }
}

void UnitSheet::set(std::string_view key, FieldView record, const Bonus& bonus) {
  const Unit* unit = findUnit(key, record["unitPhase"].GetNumber());
  std::string_view name = unit ? unit->name : key;
  picture_.set(std::string(name));
  name_.set(unit && namesType ? Words(text(key) + " - " + text(name)) : Words::key(std::string(name)));
  own_.set(getNumberText(record["own"].GetNumber(), i.lng));
  if (FieldView star = record["star"]) stars_.set(star.GetNumber());
  // The index joins the two lists: attributes_ was filled from kRows in the same order, so row n
  // belongs to field n.
  for (size_t n = 0; n < attributes_.size(); ++n) {
    std::string value = valueOf(kRows[n].field, record, bonus);
    attributes_[n]->show(!value.empty());
    attributes_[n]->value.set(std::move(value));
  }
}

std::string UnitSheet::valueOf(std::string_view attribute, FieldView record, const Bonus& bonus) {
  FieldView field = record[attribute];
  // A missing record is no error, a missing attribute in a record is. Only the last name reported
  // is remembered, which keeps one gap from filling the log at each call.
  if (record && !field && reported_ != attribute)
    platform().log.fail(" 属性不存在 " + (reported_ = attribute));
  // The bonus is asked only for a value that isn't 0, so an attribute that the unit lacks stays
  // hidden whatever the bonus would be. A bonus below 1 is not written.
  Value value = field.GetNumber(), added = value && bonus ? bonus(attribute, value) : 0;
  if (value == 0) return "";
  return getNumberText(value, i.lng) + (added >= 1 ? getRedText(" +" + getNumberText(added, i.lng)) : "");
}

// --- The picture

float UnitSheet::columns(float width) const {
  // The 0.01 keeps a column that fits exactly from being lost to rounding. There is at least one
  // column, since wish() and arrange() divide by the result.
  return std::max(1.f, std::floor(width / (kNarrowest * widening()) + 0.01f));
}

Size UnitSheet::wish(float width) const {
  auto shown =
      static_cast<float>(std::ranges::count_if(attributes_, [](const Node* row) { return row->on(); }));
  // Five attributes in two columns need three lines: 86 + 3 * 26 + 6 = 170.
  return {0, kHead + std::ceil(shown / columns(width)) * kLine + kEdge};
}

void UnitSheet::arrange() {
  float width = boxNow().w, x = kHead + kEdge, right = width - x - kEdge;
  giveBox(picture_, {kEdge, kEdge, kPicture, kPicture});
  giveBox(name_, {x, kEdge + 4, right, 28});
  giveBox(stars_, {x, 48, right / 2, 24});
  giveBox(own_, {x + right / 2, 46, right / 2, 28});
  // Each cell carries the gap behind it, and the last gap may reach past the edge, hence the added
  // kBetween. With two columns at a width of 480 a cell is 242 and a row 214, and the second row
  // ends at 468, just inside the margin.
  float inRow = columns(width), cell = (width - 2 * kInside + kBetween) / inRow, n = 0;
  for (Attribute* row : attributes_) {
    if (!row->on()) continue;
    giveBox(*row, {kInside + std::fmod(n, inRow) * cell, kHead + std::floor(n / inRow) * kLine,
                   cell - kBetween, kLine});
    ++n;
  }
}

void UnitSheet::Attribute::arrange() {
  Size size = boxNow().size();
  // A long number takes at most 60 percent, so that the title keeps some room.
  float number = std::min(value.wish(0).w, size.w * 0.6f);
  giveBox(title, {0, 0, size.w - number - 6, size.h});
  giveBox(value, {size.w - number, 0, number, size.h});
}

void UnitSheet::draw(Canvas& canvas) {
  Size size = box().size();
  canvas.box({0, 0, size.w, size.h}, look::row, look::round);
  canvas.box({kEdge, kEdge, kPicture, kPicture}, look::rowLight, look::round);
}
