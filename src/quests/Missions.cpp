/*
 * Keeps the player's mission points and pays out the phases and the nations' prize. count() adds
 * points to each active mission in the local database and queues one entry under kUntold; frame()
 * then shows the sum and starts tellServer(), which sends the queue entry by entry. Phases aren't
 * stored: phases() works them out from the points, the settings and the claimed flags, and
 * claimMissionRewards() builds on that.
 */
#include "quests/Missions.h"

#include "core/Analytics.h"
#include "core/Ask.h"
#include "core/Council.h"
#include "core/Format.h"
#include "core/Goods.h"
#include "core/Membership.h"
#include "core/Messages.h"
#include "core/Path.h"
#include "core/Sync.h"
#include "engine/Platform.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

namespace {

struct PhaseReward {
  int type;
  const Good& good;
  std::string_view event;
};
// A phase's rewardType selects its row. A type without one, such as 4, leaves the phase's reward
// without a good, which claimMissionRewards() logs instead of paying.
constexpr PhaseReward kPhaseRewards[] = {{1, good::gem, "GemFromMission"},
                                         {2, good::material, "MissionRewardMaterial"},
                                         {3, good::money, "MissionRewardMoney"},
                                         {5, good::civilizationRes, "MissionRewardCivRes"},
                                         {6, good::timeSand, "MissionRewardTimeSand"}};

constexpr std::string_view kUntold = "untold";  // among the missions: points of which the server hasn't heard

std::string phaseName(size_t phase) { return "s" + std::to_string(phase + 1); }

}  // namespace

FieldView Missions::record(const MissionKind& kind) const {
  return FieldView(i_.d.db)["missions"][kind.key()];
}
FieldView Missions::settings() const { return FieldView(i_.d.db)["gameSettings"]["missionControl"]; }

// telling_ isn't zero while a tellServer() runs, so two never send the same entry at once. A
// running one also reaches entries added meanwhile, because it reads the queue anew after each
// answer.
void Missions::start() {
  if (telling_ == 0) i_.platform.game().start(tellServer());
}

void Missions::frame() {
  checkMissionFuncNum();
  checkNationMissionReward();
  if (!added_) return;
  // A donation of four resources is four deeds, and one line.
  Value points = *std::exchange(added_, std::nullopt);
  i_.shell.toast(i_.lng.getText("MissionPointsAdded", {getNumberText(points, i_.lng)}), "green");
  start();
}

bool Missions::isActive(const MissionKind& kind) const {
  FieldView policy = getCouncilPolicy(i_.d.db, kind.policy);
  return policy["status"] == 1 && policy["funcEnd"] >= i_.d.serverTime;
}

// With a new run everything begins anew; what was not collected of the last one is lost.
void Missions::checkMissionFuncNum() {
  for (const MissionKind& kind : kMissionKinds) {
    FieldView funcNum = getCouncilPolicy(i_.d.db, kind.policy)["funcNum"];
    // A policy without a funcNum changes nothing, so the record of the last run keeps its points
    // and can still be claimed from until another number appears.
    if (!funcNum || record(kind)["funcNum"] == funcNum) continue;
    putAt(i_.d.db, "missions.#",
          BSONObject{{"funcNum", funcNum},
                     {"curPoints", 0},
                     {"s1Claimed", false},
                     {"s2Claimed", false},
                     {"s3Claimed", false},
                     {"inc", 0}},
          kind.key());
    i_.sync.setMission();
  }
}

// --- Points

void Missions::count(const Worth& worth, const Done& done) {
  if (worth.points.empty()) return;
  // The setting is either points per unit or, with isPrice, the amount that one point costs: a
  // setting of 5 and an amount of 3 give 15 points, a price of 100 and an amount of 500 give 5.
  // With a price, an amount too small for a point adds nothing.
  Value setting = fieldAt(settings(), worth.points, done.of).GetNumber();
  if (!worth.isPrice) return addMissionPoints(safeMultiply(setting, done.amount));
  if (Value points = safeDivide(done.amount, setting); points > 0) addMissionPoints(points);
}

