/*
 * Leads the wars of brotherhoods from the search to the rewards. search pairs a brotherhood with
 * one that waits, or lets it wait; playOn, called again as time passes, then brings in a made
 * opponent, fights that one's attacks, counts the battles that are over and settles at the end. A
 * made opponent has no record of its own but lives in war.made of the one it fights, which is why
 * helpers take a Field of either kind. A member's attack needs offer before find, and count after
 * the fight. Points wait in war.due until their battles are over.
 */
#include "server/BroWars.h"

#include "combat/Army.h"
#include "combat/Offer.h"
#include "core/BroRecord.h"
#include "core/BroWar.h"
#include "core/Path.h"
#include "core/Units.h"
#include "server/Attacks.h"
#include "server/Brotherhoods.h"
#include "server/MadeBrotherhoods.h"
#include "server/MadeOpponents.h"
#include "server/Mail.h"
#include "server/Offers.h"

namespace wars {

namespace {

// How long a search waits for a real opponent before one is made.
constexpr Value kPatience = kMinute;
constexpr int kAttacks = 3, kOffered = 5, kReports = 20;

struct Rewards {
  Value money, material, civRes;
};
constexpr Rewards kVictory{5000, 5000, 200}, kTie{2500, 2500, 0}, kDefeat{0, 0, 0};  // for each member

Field opponent(Realm& realm, Field brotherhood) {
  Field war = brotherhood["war"];
  return war["made"] ? war["made"] : brotherhoods::change(realm, war["with"].text());
}

// --- It begins

void enter(Field brotherhood, const BSONObject& war, Value now) {
  brotherhood["war"] = war;
  brotherhood["warStatus"] = broWar::atWar;
  brotherhood["warUntil"] = now + kDay + broWar::kLastMinutes;
  brotherhood["proPoints"] = 0;
  for (Field member : brotherhood["members"]) {
    member["warPoints"] = 0;
    member["chanceLeft"] = kAttacks;
    member.RemoveField("warBlock");
  }
}

// Each of its members uses his attacks at some time of the day.
BSONObject drawAttacks(Random& random, FieldView made, Value now) {
  std::vector<std::pair<Value, std::string>> all;
  for (FieldView member : made["members"])
    for (int n = 0; n < kAttacks; ++n) all.emplace_back(now + random.below(kDay), member.key());
  // playOn looks at the front alone, so the earliest has to stand there. Ten members give 30
  // entries.
  std::ranges::sort(all);
  BSONObject attacks = BSONObject::arr();
  for (const auto& [time, id] : all) attacks.Add(BSONObject{{"time", time}, {"id", id}});
  return attacks;
}

void beginAgainstMade(Realm& realm, const std::string& ubid) {
  Value now = realm.time.now();
  Field record = brotherhoods::change(realm, ubid);
  BSONObject made = makeBrotherhood(realm, record);
  // The made side enters first, because it is then put into the record's war as it stands. The new
  // war also replaces the one with since, which ends the waiting.
  enter(made, BSONObject{{"with", ubid}}, now);
  enter(record,
        BSONObject{{"with", made["ubid"]}, {"made", made}, {"attacks", drawAttacks(realm.random, made, now)}},
        now);
}

Value honorOf(Realm& realm, const std::string& ubid) {
  return brotherhoods::shown(realm, ubid)["gloryMedals"].GetNumber();
}

// --- Attacks

// What a battle brings to a member counts when it is over: sooner, it would tell how it ends.
struct Outcome {
  Value points, honor;  // the honor of real players counts elsewhere
};

void countLater(Field brotherhood, std::string_view id, FieldView report, const Outcome& outcome) {
  Field war = brotherhood["war"];
  war.AddField("due", DataTree::arr());
  war["due"].Add(BSONObject{
      {"time", report["validTimestamp"]}, {"id", id}, {"points", outcome.points}, {"honor", outcome.honor}});
}

void add(Field number, Value change) { number.SetNumber(number.GetNumber() + change); }  // below 0 too

void countDue(Field brotherhood, Value now) {
  Field all = brotherhood["war"]["due"], members = brotherhood["members"];
  // From the back, because RemoveAt moves up what follows. With times 5, 12 and 9 at 10, the
  // entries of 9 and 5 are counted and 12 stays.
  for (Value n = all.Count(); n-- > 0;) {
    if (all[n]["time"] > now) continue;
    const BSONObject due = all[n];
    all.RemoveAt(n);
    const Value points = due["points"].GetNumber();
    // The brotherhood keeps the points even if the one who won them has left since.
    add(numberAt(brotherhood, "proPoints"), points);
    const std::string id = due["id"].text();
    if (!members.HasField(id)) continue;  // he has left
    add(numberAt(members, "#.warPoints", id), points);
    // Made members alone carry their player's data here; a real attacker's honour was already
    // changed in Attacks.cpp.
    if (Field player = members[id]["player"])
      player["battles"]["gloryMedals"].IncNumber(due["honor"].GetNumber());
  }
}

bool hasDue(FieldView brotherhood, Value now) {
  return std::ranges::any_of(brotherhood["war"]["due"], [&](FieldView due) { return due["time"] <= now; });
}

// The honour won is also what he adds to the war points. His chance is used up at once, though the
// points wait.
void score(Field brotherhood, std::string_view id, FieldView report) {
  const Value honor = report["attackerHonorInc"].GetNumber();
  countLater(brotherhood, id, report, {.points = honor, .honor = honor});
  numberAt(brotherhood, "members.#.chanceLeft", id).IncNumber(-1);
}

// What a made member has lost stays lost, down to the least that he defends himself with. Who has lost everybody
// attacks no more.
void weaken(Realm& realm, Field member, FieldView lost) {
  Field player = member["player"], units = player["units"];
  for (std::string_view type : kUnitTypes) units[type]["own"].IncNumber(-lost[type].GetNumber());
  // Judged before the army is filled up again. With a least worth of 300, an army down to 200 is
  // raised to 300 and attacks on; one down to 0 is raised too, but has no chances left.
  const Value left = calcArmyValue(units), least = leastWorth(realm, player);
  if (left <= 0) member["chanceLeft"] = 0;
  if (left < least) player["units"] = makeArmyLike(realm, player, least);
}

// One of the made members attacks the one after whom he was made, if that one has troops.
void attack(Realm& realm, Field brotherhood, const std::string& id, Value time) {
  Field made = brotherhood["war"]["made"], member = made["members"][id], player = member["player"];
  const std::string target = member["after"].text();
  BSONObject defender = offers::standing(realm, target);
  // playOn has already taken this attack off the list, so without a chance or a target with troops
  // it lapses.
  if (member["chanceLeft"] < 1 || calcArmyValue(defender["units"]) <= 0) return;
  BSONObject attacker = player;
  attacker["brotherhood"]["warStatus"] = broWar::atWar;
  attacker["brotherhood"]["oppBro"] = BSONObject{{"ubid", brotherhood["ubid"]}};
  // Fought at the time when it was due. If playOn comes five minutes late, the report has long
  // been valid and is counted in the same call.
  BSONObject report =
      fight(realm, battle::broWar,
            {.attacker = std::move(attacker), .id = target, .defender = std::move(defender)}, time);
  score(made, id, report);
  weaken(realm, member, report["unitsLost"]);
  tellAttacked(realm, target, report);
}

// --- It ends

BSONObject reportOf(FieldView brotherhood, FieldView opponent) {
  enum { won = 1, lost, tied };
  Value ours = brotherhood["proPoints"].GetNumber(), theirs = opponent["proPoints"].GetNumber();
  const int result = ours > theirs ? won : ours < theirs ? lost : tied;
  const Rewards& each = result == won ? kVictory : result == tied ? kTie : kDefeat;
  // The rewards are for the whole treasury: 80 points to 60 with 20 members give 20 * 5000 =
  // 100000 money, as much material and 20 * 200 = 4000 civRes.
  Value members = brotherhood["members"].Count();
  BSONObject report{{"warResult", result},
                    {"proBro", BSONObject{{"proPoints", ours}}},
                    {"oppBro", DataTree::obj()},
                    {"rewards", BSONObject{{"moneyRewards", members * each.money},
                                           {"materialRewards", members * each.material},
                                           {"civResRewards", members * each.civRes}}},
                    {"timeStamp", brotherhood["warUntil"]}};
  for (const char* name : {"brotherhoodName", "brotherhoodIcon", "brotherhoodNation"})
    report["oppBro"][name] = opponent[name];
  return report;
}

void leave(Field brotherhood, const BSONObject& report) {
  FieldView rewards = report["rewards"];
  brotherhood["money"].IncNumber(rewards["moneyRewards"].GetNumber());
  brotherhood["material"].IncNumber(rewards["materialRewards"].GetNumber());
  brotherhood["civilizationRes"].IncNumber(rewards["civResRewards"].GetNumber());
  brotherhood.AddField("warReports", DataTree::arr());
  Field reports = brotherhood["warReports"];
  reports.Add(report);
  while (reports.Count() > kReports) reports.RemoveAt(0);
  brotherhood["warStatus"] = broWar::peace;
  // A made opponent and whatever still stands in due go with it, so both must have been dealt with
  // before.
  brotherhood.RemoveField("war");
  for (Field member : brotherhood["members"]) {
    member["chanceLeft"] = 0;
    member.RemoveField("warBlock");
  }
}

void settle(Realm& realm, Field brotherhood) {
  // The other one's record may be gone, or was for a while, and its war is over.
  BSONObject nobody = BSONObject::obj();
  // The other one's war must name this brotherhood in turn, or a war with somebody else would be
  // ended. The FieldView picks the opponent that merely reads.
  const bool isThere =
      brotherhood["war"]["made"] ||
      wars::opponent(realm, FieldView(brotherhood))["war"]["with"] == brotherhood["ubid"].text();
  Field other = isThere ? opponent(realm, brotherhood) : Field(nobody);
  // With the largest time even battles still running count, as the lists are about to go.
  for (Field side : {brotherhood, other}) countDue(side, std::numeric_limits<Value>::max());
  // Both are written before leave removes a made opponent along with the war.
  BSONObject ours = reportOf(brotherhood, other), theirs = reportOf(other, brotherhood);
  if (isThere && !brotherhood["war"]["made"]) leave(other, theirs);
  leave(brotherhood, ours);
}

}  // namespace

FieldView opponent(Realm& realm, FieldView brotherhood) {
  FieldView war = brotherhood["war"];
  if (war["made"]) return war["made"];
  return war["with"] ? realm.store.read(record::brotherhood, war["with"].text()) : FieldView();
}

void search(Realm& realm, const std::string& ubid) {
  if (broWar::status(realm.store.read(record::brotherhood, ubid)) != broWar::peace) return;
  const Value now = realm.time.now(), honor = honorOf(realm, ubid);
  std::pair<Value, std::string> nearest;
  for (const std::string& other : brotherhoods::all(realm)) {
    if (broWar::status(realm.store.read(record::brotherhood, other)) != broWar::matching) continue;
    // Compared by the difference first and then by id. For an honour of 500, waiting ones of 450
    // and 550 are equally near, and the smaller id wins.
    std::pair found{std::abs(honorOf(realm, other) - honor), other};
    if (nearest.second.empty() || found < nearest) nearest = found;
  }
  Field record = brotherhoods::change(realm, ubid);
  if (nearest.second.empty()) {
    record["warStatus"] = broWar::matching;
    record["war"] = BSONObject{{"since", now}};
    return;
  }
  enter(record, {{"with", nearest.second}}, now);
  enter(brotherhoods::change(realm, nearest.second), {{"with", ubid}}, now);
}

void playOn(Realm& realm, const std::string& ubid) {
  FieldView known = realm.store.read(record::brotherhood, ubid), war = known["war"];
  const Value now = realm.time.now();
  if (!war) return;
  if (FieldView since = war["since"]) {
    if (since.GetNumber() + kPatience <= now) beginAgainstMade(realm, ubid);
    return;
  }
  // After a long pause several attacks may be due, and they are fought in order. The loop ends
  // because war shows what is removed through record.
  while (war["attacks"].Count() > 0 && war["attacks"][0]["time"] <= now) {
    const BSONObject due = war["attacks"][0];
    const std::string id = due["id"].text();
    Field record = brotherhoods::change(realm, ubid);
    // Removed before the fight, so that it can't come up twice, even if the target doesn't hear of
    // attacks.
    record["war"]["attacks"].RemoveAt(0);
    if (hearsOfAttacks(realm, war["made"]["members"][id]["after"].text()))
      attack(realm, record, id, due["time"].GetNumber());
  }
  if (hasDue(known, now)) countDue(brotherhoods::change(realm, ubid), now);
  if (hasDue(war["made"], now)) countDue(brotherhoods::change(realm, ubid)["war"]["made"], now);
  if (known["warUntil"] <= now) settle(realm, brotherhoods::change(realm, ubid));
}

// --- Whom a member can attack

BSONObject offer(Realm& realm, std::string_view asker) {
  // Where somebody stands among his own, from 0 for their president to 1.
  auto places = [](FieldView brotherhood) {
    std::vector<std::pair<double, std::string>> all;
    const auto members = broMembers(brotherhood, MembersBy::gloryMedals);
    // Middles of equal parts make brotherhoods of different sizes comparable: four members stand
    // at 0.125, 0.375, 0.625 and 0.875, a single one at 0.5.
    for (size_t n = 0; n < members.size(); ++n)
      all.emplace_back((static_cast<double>(n) + 0.5) / static_cast<double>(members.size()),
                       members[n].key());
    return all;
  };
  const BSONObject record = brotherhoods::shown(realm, brotherhoods::of(realm, asker));
  double own = 0;
  for (const auto& [place, id] : places(record))
    if (id == asker) own = place;
  auto theirs = places(record["oppBro"]);
  // Blocked ones go before the cut to five, or they would take places from others.
  std::erase_if(theirs,
                [&](const auto& one) { return record["oppBro"]["members"][one.second]["warBlock"].b(); });
  std::ranges::stable_sort(theirs, {}, [&](const auto& one) { return std::abs(one.first - own); });
  if (theirs.size() > kOffered) theirs.resize(kOffered);

  BSONObject offered = BSONObject::obj();
  std::vector<std::string> ids;
  for (const auto& [place, id] : theirs) ids.push_back(id);
  // find gives nothing for an id that hasn't been shared, so this must come first.
  offers::share(realm, asker, battle::broWar, ids);
  for (const std::string& id : ids)
    if (BSONObject opponent = find(realm, asker, id)) offered[id] = offeredPlayer(opponent);
  offered["validUntil"] = realm.time.now() + offers::time;
  return offered;
}

BSONObject find(Realm& realm, std::string_view asker, const std::string& id) {
  FieldView brotherhood = realm.store.read(record::brotherhood, brotherhoods::of(realm, asker)),
            member = opponent(realm, brotherhood)["members"][id];
  if (!member || !offers::isShared(realm, asker, battle::broWar, id)) return {};
  if (member["player"]) return member["player"];
  return hearsOfAttacks(realm, id) ? offers::standing(realm, id) : BSONObject();
}

void count(Realm& realm, std::string_view attacker, const std::string& id, FieldView report) {
  Field brotherhood = brotherhoods::change(realm, brotherhoods::of(realm, attacker));
  score(brotherhood, attacker, report);
  Field made = brotherhood["war"]["made"];
  // Real opponents have no made entry and hear through tellAttacked. For a made one, lost troops
  // and honour are entered here, and a defence brings no points.
  if (Field member = made["members"][id]; member["player"]) {
    weaken(realm, member, report["defenderUnitsLost"]);
    countLater(made, id, report, {.points = 0, .honor = report["defenderHonorInc"].GetNumber()});
  }
}

}  // namespace wars
