/*
 * Fills the row of one mission from the rules in i.quests.missions and from the council policy
 * behind it. The policy's funcNum tells which run this is and so the tier in the title, its
 * funcEnd when the countdown ends.
 */
#include "quests/CtlMissionItem.h"

#include "core/Council.h"
#include "core/Format.h"
#include "core/Goods.h"
#include "storage/Database.h"
#include "ui/Usable.h"

// From run to run it is told to be worth more.
std::string CtlMissionItem::getMissionTitle() const {
  // The run is the index: 2 gives MissionSilver, while 5 and above, or a negative number, gives
  // MissionLegend.
  constexpr const char* kTiers[] = {"", "MissionBronze", "MissionSilver", "MissionGold", "MissionDiamond"};
  Value run = getCouncilPolicy(i.d.db, kind_->policy)["funcNum"].GetNumber();
  const char* tier = run >= 0 && run < std::ssize(kTiers) ? kTiers[run] : "MissionLegend";
  return (*tier ? getRedText(text(tier)) + ' ' : "") + text(kind_->name);
}

void CtlMissionItem::update() {
  if (!kind_) return;
  const Missions& missions = i.quests.missions;
  title_.set(getMissionTitle());
  content_.set(text(kind_->desc));
  points_.set(getNumberText(missions.getMissionPoints(*kind_), i.lng) + ' ' + text("Points"));
  process_.set(missions.getMissionProcess(*kind_));
  auto phases = missions.phases(*kind_);
  // phases_ has three elements, so a mission may have three phases at most.
  for (size_t n = 0; n < phases.size(); ++n) {
    const Lot& reward = phases[n].reward;
    phases_[n].icon.set(reward.good ? i.goods.getPicture(reward) : "none");
    phases_[n].set(reward.amount);
    phases_[n].grey = phases[n].isClaimed;
  }
  countdown_.until(getCouncilPolicy(i.d.db, kind_->policy)["funcEnd"].GetNumber());
  setUsable(claim_, missions.isMissionClaimable(*kind_), "NotDoneYet");
}
