#include "ui/UnitCard.h"

#include "core/Units.h"
#include "ui/Format.h"

UnitCard::Shown UnitCard::read(std::string_view type, FieldView record) {
  return {.type = type,
          .phase = record["unitPhase"].GetNumber(),
          .own = record["own"].GetNumber(),
          .star = record["star"].GetNumber()};
}

UnitCard::UnitCard(Parent parent, Place place) : Piece(parent, place) {}

UnitCard::Power::Power(UnitCard& card, const char* picture, float x)
    : icon(&card, picture, {x, 84, 22, 22}), number(&card, {}, {x + 26, 83, 66, 24}, look::small) {}

void UnitCard::set(const Shown& shown) {
  const Unit* unit = findUnit(shown.type, std::max<Value>(1, shown.phase));
  bool isLocked = shown.phase == 0;
  picture_.set(unit ? unit->name : "");
  picture_.grey = isLocked;
  ground_ = isLocked ? look::row : shown.lent ? look::danger.towards(look::paper, 0.7f) : look::chosen;
  type_.set(text(shown.type));
  lent_.show(shown.lent);
  name_.set(isLocked || !unit ? "?" : text(unit->name));
  stars_.set(isLocked ? 0 : shown.star.value_or(0));
  own_.set(shown.own ? getNumberText(*shown.own) : "");
  atk_.set(shown.atk);
  health_.set(shown.health);
}

void UnitCard::Power::set(std::optional<Value> value) {
  icon.show(value.has_value());
  number.show(value.has_value());
  number.set(getNumberText(value.value_or(0)));
}

void UnitCard::draw(Canvas& canvas) {
  Size all = box().size();
  canvas.box({0, 0, all.w, all.h}, ground_, look::round);
  canvas.box({6, 6, 74, 74}, look::rowLight, look::round);
}