// They count only in the runs that are on now, whenever the server hears of them.
void Missions::addMissionPoints(Value points) {
  const std::map<std::string_view, std::string> kNames = {
      {"uuid", i_.d.uuid}, {"ubid", getUBID(i_)}, {"nation", i_.d.db["playerInfo"]["nation"].str()}};
  // One entry serves all active missions: each adds its flag, the id it is counted under and its
  // run number to the same points. The syncKey lets tellServer() recognise the entry after its
  // wait.
  BSONObject told{{"points", points}, {"syncKey", newGuid()}};
  bool isAdded = false;
  for (const MissionKind& kind : kMissionKinds) {
    if (!isActive(kind)) continue;
    isAdded = true;
    numberAt(i_.d.db, "missions.#.curPoints", kind.key()).IncNumber(points);
    told[kind.flag] = 1;
    told[kind.whose] = kNames.at(kind.whose);
    told[kind.key()] = record(kind)["funcNum"];
  }
  if (!isAdded) return;
  Field missions = i_.d.db["missions"];
  missions.AddField(kUntold, DataTree::arr());
  missions[kUntold].Add(told);
  added_ = safeAdd(added_.value_or(0), points);
  i_.sync.setMission();
}

// In their order, each until it is answered: by the next start, or from another device, if need be.
Routine Missions::tellServer() {
  Busy telling(telling_);
  while (FieldView untold = FieldView(i_.d.db)["missions"][kUntold][0]) {
    // The key is copied because the database can change during the wait below.
    const std::string key = untold["syncKey"].text();
    BSONObject points = untold;
    auto answer = co_await askQuietly(i_, service::uploadMissionPoints, std::move(points));
    if (!answer) co_return;
    Field left = i_.d.db["missions"][kUntold];
    // Only the entry that was answered may go. If the list has changed meanwhile, another could
    // stand first, and removing that one would lose points that the server was never told.
    if (left[0]["syncKey"] == key) left.RemoveAt(0);
    i_.sync.setMission();
  }
}

// --- Phases

std::array<Missions::Phase, 3> Missions::phases(const MissionKind& kind) const {
  std::array<Phase, 3> phases;
  // The run number scales the rewards: a rewardNumber of 50 at a ratio of 1.5 pays 75.
  double ratio = getMissionRewardRatio(record(kind)["funcNum"].GetNumber());
  for (size_t n = 0; n < phases.size(); ++n) {
    FieldView phase = settings()[kind.key()][phaseName(n)];
    Value amount = roundEven(static_cast<double>(phase["rewardNumber"].GetNumber()) * ratio);
    auto reward = std::ranges::find(kPhaseRewards, phase["rewardType"].GetNumber(), &PhaseReward::type);
    if (reward != std::end(kPhaseRewards)) phases[n].reward = {&reward->good, "", amount};
    // A phase that the settings lack is never reached, whatever the points.
    phases[n].isReached = phase && getMissionPoints(kind) >= phase["neededPoints"].GetNumber();
    phases[n].isClaimed = record(kind)[phaseName(n) + "Claimed"].b();
  }
  return phases;
}

// Each phase fills a third of the range, however many points it needs. With 100, 300 and 600
// needed, 200 points lie in the second phase: 0.333 + (200 - 100) / (300 - 100) * 0.333 = 0.4995.
// Above 600 the result is 1.
double Missions::getMissionProcess(const MissionKind& kind) const {
  constexpr double kThird = 0.333;
  constexpr std::array kBegins{0.0, kThird, 0.667};
  Value points = getMissionPoints(kind), from = 0;
  for (size_t n = 0; n < kBegins.size(); ++n) {
    Value to = settings()[kind.key()][phaseName(n)]["neededPoints"].GetNumber();
    if (points <= to && points >= 0)
      return kBegins[n] +
             safeDivide(static_cast<double>(points - from), static_cast<double>(to - from)) * kThird;
    from = to;
  }
  return 1;
}

