// Who stands where. A client gets all rankings with one answer.
#include <ranges>

#include "server/Brotherhoods.h"
#include "server/Call.h"
#include "server/Examples.h"
#include "server/Features.h"
#include "server/RankRow.h"

namespace {

// Limits the lists that are sent, not the caller's own rank, which may be higher than 100.
constexpr size_t kMostRanks = 100;

Value honorOf(FieldView player) { return player["battles"]["gloryMedals"].GetNumber(); }

// Best first; of equals the one who was here first.
std::vector<FieldView> playersByHonor(Realm& realm) {
  std::vector<FieldView> players;
  for (const std::string& uuid : realm.players.all())
    players.push_back(realm.store.read(record::player, uuid));
  std::ranges::sort(players, std::greater(), [](FieldView player) {
    // The time is negated because the sort puts the greater first: with 50 medals each, the player
    // created at 100 has (50, -100) and comes before (50, -200).
    return std::pair(honorOf(player), -player["playerInfo"]["createTime"].GetNumber());
  });
  return players;
}

BSONObject rankPlayers(Realm& realm, const std::vector<FieldView>& players) {
  BSONObject ranks = BSONObject::arr();
  for (FieldView player : players | std::views::take(kMostRanks)) {
    BSONObject entry = rankRow(realm, player, "gloryMedals", honorOf(player));
    entry["rank"] = ranks.Count() + 1;
    ranks.Add(entry);
  }
  return ranks;
}

BSONObject rankBrotherhoods(Realm& realm, const std::vector<FieldView>& players) {
  std::vector<BSONObject> brotherhoods;
  std::map<std::string, size_t> known;  // by their ids
  // Goes through all players, not just the hundred shown, so that members far down add to the sum
  // too.
  for (FieldView player : players) {
    std::string ubid = brotherhoods::of(realm, player["playerInfo"]["uuid"].text());
    if (ubid.empty()) continue;
    // For a new id the index is where the next entry will stand; for a known one `emplace` changes
    // nothing and `found` has the old index. Indexes stay right when the vector grows, pointers
    // would not.
    auto [found, isNew] = known.emplace(ubid, brotherhoods.size());
    if (isNew) brotherhoods.push_back(brotherhoods::nameOf(realm, ubid));
    brotherhoods[found->second].AddField("gloryMedals", 0);
    brotherhoods[found->second]["gloryMedals"].IncNumber(honorOf(player));
  }
  // Stable, so among equals the brotherhood whose best member stands higher comes first.
  std::ranges::stable_sort(brotherhoods, std::greater(),
                           [](const BSONObject& one) { return one["gloryMedals"].GetNumber(); });
  BSONObject ranks = BSONObject::arr();
  for (BSONObject& brotherhood : brotherhoods | std::views::take(kMostRanks)) {
    brotherhood["rank"] = ranks.Count() + 1;
    ranks.Add(brotherhood);
  }
  return ranks;
}

BSONObject getRank(Call& call) {
  // Both come before the players are read, so that the ranks include what they change.
  settleExamples(call.realm);
  brotherhoods::settleExamples(call.realm);
  std::vector<FieldView> players = playersByHonor(call.realm);
  auto own = std::ranges::find(players, call.uuid, [](FieldView p) { return p["playerInfo"]["uuid"].str(); });
  BSONObject answer = success();
  // A caller who is not among the players gets one more than their number: 4 where there are 3.
  answer["playerHonorRank"] = own - players.begin() + 1;
  answer["playerRank"] = rankPlayers(call.realm, players);
  answer["brotherhoodRank"] = rankBrotherhoods(call.realm, players);
  answer["worldDominationRank"] = BSONObject::arr();
  // Comes last, so a ranking registered under a name used above replaces that value, such as the
  // empty `worldDominationRank`.
  for (const auto& [name, list] : call.realm.rankings) answer[name] = list(call);
  return answer;
}

}  // namespace

// `by` is the key under which the amount stands, so different rankings share this row. Without a
// brotherhood the row has no such field.
BSONObject rankRow(Realm& realm, FieldView player, std::string_view by, Value amount) {
  BSONObject row{{"nation", player["playerInfo"]["nation"]},
                 {"username", player["playerInfo"]["username"]},
                 {by, amount}};
  std::string ubid = brotherhoods::of(realm, player["playerInfo"]["uuid"].text());
  if (!ubid.empty()) row["brotherhood"] = brotherhoods::nameOf(realm, ubid);
  return row;
}

void addRanks(Realm& realm) { realm.services[service::getRank.name] = getRank; }
