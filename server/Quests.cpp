// The missions of the councils. One runs for a day in its nation; the server adds up who has earned most
// there, and pays the best when it ends. A mission that was begun again is the next run: it pays more, and
// counts anew.
#include "core/Council.h"
#include "core/MissionKind.h"
#include "core/Path.h"
#include "server/Brotherhoods.h"
#include "server/Call.h"
#include "server/Councils.h"
#include "server/Features.h"
#include "server/Mail.h"
#include "server/Once.h"
#include "server/RankRow.h"
#include "server/Versions.h"

namespace {

constexpr size_t kMostPlaces = 100;

// {"runs": {"FR": {"policy4": {"run": 2, "until": ..., "points": {UUID: 25}}}}, "nations": {"FR": 25}}
constexpr std::string_view kMissions = "missions";

using councils::nationOf;

// --- Who leads

struct Place {
  std::string id;
  Value score = 0;
};

FieldView runOf(Realm& realm, const std::string& nation, const MissionKind& kind) {
  return realm.store.read(kMissions)["runs"][nation][kind.key()];
}

// Of nations their last results count, whenever each had its mission.
std::vector<Place> ranking(Realm& realm, const std::string& nation, const MissionKind& kind) {
  std::vector<Place> places;
  for (auto [id, score] : &kind == &kNationMission ? realm.store.read(kMissions)["nations"]
                                                   : runOf(realm, nation, kind)["points"])
    if (score > 0 && (&kind != &kSoloMission || realm.players.isThere(id)))
      places.push_back({id, score.GetNumber()});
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

// --- The end of a run

void sendPrize(Realm& realm, FieldView constControl, const MissionKind& kind, const std::string& uuid,
               Value rank, Value run) {
  BSONObject message{{"msgType", kind.name}, {"rank", rank}, {"rewards", DataTree::obj()}};
  for (const Lot& lot : getMissionPrize(kind, constControl, rank, run)) {
    message["rewards"][lot.good->name] = lot.amount;
    if (&kind == &kBroMission) message[std::string(lot.good->name) + "Rewards"] = lot.amount;
  }
  if (message["rewards"].Count() > 0) sendMessage(realm, uuid, std::move(message));
}

void payBrotherhoods(Realm& realm, FieldView constControl, const std::vector<Place>& places, Value run) {
  for (const std::string& uuid : realm.players.all()) {
    std::string ubid = realm.store.read(record::player, uuid)["interact"]["ubid"].str();
    auto place = std::ranges::find(places, ubid, &Place::id);
    if (place != places.end())
      sendPrize(realm, constControl, kBroMission, uuid, place - places.begin() + 1, run);
  }
}

// The players' devices write the message themselves.
BSONObject nameNations(const std::vector<Place>& places, Value run) {
  BSONObject result{{"funcNum", run}};
  for (size_t n = 0; n < std::min<size_t>(3, places.size()); ++n) {
    result[std::to_string(n + 1)] = places[n].id;
    result[places[n].id + "Token"] = newGuid();
  }
  return result;
}

void end(Realm& realm, const std::string& nation, const MissionKind& kind) {
  std::vector<Place> places = ranking(realm, nation, kind);
  Value run = runOf(realm, nation, kind)["run"].GetNumber();
  realm.store.change(kMissions)["runs"][nation].RemoveField(kind.key());
  if (&kind == &kNationMission) return councils::setNationMission(realm, nation, nameNations(places, run));
  const BSONObject settings = gameSettings(realm);
  FieldView constControl = settings["constControl"];
  if (&kind == &kBroMission) return payBrotherhoods(realm, constControl, places, run);
  for (size_t n = 0; n < places.size(); ++n)
    sendPrize(realm, constControl, kind, places[n].id, whole<Value>(n + 1), run);
}

// Many letters take long to write: with each request go those of its own nation and of one other, so that no prize
// waits for a nation in which nobody plays. Nations compete with each other, and so theirs all end at once.
void endWhatIsOver(Realm& realm, std::string_view own) {
  std::vector<std::pair<std::string, const MissionKind*>> over;
  std::string other;
  for (auto [nation, missions] : realm.store.read(kMissions)["runs"]) {
    for (const MissionKind& kind : kMissionKinds) {
      FieldView run = missions[kind.key()];
      if (!run || run["until"] >= realm.time.now()) continue;
      if (&kind != &kNationMission && nation != own) {
        if (other.empty()) other = nation;
        if (nation != other) continue;
      }
      over.emplace_back(nation, &kind);
    }
  }
  for (const auto& [nation, kind] : over) end(realm, nation, *kind);
}

// Begins what the council of that nation has enacted.
void goOn(Realm& realm, const std::string& nation) {
  endWhatIsOver(realm, nation);
  BSONObject known{{"councils", councils::shown(realm, nation)}};
  for (const MissionKind& kind : kMissionKinds) {
    FieldView policy = getCouncilPolicy(known, kind.policy), last = runOf(realm, nation, kind);
    if (!getCouncilMissionStatus(known, kind.policy, realm.time.now()) ||
        last["run"] == policy["funcNum"].GetNumber())
      continue;
    if (last) end(realm, nation, kind);
    Field missions = realm.store.change(kMissions);
    putAt(missions, "runs.#." + kind.key(),
          BSONObject{{"run", policy["funcNum"]}, {"until", policy["funcEnd"]}, {"points", DataTree::obj()}},
          nation);
    if (&kind == &kNationMission) putAt(missions, "nations.#", 0, nation);
  }
}

// --- Requests

BSONObject getMissionRanks(Call& call) {
  std::string nation = nationOf(call);
  goOn(call.realm, nation);
  BSONObject answer = success();
  for (const MissionKind& kind : kMissionKinds) {
    answer[kind.ranks] = DataTree::arr();
    for (const Place& place : ranking(call.realm, nation, kind))
      answer[kind.ranks].Add(rowOf(call.realm, kind, place));
  }
  return answer;
}

// Whose points they are; empty: nobody's here.
std::string whose(Call& call, const std::string& nation, const MissionKind& kind) {
  if (&kind == &kNationMission) return nation;
  if (&kind == &kSoloMission) return call.uuid;
  std::string ubid = brotherhoods::of(call.realm, call.uuid);
  return brotherhoods::nameOf(call.realm, ubid)["brotherhoodNation"] == nation ? ubid : "";
}

// Only the server knows for whom points count: the device says in which missions, and in which run of each they were
// earned. It can have been without a line for long.
BSONObject uploadMissionPoints(Call& call) {
  std::string nation = nationOf(call);
  goOn(call.realm, nation);
  FieldView told = call.body["missionPoints"];
  if (told["points"] < 1) return success();
  Field missions = call.realm.store.change(kMissions);
  for (const MissionKind& kind : kMissionKinds) {
    Field run = missions["runs"][nation][kind.key()];
    std::string id = whose(call, nation, kind);
    if (told[kind.flag] != 1 || id.empty() || !run) continue;
    const Value now = run["run"].GetNumber();
    if (told[kind.key()].GetNumber(now) != now) continue;
    Field points = numberAt(&kind == &kNationMission ? missions["nations"] : run["points"], "#", id);
    points.SetNumber(std::max<Value>(0, safeAdd(points.GetNumber(), told["points"].GetNumber())));
  }
  return success();
}

std::string begin(Realm& realm, std::string_view number) {
  auto kind = std::ranges::find(kMissionKinds, number,
                                [](const MissionKind& one) { return std::to_string(one.policy); });
  if (kind == kMissionKinds.end()) return "mission 4, mission 8 or mission 14";
  councils::enactEverywhere(realm, kind->policy);
  return "The " + std::string(kind->name) +
         " has begun in all nations. It ends in a day, or with the next election";
}

}  // namespace

void addQuests(Realm& realm) {
  realm.services[service::uploadMissionPoints.name] = once(service::uploadMissionPoints, uploadMissionPoints);
  realm.services[service::getMissionRanks.name] = getMissionRanks;
  realm.heartbeatDues.push_back([](Call& call) { goOn(call.realm, nationOf(call)); });
  realm.console.add("mission",
                    "mission 4, mission 8, mission 14: the councils of all nations begin a mission",
                    [&realm](std::string_view number) { return begin(realm, number); });
}
