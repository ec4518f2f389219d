/*
 * Reads the player's standing in his brotherhood from his own tree. The questions about roles,
 * votes, war and news first ask whether he has a `ubid`, and only then look at the brotherhood's
 * record.
 */
#include "core/Membership.h"

#include "core/BroWar.h"
#include "core/Goods.h"
#include "storage/Database.h"

namespace {

// A role is held if the member's field of that name equals 1.
bool isMemberWith(const DataEngine& i, std::string_view uuid, std::string_view role) {
  return isPlayerInBrotherhood(i) && i.d.db["brotherhood"]["members"][uuid][role] == 1;
}

}  // namespace

std::string getUBID(const DataEngine& i) { return i.d.db["interact"]["ubid"].str(); }
bool isPlayerInBrotherhood(const DataEngine& i) { return !getUBID(i).empty(); }
bool isBrotherhoodInWar(const DataEngine& i) {
  return isPlayerInBrotherhood(i) && broWar::status(i.d.db["brotherhood"]) == broWar::atWar;
}

bool isCandidate(const DataEngine& i) {
  return isPlayerInBrotherhood(i) && i.d.db["brotherhood"]["nominated"].b();
}
bool canVote(const DataEngine& i) { return isPlayerInBrotherhood(i) && i.d.db["brotherhood"]["voting"].b(); }

bool hasBrotherhoodNews(const DataEngine& i) {
  const Badges& news = i.badges;
  // New chat is news for any member, a new applicant only for one with the officer mark.
  return isPlayerInBrotherhood(i) && (news.newBroChatReceived || (news.newBroApplicant && isOfficer(i)));
}

void earnBroCoins(DataEngine& i, Value coins) {
  // Zero or less changes nothing and shows no notice.
  if (coins <= 0) return;
  i.goods.incBroCoin(coins);
  i.shell.toast(i.lng.getText("BroDonationNotice", {std::to_string(coins)}), "green");
}

bool isPresident(const DataEngine& i) { return isPresident(i, i.d.uuid); }
bool isPresident(const DataEngine& i, std::string_view targetID) {
  return isMemberWith(i, targetID, "president");
}
bool isOfficer(const DataEngine& i) { return isOfficer(i, i.d.uuid); }
bool isOfficer(const DataEngine& i, std::string_view targetID) {
  return isMemberWith(i, targetID, "officer");
}

std::string_view getBroMemberTitle(const DataEngine& i, std::string_view memberID) {
  // The president is asked for first, so somebody with both marks is called the leader.
  return isPresident(i, memberID) ? "BroLeader" : isOfficer(i, memberID) ? "BroOfficer" : "BroMember";
}
