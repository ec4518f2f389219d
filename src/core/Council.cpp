/*
 * Answers questions about the council from the copied record, which takeCouncils renews. Whether a
 * policy can be had is split in three: what it needs is earned, the one before it is in force, and
 * it is itself open. The functions for brotherhoods look through the current seats and refuse an
 * empty id at once.
 */
#include "core/Council.h"

int policyNumber(std::string_view key) {
  // Whole keys are compared, so "policy01" and "policy17" both give 0.
  for (int index = 1; index <= kPolicies; ++index)
    if (key == "policy" + std::to_string(index)) return index;
  return 0;
}

void takeCouncils(Field db, FieldView answer) {
  if (FieldView news = answer["councils"]; news && db["councils"] != news) db["councils"] = news;
}

bool getCouncilPolicyRequireCheck(FieldView db, int index) {
  // Policy 1 has none before it, so earning it is enough.
  return isPolicyEarned(db, index) && (index <= 1 || getCouncilPolicy(db, index - 1)["status"] == 1);
}

bool isPolicyEarned(FieldView db, int index) {
  FieldView policy = getCouncilPolicy(db, index), current = db["councils"]["current"];
  Value needed = policy["requireNum"].GetNumber();
  if (policy["requireType"] == 1) return current["respect"] >= needed;
  // A policy with any other "requireType" is never earned.
  return policy["requireType"] == 2 && current["civPoints"] >= needed;
}

bool isCouncilPolicyOpen(FieldView db, int index, Value now) {
  FieldView policy = getCouncilPolicy(db, index);
  // Strictly less, to agree with getCouncilMissionStatus: at "funcEnd" itself the mission still
  // runs, and the policy opens only after it.
  return policy["status"] != 1 || (isMissionPolicy(index) && policy["funcEnd"] < now);
}

bool isBrotherhoodInCouncil(FieldView db, std::string_view ubid) {
  return !ubid.empty() && std::ranges::any_of(db["councils"]["current"]["brotherhoods"],
                                              [&](FieldView seat) { return seat["ubid"] == ubid; });
}

bool hasFirstSeat(FieldView db, std::string_view ubid) {
  return !ubid.empty() && db["councils"]["current"]["brotherhoods"][0]["ubid"] == ubid;
}

Value getCouncilRespectPrice(FieldView player) {
  constexpr Value kLeast = 10, kMost = 20'000;
  Value room = player["playerInfo"]["money"]["maxPoints"].GetNumber();
  // Room for 500,000 gold makes the price 5,000; from 2,000,000 on it stays at 20,000.
  return room == 0 ? kLeast : std::min(kMost, scaled(room, 0.01f));
}
