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

void UnitCard::set(const Shown& shown) {
  const Unit* unit = findUnit(shown.type, std::max<Value>(1, shown.phase));
  bool isLocked = shown.phase == 0;
  picture_.set(unit ? unit->name : "");
  picture_.grey = isLocked;
  ground_ = isLocked ? look::row : shown.lent ? look::danger.towards(look::paper, 0.7f) : look::chosen;
  type_.set(text(shown.type));
  lent_.show(shown.lent);
  if (isLocked && shown.opensAt > 0)
    name_.set(text("UnlockBarrackNotice", shown.opensAt));
  else
    name_.set(isLocked || !unit ? "?" : text(unit->name));
  stars_.set(isLocked ? 0 : shown.star.value_or(0));
  own_.set(shown.own ? getNumberText(*shown.own) : "");
  showPower(atk_, shown.atk);
  showPower(health_, shown.health);
  relayout();
}

void UnitCard::showPower(IconAmount& power, std::optional<Value> value) {
  power.show(value.has_value());
  power.set(value.value_or(0));
}

void UnitCard::arrange() {
  float x = pictureBox.right() + 8, right = boxNow().w - 8, number = std::min(own_.wish(0).w, 80.f);
  giveBox(picture_, pictureBox);
  giveBox(type_, {x, 5, right - x, 22});
  giveBox(name_, {x, 28, right - x - number - 4, 26});
  giveBox(own_, {right - number, 28, number, 26});
  giveBox(stars_, {x, 56, 94, 22});
  giveBox(lent_, {right - 96, 55, 96, 24});
  giveBox(atk_, {x, 83, 92, 24});
  giveBox(health_, {x + 94, 83, 92, 24});
}

void UnitCard::draw(Canvas& canvas) {
  Size all = box().size();
  canvas.box({0, 0, all.w, all.h}, ground_, look::round);
  canvas.box(pictureBox, look::rowLight, look::round);
}
