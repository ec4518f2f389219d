/*
 * Keeps the councils of all nations in one record and works out what has happened to them when
 * somebody asks. shown, payRespect, donate and enact first call goOn, which holds due elections,
 * begins a new term, takes up policies enacted everywhere and lets a leading guard decide. elect
 * adds a term to the shared list, and each nation's council notices by comparing its own term
 * number with the length of that list. The seats shown are worked out anew each time from the last
 * term, so a brotherhood that has ended or changed nation drops out by itself.
 */
#include "server/Councils.h"

#include "core/Council.h"
#include "core/Scores.h"
#include "server/Brotherhoods.h"
#include "server/Call.h"
#include "server/Guards.h"
#include "server/Nation.h"

namespace {

// {"nextElection": ..., "terms": [{"begins": ..., "seats": {"FR": [...]}}],
//  "enacted": {"policy4": when, everywhere},
//  "nations": {"FR": what its council was given and has decided in this term}}
// Seats hold players' brotherhoods alone, and a council begins when somebody of its nation first asks.
// "terms" tells who was elected; a seat counts while its brotherhood is there and of that nation.
constexpr std::string_view kCouncils = "councils";

constexpr Value kTerm = 7 * kDay;

FieldView councilOf(Realm& realm, std::string_view nation) {
  return realm.store.read(kCouncils)["nations"][nation];
}
// Makes the nation's entry if it is missing. This relies on AddField leaving a field that is there
// as it is.
Field changeCouncil(Realm& realm, std::string_view nation) {
  Field councils = realm.store.change(kCouncils);
  councils.AddField("nations", DataTree::obj());
  councils["nations"].AddField(nation, DataTree::obj());
  return councils["nations"][nation];
}

std::string keyOf(int policy) { return "policy" + std::to_string(policy); }

// Who a brotherhood is now, and who leads it: it is of his nation. Nothing: it has ended.
BSONObject infoOf(Realm& realm, const std::string& ubid) {
  // The nation of the president replaces the one from nameOf, and seatsOf compares exactly this
  // one: if he changes nation, the seat is lost.
  FieldView record = realm.store.read(record::brotherhood, ubid);
  if (!record["brotherhoodName"]) return {};
  BSONObject info = brotherhoods::nameOf(realm, ubid);
  for (FieldView member : record["members"]) {
    if (member["president"] != 1) continue;
    FieldView leader = realm.store.read(record::player, member.key())["playerInfo"];
    info["president"] = leader["username"];
    info["brotherhoodNation"] = leader["nation"];
  }
  return info;
}

// Built from the tables in the same shape as an elected seat, so that callers can treat both
// alike.
BSONObject guardSeat(Realm& realm, std::string_view nation) {
  Guards guards(realm.tables["cities/citiesHash"], realm.tables["cities/countryCapitalMap"],
                realm.tables["madeOpponents"]);
  BSONObject leader = guards.army(std::string(nation))["data"], info = leader["brotherhood"];
  info["president"] = leader["username"];
  if (leader["governorOf"]) info["governorOf"] = leader["governorOf"];
  return {{"ubid", Guards::ubid(nation)}, {"brotherhoodInfo", info}};
}

// As they are filled now. Without an election there are none.
BSONObject seatsOf(Realm& realm, std::string_view nation) {
  FieldView terms = realm.store.read(kCouncils)["terms"];
  BSONObject seats = BSONObject::arr();
  if (terms.Count() == 0) return seats;
  for (FieldView seat : terms[terms.Count() - 1]["seats"][nation])
    if (infoOf(realm, seat["ubid"].text())["brotherhoodNation"] == nation) seats.Add(seat);
  // The guard comes last, so after the first election there is always a seat; with no brotherhood
  // left, the guard has the first.
  seats.Add(guardSeat(realm, nation));
  // Ranks are given after the gaps are closed: if one of four elected brotherhoods is gone, the
  // others have 1 to 3 and the guard 4.
  for (Value n = 0; n < seats.Count(); ++n) seats[n]["rank"] = n + 1;
  return seats;
}

// What a council has decided ends with its term.
Value electionAfter(Realm& realm, Value time) {
  // Goes back from the next election to the one that ends the term of the given time, which may be
  // long past. With the next on day 15, day 3 gives 8. Day 8 itself gives 15, as an election's
  // moment belongs to the new term.
  Value election = realm.store.read(kCouncils)["nextElection"].GetNumber();
  while (election - kTerm > time) election -= kTerm;
  return election;
}

// A mission that is begun again is its next run.
void enactAt(Realm& realm, std::string_view nation, int policy, Value time) {
  Field policies = changeCouncil(realm, nation)["policies"];
  // An entry that is there is kept, since funcNum is counted on from it below.
  policies.AddField(keyOf(policy), DataTree::obj());
  Field own = policies[keyOf(policy)];
  own["status"] = 1;
  own["funcStart"] = time;
  own["funcEnd"] = electionAfter(realm, time);
  if (!isMissionPolicy(policy)) return;
  // A mission lasts a day, or less if the election comes sooner.
  own["funcEnd"] = std::min(own["funcEnd"].GetNumber(), time + kDay);
  own["funcNum"] = own["funcNum"].GetNumber() + 1;
}

// Which run each mission has come to outlasts elections.
void beginTerm(Realm& realm, std::string_view nation, FieldView terms) {
  // Taken before "policies" is emptied, because the old runs are read from it at the end.
  BSONObject before = councilOf(realm, nation);
  Field council = changeCouncil(realm, nation);
  // goOn compares this with the number of terms to see whether a new one has begun.
  council["term"] = terms.Count();
  council["respect"] = 0;
  council["civPoints"] = DataTree::obj();
  council["policies"] = DataTree::obj();
  // Counts from the start of the term, not from the first question in it, so a guard catches up on
  // the days between.
  council["guardDecides"] = terms[terms.Count() - 1]["begins"].GetNumber();
  // Only missions have a funcNum. Keeping funcStart as well stops goOn from taking an old entry of
  // "enacted" for a new run.
  for (auto [key, policy] : FieldView(before)["policies"])
    if (policy["funcNum"])
      council["policies"][key] =
          BSONObject{{"status", 0}, {"funcNum", policy["funcNum"]}, {"funcStart", policy["funcStart"]}};
}

// A guard that leads enacts the next policy each day, from the one on which it was first seen to lead.
void decideForGuard(Realm& realm, std::string_view nation) {
  if (!councilOf(realm, nation)["guardDecides"])
    changeCouncil(realm, nation)["guardDecides"] = realm.time.now();
  // The lowest policy not enacted in this term, or kPolicies + 1 if there is none left.
  auto next = [&] {
    int policy = 1;
    while (policy <= kPolicies && councilOf(realm, nation)["policies"][keyOf(policy)]["status"] == 1)
      ++policy;
    return policy;
  };
  // Catches up day by day, each policy dated to its own day. If the guard was to decide on day 0
  // and somebody asks on day 2.5, three policies are enacted, for days 0, 1 and 2, and the next is
  // due on day 3.
  while (true) {
    Value when = councilOf(realm, nation)["guardDecides"].GetNumber();
    int policy = next();
    if (when > realm.time.now() || policy > kPolicies) return;
    enactAt(realm, nation, policy, when);
    changeCouncil(realm, nation)["guardDecides"] = when + kDay;
  }
}

// Brings a council up to now. The order matters: elections may add a term, a new term clears the
// policies, and only then may policies be enacted in it. If several terms went by unasked, only
// the latest is begun.
void goOn(Realm& realm, std::string_view nation) {
  worldWar(realm);  // and its elections
  FieldView terms = realm.store.read(kCouncils)["terms"];
  FieldView council = councilOf(realm, nation);
  if (!council || council["term"] != terms.Count()) beginTerm(realm, nation, terms);
  for (auto [key, when] : realm.store.read(kCouncils)["enacted"])
    if (when > councilOf(realm, nation)["policies"][key]["funcStart"].GetNumber())
      enactAt(realm, nation, policyNumber(key), when.GetNumber());
  const BSONObject first = seatsOf(realm, nation)[0];
  if (Guards::isGuard(first["ubid"].str()))
    decideForGuard(realm, nation);
  else if (councilOf(realm, nation)["guardDecides"])
    changeCouncil(realm, nation).RemoveField("guardDecides");
}

// The table tells what each one needs and does.
BSONObject policiesOf(Realm& realm, FieldView council) {
  BSONObject policies = BSONObject::obj();
  std::string strongest;
  for (int policy = 1; policy <= kPolicies; ++policy) {
    std::string key = keyOf(policy);
    policies[key] = DataTree::obj();
    // The council's part comes second, so its values replace those of the table where both have a
    // name.
    for (FieldView part : {realm.tables["policies"][key], council["policies"][key]})
      for (auto [name, value] : part) policies[key][name] = value;
    // Policies are gone through in rising order, so the active war policy with the highest number
    // stays.
    if (isWarPolicy(policy) && policies[key]["status"] == 1) strongest = key;
  }
  policies["activeBuffPolicy"] = strongest;
  policies["nationMission"] = DataTree::obj();
  if (FieldView result = council["nationMission"]) policies["nationMission"] = result;
  return policies;
}

}  // namespace

