/*
 * Shows one policy of the council and lets it be activated. While it is open, the row has the
 * button, a sign and what is needed. After that it shows either that it is active or, for a
 * mission, the way there and the time left. The rules decide what is ready, and the row only
 * displays it.
 */
#include "nation/CtlCouncilProclamationItem.h"

#include "core/Council.h"
#include "core/Format.h"
#include "core/MissionKind.h"
#include "quests/CtlMissionUI.h"
#include "storage/Database.h"
#include "ui/Usable.h"

namespace {

// Policies that do the same share a text.
int textOf(int policy) { return isWarPolicy(policy) ? 1 : policy == 16 ? 2 : policy; }

}  // namespace

// A policy that belongs to a kind of mission is described by the name of that mission. Others have
// a text with a percentage: policy 16 uses "policy2Desc", but the number is still its own.
std::string CtlCouncilProclamationItem::getCouncilPolicyDesc() const {
  auto mission = std::ranges::find(kMissionKinds, policy_, &MissionKind::policy);
  if (mission != kMissionKinds.end()) return text("PolicyDescAdd", text(mission->name));
  Value percent = getCouncilPolicy(i.d.db, policy_)["funcNum"].GetNumber();
  return text("policy" + std::to_string(textOf(policy_)) + "Desc",
              getGreenText(getPercentText(percent, i.lng)));
}

void CtlCouncilProclamationItem::update() {
  FieldView policy = getCouncilPolicy(i.d.db, policy_);
  // Active and open are separate questions: the first colours the star, the second chooses which
  // parts are visible.
  bool isActive = policy["status"] == 1, isOpen = isCouncilPolicyOpen(i.d.db, policy_, i.d.serverTime);
  const Refusal why = i.nation.council.whyNotReady(policy_);
  index_.set(std::to_string(policy_));
  desc_.set(getCouncilPolicyDesc());
  star_.grey = !isActive;
  for (Node* part : std::initializer_list<Node*>{&activate_, &sign_, &needed_}) part->show(isOpen);
  // Covers the progress of the nation only. Whether this player may enact it is found out on the
  // click, by activatePolicy, which refuses with a hint.
  setUsable(activate_, why);
  sign_.set(why ? "button-no" : "button-ok");
  needed_.set(text(policy["requireType"] == 1 ? "NeedRespect" : "NeedCivilization",
                   getNumberText(policy["requireNum"].GetNumber(), i.lng)));
  bool isMission = isMissionPolicy(policy_);
  active_.show(!isOpen && !isMission);
  mission_.show(!isOpen && isMission);
  left_.show(!isOpen && isMission);
  left_.until(policy["funcEnd"].GetNumber());
}

void CtlCouncilProclamationItem::activePolicy() { u.refused(i.nation.council.activatePolicy(policy_)); }

void CtlCouncilProclamationItem::switchToMission() { u.openAt<CtlMissionUI>("Mission"); }
