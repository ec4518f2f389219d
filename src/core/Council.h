// What the council of the player's nation has decided. The server holds its record, and this one is a copy:
//
//   councils.nextElection, councils.history: of each earlier term the seats, of which the first one is shown
//   councils.current: "brotherhoods", its seats in their order, "respect", "civPoints" and "policies"
//
// `db` is a player's data, or anything else that holds "councils".
#pragma once

#include "datatree/Field.h"

// Policies are known by their numbers, 1 to 16. One has `status` 1 while it is in force, from `funcStart` to
// `funcEnd`, and `funcNum` tells how strong it is, or which run of a mission this is.
inline constexpr int kPolicies = 16;
constexpr bool isMissionPolicy(int index) { return index == 4 || index == 8 || index == 14; }
constexpr bool isWarPolicy(int index) { return index % 2 == 1; }  // helps brotherhoods with a seat
int policyNumber(std::string_view key);                           // of "policy12"; 0: there is none

inline FieldView getCouncilPolicy(FieldView db, int index) {
  return db["councils"]["current"]["policies"]["policy" + std::to_string(index)];
}

// Whether the mission of that policy runs. Its last moment counts.
inline bool getCouncilMissionStatus(FieldView db, int index, Value now) {
  FieldView policy = getCouncilPolicy(db, index);
  return policy["status"] == 1 && policy["funcNum"] > 0 && policy["funcStart"] <= now &&
         policy["funcEnd"] >= now;
}

// An answer of the server can bring it anew.
void takeCouncils(Field db, FieldView answer);

// Each policy needs the one before it, and enough respect or civilisation points.
bool getCouncilPolicyRequireCheck(FieldView db, int index);
bool isPolicyEarned(FieldView db, int index);  // there is enough, whatever the one before it does
// Whether it can be enacted now: it is not in force, or its mission is over.
bool isCouncilPolicyOpen(FieldView db, int index, Value now);

bool isBrotherhoodInCouncil(FieldView db, std::string_view ubid);
bool hasFirstSeat(FieldView db, std::string_view ubid);

// In gold. Who can store little pays little.
Value getCouncilRespectPrice(FieldView player);
