/*
 * Turns a record of the server, or the game's own data, into a `Player` and lays it out around the
 * name. `set` decides which parts are on; `arrange` then places them on one to three lines, by the
 * height there is. `dashes` and `tellsNation` have to be set before `set`, which reads them.
 */
#include "ui/PlayerLine.h"

#include "core/Accounts.h"
#include "core/Membership.h"
#include "storage/Database.h"
#include "ui/GuardName.h"

namespace {
constexpr int kFirstVip = 4;
constexpr float kTwoLines = 44, kPlayerLine = 26, kHighestLine = 28, kVipWidth = 54, kVipHeight = 20;
constexpr float kBelowName = 16, kSmallest = 11;  // letters
}  // namespace

// Takes the brotherhood from an object of its own or, if there is none, from fields of the record
// itself. The VIP level is not read and stays 0 until the caller fills it in.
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
  name_.setStyle({.size = 19, .colour = ink, .bold = true, .tags = false});
  nationName_.setStyle({.size = kBelowName, .colour = ink.faded(0.8f), .wrap = false});
  brotherhood_.setStyle({.size = kBelowName, .colour = ink.faded(0.8f), .wrap = false, .tags = false});
}

void PlayerLine::set(const Player& player) {
  nation_.set(player.nation);
  // Whose a governor is his city tells, and its name needs the room.
  nation_.show(!player.nation.empty() && player.governorOf.empty());
  // Hangs on the flag, so a governor gets no line for his nation even where `tellsNation` is set.
  nationName_.show(tellsNation && nation_.on());
  if (nationName_.on()) nationName_.set(Words::key(player.nation));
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

int PlayerLine::lines() const { return 1 + nationName_.on() + brotherhood_.on(); }

// Asks for at least two lines, so that a player without a brotherhood takes as much height as one
// with it: 52, or 78 for three lines.
Size PlayerLine::wish(float) const {
  return {0, tellsNation ? kPlayerLine * static_cast<float>(std::max(2, lines())) : 0};
}

void PlayerLine::arrange() {
  Size size = boxNow().size();
  const auto lines = static_cast<float>(size.h >= kTwoLines ? this->lines() : 1);
  // High letters, as in Arabic, would touch the edge of a row if the lines stood further apart.
  float line = lines > 1 ? std::min(size.h / lines, kHighestLine) : size.h, x = 0;
  // Centres the lines as a block: two lines in a height of 60 are 28 each and start at 2.
  float top = (size.h - lines * line) / 2;
  if (nation_.on()) {
    float height = std::min(size.h - 8, 30.f);
    giveBox(nation_, {0, (size.h - height) / 2, height * 1.5f, height});
    x = height * 1.5f + 10;
  }
  // `start` is kept so that the lines below begin under the name and not under the flag.
  float start = x, room = size.w - x - (vip_.on() ? kVipWidth + 6 : 0);
  // On a shared line the name gets at most 55% of the room, so that a long one leaves some for the
  // brotherhood.
  if (lines == 1 && brotherhood_.on()) room *= 0.55f;
  float name = std::min(room, name_.wish(0).w);
  giveBox(name_, {x, top, name, line});
  x += name + 6;
  if (vip_.on()) {
    giveBox(vip_, {x, top + (line - kVipHeight) / 2, kVipWidth, kVipHeight});
    x += kVipWidth + 6;
  }
  if (nationName_.on()) {
    fit(nationName_, size.w - start);
    // `top` moves on within the call, and the brotherhood's line below counts from there.
    giveBox(nationName_, {start, top += line, size.w - start, line});
  }
  // Back to the start of a new line; on a single line the brotherhood goes on behind name and VIP
  // level.
  if (lines > 1 && brotherhood_.on()) x = start, top += line;
  if (emblem_.on()) {
    float height = std::min(line - 2, 28.f);
    giveBox(emblem_, {x, top + (line - height) / 2, height, height});
    x += height + 6;
  }
  fit(brotherhood_, std::max(0.f, size.w - x));
  giveBox(brotherhood_, {x, top, std::max(0.f, size.w - x), line});
}

// Some nations have long names, and so have capitals, after which guards are named.
void PlayerLine::fit(Text& text, float width) {
  TextStyle style = text.style();
  // Converts the measured width to full size first, so that the result doesn't depend on an
  // earlier fit. Words 150 wide at size 12 would be 200 at 16; in a width of 150 they get 12
  // again, and in a wider place they can grow back.
  const float wish = text.wish(0).w * kBelowName / style.size;
  const float fitting = wish > width ? std::floor(kBelowName * width / wish) : kBelowName;
  const float size = std::clamp(fitting, kSmallest, kBelowName);
  if (size == style.size) return;
  style.size = size;
  text.setStyle(style);
}

// The ground comes first, as the words are drawn over it.
void PlayerLine::Vip::draw(Canvas& canvas) {
  Size size = box().size();
  canvas.shade({0, 0, size.w, size.h}, look::accent.towards(colours::white, 0.3f), look::accent, 6);
  Text::draw(canvas);
}