bool Missions::isMissionClaimable(const MissionKind& kind) const {
  return std::ranges::any_of(phases(kind),
                             [](const Phase& phase) { return phase.isReached && !phase.isClaimed; });
}

void Missions::claimMissionRewards(const MissionKind& kind) {
  if (!isMissionClaimable(kind)) return;
  auto due = phases(kind);
  std::vector<Lot> rewards;
  for (size_t n = 0; n < due.size(); ++n) {
    if (!due[n].isReached || due[n].isClaimed) continue;
    // Marked before the payment below, so a second call finds nothing left to claim.
    i_.d.db["missions"][kind.key()][phaseName(n) + "Claimed"] = true;
    const Lot& reward = due[n].reward;
    if (!reward.good) {
      i_.platform.log.fail("unknown case @getMissionRewardByType");
      continue;
    }
    rewards.push_back(reward);
    // Comparing addresses works because phases() took the pointer from this same table, so a row
    // is found for each reward that gets here.
    auto row =
        std::ranges::find(kPhaseRewards, reward.good, [](const PhaseReward& one) { return &one.good; });
    i_.analytics.event(row->event, "", "", reward.amount);
  }
  i_.sync.setMission();
  i_.goods.gain(rewards, "mission");
  i_.d.syncLocalDB();
}

// --- The nations' mission

// The council's record names the three best nations, each with a token of that result, and which run it was. Who lives
// there gets a message with his share, once for each token. No server has that message: until it is collected or thrown
// away, a device that lacks it writes it again.
void Missions::checkNationMissionReward() {
  FieldView player = i_.d.db, playerInfo = player["playerInfo"],
            result = player["councils"]["current"]["policies"]["nationMission"];
  std::string nation = playerInfo["nation"].str();
  FieldView token = result[nation + "Token"];
  // This is asked every frame, so the usual cases leave early: no nation, no token for it, or a
  // token that is already settled.
  if (nation.empty() || !token || playerInfo["activeNationToken"] == token) return;
  if (getMessageByUMID(i_, token.text())) return;
  // An older result again, because the server's owner has restored a copy. The key of its letter will not last.
  if (playerInfo["syncKeys"].HasField(token.text())) {
    i_.d.db["playerInfo"]["activeNationToken"] = token;
    return;
  }
  const Value run = result["funcNum"].GetNumber(record(kNationMission)["funcNum"].GetNumber());
  constexpr const char* kPlaces[] = {"1st", "2nd", "3rd"};
  for (int place = 1; place <= 3; ++place) {
    if (result[std::to_string(place)] != nation) continue;
    BSONObject rewards = BSONObject::obj();
    for (const Lot& lot :
         getMissionPrize(kNationMission, player["gameSettings"]["constControl"], place, run)) {
      rewards[lot.good->name] = lot.amount;
      i_.analytics.event("MissionRewardNationGem", "", "", lot.amount);
    }
    std::string words = i_.lng.getText(std::string("NationMission") + kPlaces[place - 1],
                                       {getRedText(i_.lng.getText(nation))});
    // With the token as its umid, getMessageByUMID() finds this message in the next frame, which
    // keeps it from being written twice.
    fileMessage(i_, BSONObject{{"msgType", kNationMission.name},
                               {"timeStamp", i_.d.serverTime},
                               {"umid", token},
                               {"msg", words},
                               {"status", 0},
                               {"confirmReceieved", true},
                               {"rewardClaimed", false},
                               {"title", i_.lng.getText("NationMissionLine")},
                               {"rewards", rewards}});
    i_.shell.toast(words, "green");
    i_.d.syncLocalDB();
    return;
  }
}
