#include "shop/CtlVIPUI.h"

#include "core/VIP.h"
#include "engine/AnimFadeOut.h"
#include "storage/Database.h"
#include "ui/Format.h"

namespace {

struct Perk {
  std::string_view name, text;
};
constexpr Perk kPerks[] = {{vipPerk::shopBonus, "VIPShopDesc"},
                           {vipPerk::extraCampaign, "VIPCampaignDesc"},
                           {vipPerk::vipShield, "VIPShieldDesc"},
                           {vipPerk::vipBet, "VIPBetDesc"},
                           {vipPerk::streakMax, "VIPStreakDesc"}};

std::string titleOf(int level) { return "VIP Lv. " + std::to_string(level); }

}  // namespace

CtlVIPUI::CtlVIPUI(UIEngine& engine) : Panel(engine, "VIP", {620, 520}) {
  for (size_t n = 0; n < std::size(kPerks); ++n) lines_.push_back(&perks_.make<Text>());
}

void CtlVIPUI::onShown() { lvIndex_ = getVIPLevel(i.d.db); }

void CtlVIPUI::update() {
  const int level = getVIPLevel(i.d.db);
  title_.set(titleOf(lvIndex_));
  process_.set(lvIndex_ < level ? 1.0 : lvIndex_ == level ? static_cast<double>(getVIPProcess(i.d.db)) : 0.0);
  std::string desc = text("VIPGet1");
  if (lvIndex_ >= level && lvIndex_ < kMostVIP)
    desc += ' ' + text("VIPGet2", getGreenNumberText(getVIPPointsToLevel(i.d.db, lvIndex_ + 1)));
  desc_.set(desc);
  for (size_t n = 0; n < lines_.size(); ++n) {
    Value value = getVIPPerk(i.d.db, kPerks[n].name, lvIndex_).GetNumber();
    lines_[n]->show(value != 0);
    lines_[n]->set(text(kPerks[n].text, getGreenNumberText(value)));
  }
  minus_.show(lvIndex_ > 1);
  plus_.show(lvIndex_ < kMostVIP);
}

BtnVIP::BtnVIP(Parent parent, Place place)
    : Button(
          parent, {}, [this] { u.open<CtlVIPUI>(); }, place),
      u(above<UIEngine>()) {
  margin = 8;
  label.setStyle(look::centred(look::in(look::accent, look::onDark)));
}

void BtnVIP::update() {
  label.set("VIP " + std::to_string(getVIPLevel(u.i.d.db)));
  process_.set(static_cast<double>(getVIPProcess(u.i.d.db)));
}

void BtnVIP::arrange() {
  Size size = boxNow().size();
  giveBox(label, {margin + 4, margin + 3, size.w - 2 * margin - 8, 24});
  giveBox(process_, {margin + 8, size.h - margin - 10, size.w - 2 * margin - 16, 5});
}

void BtnVIP::draw(Canvas& canvas) {
  Size size = box().size();
  canvas.begin({margin, margin, size.w - 2 * margin, size.h - 2 * margin});
  look::plate(canvas, {size.w - 2 * margin, size.h - 2 * margin});
  canvas.end();
}

VIPBadge::VIPBadge(Parent parent) : Node(parent, Room(Place::inside({0, 110, 0, 0})).top({280, 80})) {
  startHidden();
  make<AnimFadeOut>();
}

void VIPBadge::rise(int level) {
  level_.set(titleOf(level));
  hide();
  show();
}
