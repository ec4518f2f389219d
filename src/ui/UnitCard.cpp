/*
 * Turns the plain values of a Shown into a card. set() fills the picture, texts, stars and ground
 * colour, then asks for a new layout, because arrange() measures the number texts before it hands
 * out boxes. draw() paints just the ground and the square behind the picture; the pieces
 * themselves are nodes of their own. Classes built on this one let arrange() run and then move
 * single pieces.
 */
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
  // Phase 0 is looked up as phase 1, so a type that the player doesn't have yet still has a
  // picture to show in grey.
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
  // An own of 0 is still written; only a missing one leaves the text empty. Losses differ: 0 and
  // missing both show nothing, and 5 lost are written as -5.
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
  constexpr float kStars = 94, kBeside = 4;
  const bool isWide = boxNow().w >= wide.w;
  // The stars keep their 94 whatever the numbers are. At a width of 284, x is 88, room is 188 and
  // neither number gets more than 90.
  const float x = pictureBox.right() + 8, room = boxNow().w - 8 - x, most = room - kStars - kBeside,
              own = std::min(own_.wish(0).w, most), lost = std::min(lost_.wish(0).w, most);
  giveBox(picture_, pictureBox);
  giveBox(type_, {x, 3, isWide ? room - own - kBeside : room, 26});
  giveBox(name_, {x, 28, room - lost - kBeside, 26});
  giveBox(stars_, {x, 56, kStars, 22});
  giveBox(own_, {x + room - own, isWide ? 3.f : 54.f, own, 26});
  giveBox(lost_, {x + room - lost, 28, lost, 26});
  // A wide card puts both powers beside the stars, a narrow one puts them below. At 400 each gets
  // (304 - 102 - 4) / 2 = 99, at 284 each gets (188 - 4) / 2 = 92.
  const float beside = isWide ? kStars + 8 : 0, power = (room - beside - kBeside) / 2, top = isWide ? 56 : 83;
  giveBox(atk_, {x + beside, top, power, 24});
  giveBox(health_, {x + room - power, top, power, 24});
}

void UnitCard::draw(Canvas& canvas) {
  Size all = box().size();
  canvas.box({0, 0, all.w, all.h}, ground_, look::round);
  canvas.box(pictureBox, look::rowLight, look::round);
}
