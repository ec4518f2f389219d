#include "ui/UnitCard.h"

#include "core/Format.h"
#include "core/Units.h"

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
  type_.set(text(shown.lent ? "Brotherhood" : shown.type));  // a loan is known by its picture
  type_.setColour(shown.lent ? look::danger : look::inkFaint);
  if (isLocked && shown.opensAt > 0)
    name_.set(text("UnlockBarrackNotice", shown.opensAt));
  else
    name_.set(isLocked || !unit ? "?" : text(unit->name));
  stars_.set(isLocked ? 0 : shown.star.value_or(0));
  own_.set(shown.own ? getNumberText(*shown.own, i.lng) : "");
  lost_.set(shown.lost.value_or(0) > 0 ? getNumberText(-*shown.lost, i.lng) : "");
  showPower(atk_, shown.atk, shown.atkBuff);
  showPower(health_, shown.health, shown.healthBuff);
  relayout();
}

void UnitCard::showPower(IconAmount& power, std::optional<Value> value, std::optional<Value> buff) const {
  power.show(value || buff);
  std::string words = value ? getNumberText(*value, i.lng) : "";
  if (buff) words += (value ? " " : "") + getSignedPercentText(*buff, i.lng);
  power.set(std::move(words));
}

void UnitCard::arrange() {
  float x = pictureBox.right() + 8, right = boxNow().w - 8, number = std::min(own_.wish(0).w, 80.f);
  giveBox(picture_, pictureBox);
  giveBox(type_, {x, 5, right - x, 22});
  giveBox(name_, {x, 28, right - x - number - 4, 26});
  giveBox(own_, {right - number, 28, number, 26});
  giveBox(stars_, {x, 56, 94, 22});
  float lost = std::min(lost_.wish(0).w, 80.f);
  giveBox(lost_, {right - lost, 55, lost, 26});
  bool isWide = boxNow().w >= wide.w;
  Point power = isWide ? Point{x + 102, 56} : Point{x, 83};
  float width = isWide ? 82 : 92;
  giveBox(atk_, {power.x, power.y, width, 24});
  giveBox(health_, {power.x + width + 2, power.y, width, 24});
}

void UnitCard::draw(Canvas& canvas) {
  Size all = box().size();
  canvas.box({0, 0, all.w, all.h}, ground_, look::round);
  canvas.box(pictureBox, look::rowLight, look::round);
}
