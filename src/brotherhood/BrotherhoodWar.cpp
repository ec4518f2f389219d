/*
 * Tells how the brotherhood's war stands and finds opponents: another brotherhood for the whole
 * side, or one of its members for a player who attacks. The state is read from the brotherhood's
 * record and judged by the broWar functions. For a single opponent, next lets fetch fill the
 * shared broMatchList when needed, and draw picks from it. listed_ and closed_ hold the name of a
 * war, so they stop applying when another one begins. The two constants at the end tie all this to
 * the battle's search and menu.
 */
#include "brotherhood/BrotherhoodWar.h"

#include "battle/BattleRules.h"
#include "brotherhood/BrotherhoodRules.h"
#include "combat/Offer.h"
#include "core/Analytics.h"
#include "core/Ask.h"
#include "core/BroWar.h"
#include "core/Membership.h"
#include "core/Opponents.h"
#include "engine/Platform.h"
#include "storage/Database.h"

// Declared only, as way::broWar needs no more than the type's name to open it.
class CtlBroWarUI;

namespace {

constexpr Value kSettled = kMinute;  // after its end the server should have ended it

}  // namespace

Value BrotherhoodWar::getBrotherhoodWarStatus() const { return broWar::status(i_.brotherhood.record()); }
std::string_view BrotherhoodWar::statusText() const {
  Value status = getBrotherhoodWarStatus();
  return status == broWar::atWar      ? "StatusInWar"
         : status == broWar::matching ? "StatusWarMatching"
                                      : "StatusNotInWar";
}
Value BrotherhoodWar::attacksUntil() const { return broWar::attacksUntil(i_.brotherhood.record()); }
Value BrotherhoodWar::chanceLeft() const { return broWar::chanceLeft(i_.brotherhood.record(), i_.d.uuid); }
Refusal BrotherhoodWar::whyNotAttack() const {
  // The server's clock counts, and this one can be behind it.
  if (!closed_.empty() && closed_ == name()) return {.reason = Refusal::locked, .key = "BroWarClosed"};
  return broWar::whyNotAttack(i_.brotherhood.record(), i_.d.uuid, i_.d.serverTime);
}
FieldView BrotherhoodWar::getOppBro() const { return i_.brotherhood.record()["oppBro"]; }
FieldView BrotherhoodWar::getAllBroWarReports() const { return i_.brotherhood.record()["warReports"]; }

// --- An opponent for the brotherhood

Refusal BrotherhoodWar::whyNotSearch() const { return i_.brotherhood.whyNot(bro::startWar); }

Refusal BrotherhoodWar::search() {
  BSONObject parameters{{"gloaryMedals", i_.brotherhood.record()["gloryMedals"].GetNumber()}};
  // The opponent isn't returned: it comes with the new record, where getOppBro finds it.
  return i_.brotherhood.change(bro::startWar, service::getRandomBrotherhoodMatch, std::move(parameters));
}

void BrotherhoodWar::checkStatus() {
  // A war that ends at 12:00 is asked about only after 12:01, which leaves the server time to end
  // it by itself.
  bool isOver = i_.d.serverTime > i_.brotherhood.record()["warUntil"].GetNumber() + kSettled;
  if (!isPresident(i_) || getBrotherhoodWarStatus() != broWar::atWar || !isOver || asking_ > 0) return;
  i_.platform.game().start([this]() -> Routine {
    // Keeps asking_ above 0 until the routine ends, so that repeated calls don't send a second
    // request meanwhile.
    Busy asking(asking_);
    Answer answer = co_await askQuietly(i_, service::brotherhoodWarStatusCheck);
    if (answer && isPlayerInBrotherhood(i_)) replaceBroData(i_, (*answer)["brotherhood"]);
  });
}

// --- An opponent for the player

std::string BrotherhoodWar::name() const {
  // The end is part of the name, so a second war against the same brotherhood counts as another:
  // "b7" until 900 gives "b7900", until 1800 "b71800".
  return getOppBro()["ubid"].str() + i_.brotherhood.record()["warUntil"].str();
}

