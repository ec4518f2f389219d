/*
 * Draws what chests and battles give: scrolls, items, the king's things, resources and gems. The
 * constructor sorts scrolls and items into pools by how far the player's units have come, and the
 * draws take from the most fitting pool that isn't empty. open and generateSpecialChestRewards
 * build whole lists out of these draws. The pools are filled once, so a Loot object doesn't notice
 * later progress in the player's data.
 */
#include "core/Loot.h"

#include "core/ScrollKind.h"
#include "core/ScrollPower.h"

namespace {

constexpr Value kBarrackForAll = 22;  // from this level on items for any unit are found

BSONObject found(std::string_view type, std::string_view index) { return {{"type", type}, {"index", index}}; }

}  // namespace

Loot::Loot(FieldView player, Value time, Random& random)
    : player_(player),
      time_(time),
      random_(random),
      barrackLv_(player["buildings"]["barrackLv"].GetNumber()),
      isDoubled_(time <= player["playerInfo"]["advancedBuff"]["DoubleLoot"].GetNumber()) {
  eachScroll(player, [&](const ScrollKind& kind, const std::string& id, FieldView row) {
    FieldView unit = player["Units"][row["unlockUnit"].str()], own = player[kind.section][id];
    if (!unit) return;
    // Phases between the scroll's unit and the one the player has: 0 puts it among the current,
    // less among the past, and more leaves it in the pool of all. A unit of phase 4 for a player
    // at 3 is 1 ahead.
    Value ahead =
        unit["unitPhase"].GetNumber() - player["units"][unit["unitType"].str()]["unitPhase"].GetNumber();
    bool isFinished = getScrollPowerInc(own["power"].GetNumber()) == 0;
    auto add = [&](Pool& pool, const std::string& drawn, bool once) {
      if (drawn.empty()) return;
      pool.all.push_back(drawn);
      if (isFinished || ahead > 0) return;
      auto& list = ahead == 0 ? pool.current : pool.past;
      // Scrolls enter these lists once. Items may enter repeatedly, so one that several scrolls
      // need is drawn more often.
      if (!once || std::ranges::find(list, drawn) == list.end()) list.push_back(drawn);
    };
    if (!isCompound(id)) {
      add(scrolls_, id, true);
    } else {
      // A compound scroll isn't found itself; the two scrolls it is made of are.
      for (const char* part : {"com1", "com2"}) add(scrolls_, scrollNamed(player, row[part]), true);
    }
    // Parts for a unit still ahead count when the scroll's status is 1.
    if (ahead > 0 && own["scrollStatus"] != 1) return;
    for (const char* part : {"part1", "part2"}) add(items_, itemNamed(player, row[part]), false);
  });
}

// --- Draws

int Loot::draws(std::string_view mode, int star) {
  // Two stars bring a second draw about two times in three. In a campaign that makes 3 + 1 + 1 = 5
  // draws, or 4 without luck.
  bool isLucky = random_.fraction() >= 0.33;
  bool isRich = mode == "campaign" || (isDoubled_ && (mode == "normal" || mode == "target"));
  int more = isRich ? 3 : 0;
  switch (star) {
    case 1:
      return more + 1;
    case 2:
      return more + 1 + isLucky;
    case 3:
      return more + 3;
    default:
      return 0;
  }
}

std::vector<std::string> Loot::draw(const Pool& pool, int times, bool fromAll) {
  const auto& from = !pool.current.empty() ? pool.current : !pool.past.empty() ? pool.past : pool.all;
  std::vector<std::string> drawn;
  // The addresses are compared to learn which pool was chosen. Below barrack level 22 getItem
  // forbids the pool of all, and the result may be empty. Nothing is taken out of a pool, so the
  // same thing can come twice.
  if (from.empty() || (&from == &pool.all && !fromAll)) return drawn;
  while (times-- > 0) drawn.push_back(random_.oneOf(from));
  return drawn;
}

std::vector<std::string> Loot::getScroll(std::string_view mode, int star) {
  return draw(scrolls_, draws(mode, star), true);
}

std::vector<std::string> Loot::getItem(std::string_view mode, int star) {
  return draw(items_, draws(mode, star), barrackLv_ >= kBarrackForAll);
}

// --- Rewards

