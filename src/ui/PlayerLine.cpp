#include "ui/PlayerLine.h"

#include "core/Accounts.h"
#include "core/Membership.h"
#include "storage/Database.h"
#include "ui/GuardName.h"

namespace {
constexpr int kFirstVip = 4;
constexpr float kTwoLines = 44, kHighestLine = 28, kVipWidth = 54, kVipHeight = 20;
constexpr float kBrotherhoodSize = 16, kSmallest = 11;
}  // namespace

PlayerLine::Player PlayerLine::read(FieldView record) {
  FieldView brotherhood = record["brotherhood"].IsObject() ? record["brotherhood"] : record;
  return {.nation = record["nation"].text(),
          .name = record["username"].text(),
          .brotherhood = brotherhood["brotherhoodName"].text(),
          .emblem = brotherhood["brotherhoodIcon"].text(),
          .guardOf = brotherhood["guardOf"].text(),
          .governorOf = record["governorOf"].text()};
}

PlayerLine::Player PlayerLine::own(const DataEngine& i) {
  Player own{.nation = i.accounts.getPlayerNation(), .name = i.d.username};
  if (!isPlayerInBrotherhood(i)) return own;
  FieldView brotherhood = i.d.db["brotherhood"];
  own.brotherhood = brotherhood["brotherhoodName"].text();
  own.emblem = brotherhood["brotherhoodIcon"].text();
  return own;
}

PlayerLine::PlayerLine(Parent parent, Place place, Colour ink) : Node(parent, place) {
  name_.setStyle({.size = 19, .colour = ink, .bold = true, .wrap = false, .tags = false});
  brotherhood_.setStyle({.size = kBrotherhoodSize, .colour = ink.faded(0.8f), .wrap = false, .tags = false});
}

void PlayerLine::set(const Player& player) {
  nation_.set(player.nation);
  // Whose a governor is his city tells, and its name needs the room.
  nation_.show(!player.nation.empty() && player.governorOf.empty());
  name_.set(guardName(*this, "GovernorOf", player.governorOf, player.name.empty() ? "- -" : player.name));
  bool hasBrotherhood = !player.brotherhood.empty();
  brotherhood_.set(guardName(*this, "GuardOf", player.guardOf, hasBrotherhood ? player.brotherhood : "- -"));
  brotherhood_.show(hasBrotherhood || dashes);
  emblem_.set(player.emblem);
  emblem_.show(hasBrotherhood && !player.emblem.empty());
  vip_.set("VIP " + std::to_string(player.vip));
  vip_.show(player.vip >= kFirstVip);
  relayout();
}

void PlayerLine::arrange() {
  Size size = boxNow().size();
  bool twoLines = size.h >= kTwoLines && brotherhood_.on();
  // High letters, as in Arabic, would touch the edge of a row if the lines stood further apart.
  float line = twoLines ? std::min(size.h / 2, kHighestLine) : size.h, x = 0;
  float top = twoLines ? size.h / 2 - line : 0;
  if (nation_.on()) {
    float height = std::min(size.h - 8, 30.f);
    giveBox(nation_, {0, (size.h - height) / 2, height * 1.5f, height});
    x = height * 1.5f + 10;
  }
  float start = x, room = size.w - x - (vip_.on() ? kVipWidth + 6 : 0);
  if (!twoLines && brotherhood_.on()) room *= 0.55f;
  float name = std::min(room, name_.wish(0).w);
  giveBox(name_, {x, top, name, line});
  x += name + 6;
  if (vip_.on()) {
    giveBox(vip_, {x, top + (line - kVipHeight) / 2, kVipWidth, kVipHeight});
    x += kVipWidth + 6;
  }
  if (twoLines) x = start, top += line;
  if (emblem_.on()) {
    float height = std::min(line - 2, 28.f);
    giveBox(emblem_, {x, top + (line - height) / 2, height, height});
    x += height + 6;
  }
  fitBrotherhood(std::max(0.f, size.w - x));
  giveBox(brotherhood_, {x, top, std::max(0.f, size.w - x), line});
}

// Guards are named after capitals, and some of those have long names.
void PlayerLine::fitBrotherhood(float width) {
  TextStyle style = brotherhood_.style();
  const float wish = brotherhood_.wish(0).w * kBrotherhoodSize / style.size;
  const float fitting = wish > width ? std::floor(kBrotherhoodSize * width / wish) : kBrotherhoodSize;
  const float size = std::clamp(fitting, kSmallest, kBrotherhoodSize);
  if (size == style.size) return;
  style.size = size;
  brotherhood_.setStyle(style);
}

void PlayerLine::Vip::draw(Canvas& canvas) {
  Size size = box().size();
  canvas.shade({0, 0, size.w, size.h}, look::accent.towards(colours::white, 0.3f), look::accent, 6);
  Text::draw(canvas);
}