RoutineOf<std::string> BrotherhoodWar::next(std::string shown) {
  // The list serves on only while it is from this war and still valid. An empty shown asks the
  // server in either case.
  bool isListed = listed_ == name() && i_.opponents.isOppCacheValid(battle::broWar.name);
  if (shown.empty() || !isListed) {
    bool isFetched = co_await fetch();
    // An empty id means nobody to attack, which is also what draw gives for a list without
    // players.
    if (!isFetched) co_return "";
  }
  co_return draw();
}

RoutineOf<bool> BrotherhoodWar::fetch() {
  BSONObject parameters{{"oppUBID", getOppBro()["ubid"]},
                        {"memberRank", getBroMemberHonorRank()},
                        {"memberCount", i_.brotherhood.record()["members"].Count()}};
  Answer answer = co_await ask(i_, service::getRandomBrotherhoodMemberMatch, std::move(parameters));
  if (!answer) co_return false;
  if (isPlayerInBrotherhood(i_)) replaceBroData(i_, (*answer)["brotherhood"]);
  // Taken after the record was replaced, so it names the war as the server now tells it. From here
  // on whyNotAttack refuses it.
  if ((*answer)["failReason"] == "BroWarClosed") closed_ = name();
  if ((*answer)["request"] != "success") {
    // The answer is moved away here, so nothing may read it afterwards.
    i_.battle.search.refused(*std::move(answer));
    co_return false;
  }
  XSONObject& list = i_.opponents.broMatchList;
  // Notes the new war and compares the former one in a single step. A list from another war, or
  // one past its time, is emptied; otherwise the new players join those already there, and a
  // repeated id is overwritten.
  if (std::exchange(listed_, name()) != name() || !i_.opponents.isOppCacheValid(battle::broWar.name))
    list = XSONObject::obj();
  for (auto [id, member] : FieldView(*answer)["oppPlayers"]) list[id] = member;
  co_return true;
}

std::string BrotherhoodWar::draw() const {
  std::vector<std::string> ids;
  // The list holds "validUntil" beside the players, and can hold made opponents; neither may be
  // drawn.
  for (auto [id, member] : i_.opponents.broMatchList)
    if (id != "validUntil" && !isMadeOpponent(id)) ids.push_back(id);
  return ids.empty() ? "" : i_.random.oneOf(ids);
}

// The president's is 1. Who is no member has none.
int BrotherhoodWar::getBroMemberHonorRank() const {
  auto members = i_.brotherhood.members(MembersBy::gloryMedals);
  auto own = std::ranges::find(members, i_.d.uuid, [](FieldView member) { return member.key(); });
  // The position counts from 0 and the rank from 1: the third by medals stands at 2 and gets 3.
  return own == members.end() ? -1 : static_cast<int>(own - members.begin()) + 1;
}

// --- Rows

const AttackMode attack::broWar{
    .battle = battle::broWar,
    .title = "BroWar",
    .leadsBack = true,
    .notice = "BroWarNotice",
    .sentences = "BroWar",
    .next = [](DataEngine& i, std::string shown) { return i.brotherhood.war.next(std::move(shown)); },
    .searched = {"BrotherhoodMatch", "Search"},
    .whyNot = [](const DataEngine& i) { return i.brotherhood.war.whyNotAttack(); },
    .price =
        [](const DataEngine&) {
          // The chance is a good like others, so an attack is paid for with one of them.
          return Cost{{good::broWarChance, 1}};
        },
    .counters = {"playerInfo.broBattleCount"},
    .follow = [](DataEngine& i, FieldView) { i.analytics.event("decBroWarChance", "", "", 1); }};

const BattleWay way::broWar{
    .name = "BroWar",
    .palaceLv = "broWarUnlockPalaceLv",
    .line =
        [](const DataEngine& i) {
          // statusText gives a key, which is translated here. Who is in no brotherhood sees an
          // empty line.
          return isPlayerInBrotherhood(i) ? i.lng.getText(i.brotherhood.war.statusText()) : "";
        },
    .whyNot =
        [](const DataEngine& i) {
          return isPlayerInBrotherhood(i) ? Refusal() : Refusal{.reason = Refusal::locked, .key = "NoBro"};
        },
    .enter =
        [](DataEngine& i) {
          i.shell.open<CtlBroWarUI>();
          return Refusal();
        }};
