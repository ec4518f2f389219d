// What is found for the king: materials of five qualities, jewels and sceptres.
#include "core/ByLevel.h"
#include "core/Loot.h"
#include "core/Path.h"
#include "core/VIP.h"

namespace {

constexpr int kPerKind = 5;  // records of materials
using Counts = std::array<Value, kQualities.size()>;

// Nothing if there is none.
BSONObject slot(std::string_view type, std::string_view id, std::string_view quality, Value count) {
  // A share that was rounded down to zero ends here, as an empty object that the callers take for
  // no find.
  if (count < 1) return {};
  return {{"type", type}, {"slotID", id}, {"slotQuality", quality}, {"slotCount", count}};
}

// What the palace and the VIP level allow.
Value dailyLimit(FieldView player, FieldView control, std::string_view quality = {}) {
  // The two limits add up: 30 from the palace and 20 from the VIP level allow 50. Without a
  // quality the entries are plain numbers; with one, as for sceptres, they are records by quality.
  FieldView palace = byPalace(control, player["buildings"]["palaceLv"].GetNumber());
  FieldView vip = byLevel(control, "v", getVIPLevel(player));
  if (quality.empty()) return safeAdd(palace.GetNumber(), vip.GetNumber());
  return safeAdd(palace[quality].GetNumber(), vip[quality].GetNumber());
}

// The share that is left to who has got more than the limit today: at twice the limit, nothing.
double damped(Value today, Value limit) {
  // A limit of 0 with nothing found today gives 1, so jewel and sceptre test for that limit
  // themselves.
  if (today <= limit) return 1;
  // With a limit of 100, 150 today leave 2 - 1.5 = 0.5.
  return limit > 0 ? std::max(0.0, 2 - static_cast<double>(today) / static_cast<double>(limit)) : 0;
}

// A value, spread over the qualities. One of a quality is worth five of the one below.
Counts spread(Value value, FieldView weights, Random& random) {
  constexpr int kDraws = 51;
  Counts weight{}, drawn{}, counts{};
  Value all = 0;
  // The clamp keeps a negative weight from spoiling the sum, and huge ones from overflowing it.
  for (size_t n = 0; n < weight.size(); ++n)
    all += weight[n] = std::clamp<Value>(weights[kQualities[n]].GetNumber(), 0, 1'000'000);
  for (int n = 0; n < kDraws; ++n) {
    // With weights 60, 30 and 10, a draw of 75 passes the first, keeps 15 and stops at the second.
    // The last quality takes whatever remains, so the index stays in range.
    size_t quality = 0;
    for (Value at = random.below(all); quality + 1 < weight.size() && at >= weight[quality]; ++quality)
      at -= weight[quality];
    ++drawn[quality];
  }
  // The value is shared out by worth. For 1000, with 41 draws of the lowest quality and 10 of the
  // next, the sum is 41 + 50 = 91 and the parts are 451 and 549, so the counts are 451 and 549 /
  // 5, rounded to 110. The sum can't be zero, as there are always 51 draws.
  double sum = 0, worth = 1;
  for (size_t n = 0; n < drawn.size(); ++n, worth *= 5) sum += worth * static_cast<double>(drawn[n]);
  worth = 1;
  for (size_t n = 0; n < drawn.size(); ++n, worth *= 5) {
    Value part = roundEven(worth * static_cast<double>(drawn[n]) * static_cast<double>(value) / sum);
    counts[n] = roundEven(static_cast<double>(part) / worth);
  }
  counts[0] = std::max<Value>(5, counts[0]);
  return counts;
}

}  // namespace

// Without a row for these stars the list stays empty, and Loot::open then turns to scrolls and
// items.
BSONObject Loot::getKingAdvantageItem(int stars) {
  FieldView config = byLevel(player_["gameSettings"]["kingLootConfig"], "star", stars);
  BSONObject rewards = BSONObject::arr();
  if (!config) return rewards;
  for (const KingKind* kind : kingKinds()) addMaterials(rewards, *kind, config);
  // A jewel or sceptre takes the place of a random record, so the list doesn't grow. The sceptre
  // comes second and may push out the jewel.
  for (const BSONObject& better : {jewel(config), sceptre(config)})
    if (better && rewards.Count() > 0) rewards[random_.below(rewards.Count())] = better;
  return rewards;
}

void Loot::addMaterials(BSONObject& rewards, const KingKind& kind, FieldView config) {
  FieldView materials = kind.config(player_)["itemArray"];
  if (materials.Count() == 0) return;
  Value limit = dailyLimit(player_, kind.config(player_)["dailyLootControl"]);
  // However much was found today, a tenth is left, whereas jewels and sceptres can stop
  // altogether.
  double share = std::max(0.1, damped(countedToday(player_, kind.material, "", time_), limit));
  Value value = random_.between(config["minValue"].GetNumber(), config["maxValue"].GetNumber());
  Counts counts = spread(roundEven(share * static_cast<double>(value)), config, random_);

  // Each quality that there is gets one record, and the lowest, white, all that are left.
  auto better = std::count_if(counts.begin() + 1, counts.end(), [](Value count) { return count > 0; });
  // At most four qualities are better than white, so at least one white record remains and the
  // division below is sound. With 20 whites and one better quality, four records of 5 are added.
  Value whites = kPerKind - better;
  auto add = [&](size_t quality, Value count) {
    std::string material = materials[random_.below(materials.Count())].str();
    rewards.Add(slot(kind.material.name, material, kQualities[quality], count));
  };
  for (Value n = 0; n < whites; ++n)
    add(0, std::max<Value>(1, roundEven(static_cast<double>(counts[0]) / static_cast<double>(whites))));
  for (size_t quality = 1; quality < counts.size(); ++quality)
    if (counts[quality] > 0) add(quality, counts[quality]);
}

BSONObject Loot::jewel(FieldView config) {
  const KingKind& kind = random_.fraction() > 0.5 ? king::policy : king::equipment;
  std::string word(kind.jewelWord);
  Value limit = dailyLimit(player_, kind.config(player_)[word + "DailyLootControl"]);
  double share = damped(countedToday(player_, kind.jewel, "", time_), limit);
  Value drawn = random_.between(config["min" + word].GetNumber(), config["max" + word].GetNumber());
  // With a limit of 100, 196 found today leave a share of 0.04, and there is no jewel.
  if (limit == 0 || share < 0.05) return {};
  return slot(kind.jewel.name, kind.jewel.name, "", roundEven(share * static_cast<double>(drawn)));
}

BSONObject Loot::sceptre(FieldView config) {
  FieldView qualities = config["sceptreQuality"], settings = player_["gameSettings"];
  // Drawn evenly from the list, so a quality that stands there twice comes twice as often.
  std::string quality = qualities[random_.below(qualities.Count())].str();
  Value drawn = random_.between(config["minSceptre"].GetNumber(), config["maxSceptre"].GetNumber());
  Value limit = dailyLimit(player_, settings["sceptreDailyControl"], quality);
  double share = damped(countedToday(player_, good::sceptre, quality, time_), limit);
  Value ever = fieldAt(player_, good::sceptre.counters[1], quality).GetNumber();
  // Besides the daily limit for this quality there is one for all time, which ends the finds for
  // good.
  if (limit == 0 || share < 0.1 || ever >= settings["sceptreTotalMax"][quality].GetNumber()) return {};
  return slot(good::sceptre.name, good::sceptre.name, quality, roundEven(share * static_cast<double>(drawn)));
}
