// The missions of the councils. One runs for a day and in all nations alike; the server adds up who has earned most,
// and pays the best when it ends. A mission that was begun again is the next run: it pays more, and counts anew.
#include "core/MissionKind.h"
#include "core/Path.h"
#include "server/Brotherhoods.h"
#include "server/Call.h"
#include "server/Features.h"
#include "server/Mail.h"
#include "server/RankRow.h"
#include "server/Versions.h"

namespace {

constexpr Value kDay = 86'400'000;
constexpr size_t kMostPlaces = 100;

// {"policies": what players see of it, "points": {"policy4": {UUID: 25}}, "told": {UUID: the last key}}
constexpr std::string_view kMissions = "missions";

FieldView policyOf(Realm& realm, const MissionKind& kind) {
  return realm.store.read(kMissions)["policies"][kind.key()];
}

bool isRunning(Realm& realm, const MissionKind& kind) {
  FieldView policy = policyOf(realm, kind);
  return policy["status"] == 1 && policy["funcEnd"] >= realm.time.now();
}

// --- Who leads

struct Place {
  std::string id;
  Value score = 0;
};

std::vector<Place> ranking(Realm& realm, const MissionKind& kind) {
  std::vector<Place> places;
  for (auto [id, score] : realm.store.read(kMissions)["points"][kind.key()])
    if (score > 0) places.push_back({id, score.GetNumber()});
  std::ranges::stable_sort(places, std::greater(), &Place::score);
  if (places.size() > kMostPlaces) places.resize(kMostPlaces);
  return places;
}

BSONObject rowOf(Realm& realm, const MissionKind& kind, const Place& place) {
  if (&kind == &kNationMission) return {{"nation", place.id}, {"score", place.score}};
  if (&kind == &kBroMission) {
    BSONObject row = brotherhoods::nameOf(realm, place.id);
    row["score"] = place.score;
    return row;
  }
  return rankRow(realm, realm.store.read(record::player, place.id), "score", place.score);
}

BSONObject getMissionRanks(Call& call) {
  BSONObject answer = success();
  for (const MissionKind& kind : kMissionKinds) {
    answer[kind.ranks] = DataTree::arr();
    for (const Place& place : ranking(call.realm, kind))
      answer[kind.ranks].Add(rowOf(call.realm, kind, place));
  }
  return answer;
}

// --- The end of a run

void sendPrize(Realm& realm, const MissionKind& kind, const std::string& uuid, Value rank) {
  Value run = policyOf(realm, kind)["funcNum"].GetNumber();
  BSONObject message{{"msgType", kind.name}, {"rank", rank}, {"rewards", DataTree::obj()}};
  for (const Lot& lot : getMissionPrize(kind, gameSettings(realm)["constControl"], rank, run)) {
    message["rewards"][lot.good->name] = lot.amount;
    if (&kind == &kBroMission) message[std::string(lot.good->name) + "Rewards"] = lot.amount;
  }
  if (message["rewards"].Count() > 0) sendMessage(realm, uuid, std::move(message));
}

void payBrotherhoods(Realm& realm, const std::vector<Place>& places) {
  for (const std::string& uuid : realm.store.ids(record::player)) {
    std::string ubid = realm.store.read(record::player, uuid)["interact"]["ubid"].str();
    auto place = std::ranges::find(places, ubid, &Place::id);
    if (place != places.end()) sendPrize(realm, kBroMission, uuid, place - places.begin() + 1);
  }
}

// The players' devices write the message themselves.
void nameNations(Realm& realm, const std::vector<Place>& places) {
  BSONObject result = BSONObject::obj();
  for (size_t n = 0; n < std::min<size_t>(3, places.size()); ++n) {
    result[std::to_string(n + 1)] = places[n].id;
    result[places[n].id + "Token"] = newGuid();
  }
  realm.store.change(kMissions)["policies"]["nationMission"] = result;
}

void end(Realm& realm, const MissionKind& kind) {
  std::vector<Place> places = ranking(realm, kind);
  Field missions = realm.store.change(kMissions);
  missions["policies"][kind.key()]["status"] = 0;
  missions["points"].RemoveField(kind.key());
  if (&kind == &kNationMission) return nameNations(realm, places);
  if (&kind == &kBroMission) return payBrotherhoods(realm, places);
  for (size_t n = 0; n < places.size(); ++n) sendPrize(realm, kind, places[n].id, whole<Value>(n + 1));
}

void endWhatIsOver(Realm& realm) {
  for (const MissionKind& kind : kMissionKinds)
    if (policyOf(realm, kind)["status"] == 1 && !isRunning(realm, kind)) end(realm, kind);
}

// --- A run

std::string begin(Realm& realm, std::string_view number) {
  auto kind = std::ranges::find(kMissionKinds, number,
                                [](const MissionKind& one) { return std::to_string(one.policy); });
  if (kind == kMissionKinds.end()) return "mission 4, mission 8 or mission 14";
  if (policyOf(realm, *kind)["status"] == 1) end(realm, *kind);
  Value now = realm.time.now(), run = policyOf(realm, *kind)["funcNum"].GetNumber() + 1;
  putAt(realm.store.change(kMissions), "policies.#",
        BSONObject{{"status", 1}, {"funcNum", run}, {"funcStart", now}, {"funcEnd", now + kDay}},
        kind->key());
  return "Run " + std::to_string(run) + " of the " + std::string(kind->name) + " has begun. It ends in a day";
}

// Only the server knows for whom points count: the device says in which missions.
BSONObject uploadMissionPoints(Call& call) {
  endWhatIsOver(call.realm);
  FieldView told = call.body["missionPoints"], player = call.player();
  Field missions = call.realm.store.change(kMissions);
  std::string key = told["syncKey"].text();
  if (!key.empty() && missions["told"][call.uuid] == key) return success();  // the answer was lost
  putAt(missions, "told.#", key, call.uuid);
  for (const MissionKind& kind : kMissionKinds) {
    std::string whose = &kind == &kSoloMission  ? call.uuid
                        : &kind == &kBroMission ? player["interact"]["ubid"].str()
                                                : player["playerInfo"]["nation"].str();
    if (told[kind.flag] != 1 || whose.empty() || !isRunning(call.realm, kind)) continue;
    missions.AddField("points", DataTree::obj());
    Field points = numberAt(missions["points"], kind.key() + ".#", whose);
    points.SetNumber(std::max<Value>(0, safeAdd(points.GetNumber(), told["points"].GetNumber())));
  }
  return success();
}

}  // namespace

void addQuests(Realm& realm) {
  realm.services[service::uploadMissionPoints.name] = uploadMissionPoints;
  realm.services[service::getMissionRanks.name] = getMissionRanks;
  realm.heartbeatParts.push_back([](Call& call, Field answer) {
    endWhatIsOver(call.realm);
    if (FieldView policies = call.realm.store.read(kMissions)["policies"])
      answer["councilUpdate"] = BSONObject{{"current", BSONObject{{"policies", policies}}}};
  });
  realm.console.add("mission",
                    "mission 4, mission 8, mission 14: the councils of all nations begin a mission",
                    [&realm](std::string_view number) { return begin(realm, number); });
}