BSONObject Loot::getRewardItem() {
  // With no mode and one star there is exactly one draw. If no item fits, a scroll is tried
  // instead.
  if (random_.fraction() >= 0.5 && barrackLv_ > 0)
    if (auto items = getItem("", 1); !items.empty()) return found("item", items[0]);
  auto scrolls = getScroll("", 1);
  return scrolls.empty() ? BSONObject() : found("scroll", scrolls[0]);
}

BSONObject Loot::getScrollItems() {
  BSONObject rewards = BSONObject::arr();
  for (int n = 0; n < 10; ++n)
    if (BSONObject reward = getRewardItem()) rewards.Add(reward);
  return rewards;
}

BSONObject Loot::open(const Chest& chest, const std::vector<BSONObject>& own) {
  Value kingLv = player_["gameSettings"]["pvpControl"]["kingshipUnlockPalaceLv"].GetNumber();
  bool tooEarly = chest.waitsForKing && player_["buildings"]["palaceLv"].GetNumber() < kingLv;
  BSONObject rewards = BSONObject::arr();
  // The chest's scrolls field is a percentage: 30 leaves the king's things a chance of 70 in 100,
  // provided the palace is high enough.
  if (random_.below(100) >= chest.scrolls && !tooEarly)
    rewards = getKingAdvantageItem(toInt(random_.between(chest.leastStars, chest.mostStars + 1)));
  if (rewards.Count() == 0) rewards = getScrollItems();
  // A chest's own rewards overwrite the first ones, so they never lengthen the list unless there
  // are more of them than drawn rewards.
  for (size_t n = 0; n < own.size(); ++n) {
    if (n < static_cast<size_t>(rewards.Count()))
      rewards[static_cast<Value>(n)] = own[n];
    else
      rewards.Add(own[n]);
  }
  return rewards;
}

BSONObject Loot::generateSpecialChestRewards(FieldView chest, Value resource) {
  constexpr Value kMost = 1000;
  auto number = [&](const char* field) { return std::min(kMost, chest[field].GetNumber()); };
  std::vector<BSONObject> rewards;
  auto add = [&](const BSONObject& list) {
    for (FieldView reward : list) rewards.emplace_back(reward);
  };
  for (Value n = number("maxKingAdvantageRound"); n > 0; --n) add(open(chest::special));
  for (Value n = number("maxItemRound"); n > 0; --n) add(getScrollItems());
  // Taps are seconds times clicks: 60 * 10 = 600. Resources fill the list up to that number, and
  // none are added if it is already longer. The caps keep large settings from making endless
  // lists.
  for (Value taps = std::min(kMost, number("lastSeconds") * number("maxClickPerSecond"));
       std::ssize(rewards) < taps;)
    rewards.push_back(getRewardResource(resource));

  BSONObject shuffled = BSONObject::arr();
  // The last place is swapped with a random one, possibly itself, and then removed, so each reward
  // is handed over once in random order.
  for (; !rewards.empty(); rewards.pop_back()) {
    std::swap(rewards.back(), random_.oneOf(rewards));
    shuffled.Add(rewards.back());
  }
  return shuffled;
}

BSONObject Loot::getRewardResource(Value amount, const Shares& shares) {
  // The shares are running totals and must ascend: with money at 0.4 and material at 0.7, material
  // comes in 30 of 100 cases. Time sand gets what lies beyond the last.
  double drawn = random_.fraction();
  if (drawn < shares.money) return {{"type", "money"}, {"amount", amount}};
  if (drawn < shares.material) return {{"type", "material"}, {"amount", amount}};
  if (drawn < shares.civilizationRes) return {{"type", "civilizationRes"}, {"amount", amount / 10}};
  return {{"type", "timeSand"}, {"amount", floorWhole(static_cast<double>(amount) / shares.sandPrice)}};
}

BSONObject Loot::getRewardGem(Value amount) {
  // Gems grow more slowly than the amount: 1000 gives 125.9 * 0.03, rounded to 4, as the upper
  // bound, while 100 gives a bound of 1 and so a single gem.
  Value most = roundEven(std::pow(static_cast<double>(amount), 0.7) * 0.03);
  return {{"type", "gem"}, {"amount", most < 3 ? 1 : random_.between(1, most)}};
}