namespace councils {

std::string nationOf(const Call& call) { return call.player()["playerInfo"]["nation"].text(); }

std::optional<Value> dueElection(Realm& realm) {
  Value now = realm.time.now();
  FieldView next = realm.store.read(kCouncils)["nextElection"];
  if (!next) realm.store.change(kCouncils)["nextElection"] = now + kDay;
  if (!next || next > now) return {};
  // Elections that were missed are skipped, but the rhythm is kept: with one due on day 1 and now
  // day 16, it is 16 - 15 % 7 = 15.
  return now - (now - next.GetNumber()) % kTerm;
}

// Goes through the brotherhoods by score and fills up to four seats for each nation. Guards, those
// without points and those that have ended get none. The term is added even if no seat was filled,
// since the councils count terms.
void elect(Realm& realm, Value time, FieldView brotherhoods) {
  constexpr int kSeats = 4;
  BSONObject seats = BSONObject::obj();
  for (FieldView one : byScore(brotherhoods)) {
    if (one["score"] <= 0 || Guards::isGuard(one.key())) continue;
    BSONObject info = infoOf(realm, one.key());
    if (!info) continue;
    std::string nation = info["brotherhoodNation"].text();
    seats.AddField(nation, DataTree::arr());
    if (seats[nation].Count() < kSeats)
      seats[nation].Add(BSONObject{{"ubid", one.key()}, {"brotherhoodInfo", info}});
  }
  Field councils = realm.store.change(kCouncils);
  councils.AddField("terms", DataTree::arr());
  councils["terms"].Add(BSONObject{{"begins", time}, {"seats", seats}});
  // Reckoned from the election's own moment and not from the clock, so a late one doesn't shift
  // those that follow.
  councils["nextElection"] = time + kTerm;
}

BSONObject shown(Realm& realm, std::string_view nation) {
  // Ends here for an unknown nation, before goOn could make a record for it.
  if (!realm.tables["cities/countryCapitalMap"][nation]) return {};
  goOn(realm, nation);
  FieldView all = realm.store.read(kCouncils), terms = all["terms"], council = councilOf(realm, nation);
  BSONObject policies = policiesOf(realm, council), seats = seatsOf(realm, nation);
  // Which run the active war policy has come to is its strength: a second run gives each seat a
  // buff of 200.
  Value strength = policies[policies["activeBuffPolicy"].str()]["funcNum"].GetNumber(), civPoints = 0;
  for (Field seat : seats) {
    seat["civPoints"] = council["civPoints"][seat["ubid"].str()].GetNumber();
    seat["buff"] = 100 * strength;
    // Name and leader as they are today; a seat for which infoOf finds nothing, as for a guard,
    // keeps what it has.
    if (BSONObject info = infoOf(realm, seat["ubid"].text())) seat["brotherhoodInfo"] = info;
  }
  // Adds up all gifts of the term, also from brotherhoods that have lost their seat since.
  for (FieldView given : council["civPoints"]) civPoints = safeAdd(civPoints, given.GetNumber());
  BSONObject history = BSONObject::arr();
  // Stops before the last term, which is the current one. Where a nation had nobody elected, its
  // guard led.
  for (Value n = 0; n + 1 < terms.Count(); ++n) {  // only who led is shown
    FieldView elected = terms[n]["seats"][nation][0];
    BSONObject leader = elected ? BSONObject(elected) : guardSeat(realm, nation);
    leader["rank"] = 1;
    history.Add(BSONObject::arr({leader}));
  }
  return {{"nextElection", all["nextElection"]},
          {"current", BSONObject{{"brotherhoods", seats},
                                 {"civPoints", civPoints},
                                 {"respect", council["respect"]},
                                 {"shopBuff", 0},
                                 {"policies", policies}}},
          {"history", history}};
}

void payRespect(Realm& realm, std::string_view nation) {
  // Comes first, or the respect would be counted in a term that is over and lost when the next
  // begins.
  goOn(realm, nation);
  changeCouncil(realm, nation)["respect"].IncNumber(1);
}

void donate(Realm& realm, std::string_view nation, const std::string& ubid, Value civilizationRes) {
  goOn(realm, nation);
  Field points = changeCouncil(realm, nation)["civPoints"];
  // A first gift starts from 0; later ones are added to it.
  points.AddField(ubid, 0);
  points[ubid].IncNumber(civilizationRes);
}

void enact(Realm& realm, std::string_view nation, int policy) {
  goOn(realm, nation);
  enactAt(realm, nation, policy, realm.time.now());
}

// Only notes the moment. Each council enacts the policy in goOn when somebody of its nation next
// asks, dated to this moment.
void enactEverywhere(Realm& realm, int policy) {
  Field councils = realm.store.change(kCouncils);
  councils.AddField("enacted", DataTree::obj());
  councils["enacted"][keyOf(policy)] = realm.time.now();
}

// beginTerm leaves this field alone, so a result stays through elections until the next replaces
// it.
void setNationMission(Realm& realm, std::string_view nation, const BSONObject& result) {
  changeCouncil(realm, nation)["nationMission"] = result;
}

}  // namespace councils
