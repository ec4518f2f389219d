/*
 * Lets the player leaf through the VIP levels and see what each one brings. lvIndex_ is the level
 * on show, not the player's own, and update() compares the two for the bar and the text.
 */
#include "shop/CtlVIPUI.h"

#include "core/Format.h"
#include "core/VIP.h"
#include "storage/Database.h"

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

CtlVIPUI::CtlVIPUI(UIEngine& engine) : Panel(engine, "VIP", {620, 440}) {
  // One line for each perk, in the same order, as update() uses one index for both.
  for (size_t n = 0; n < std::size(kPerks); ++n) lines_.push_back(&perks_.make<Text>());
}

// Each opening starts at the player's own level.
void CtlVIPUI::onShown() { lvIndex_ = getVIPLevel(i.d.db); }

void CtlVIPUI::update() {
  const int level = getVIPLevel(i.d.db);
  title_.set(titleOf(lvIndex_));
  // For a player at level 3, page 2 has a full bar, page 3 his progress, and page 4 an empty one.
  process_.set(lvIndex_ < level ? 1.0 : lvIndex_ == level ? static_cast<double>(getVIPProcess(i.d.db)) : 0.0);
  std::string desc = text("VIPGet1");
  if (lvIndex_ >= level && lvIndex_ < kMostVIP)
    desc += ' ' + text("VIPGet2", getGreenNumberText(getVIPPointsToLevel(i.d.db, lvIndex_ + 1), i.lng));
  desc_.set(desc);
  for (size_t n = 0; n < lines_.size(); ++n) {
    // A perk with the value 0 at this level is hidden.
    Value value = getVIPPerk(i.d.db, kPerks[n].name, lvIndex_).GetNumber();
    lines_[n]->show(value != 0);
    lines_[n]->set(text(kPerks[n].text, getGreenNumberText(value, i.lng)));
  }
  previous_.show(lvIndex_ > 1);
  next_.show(lvIndex_ < kMostVIP);
}
