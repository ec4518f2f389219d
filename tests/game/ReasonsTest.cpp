// What a player reads who presses a grey button.
#include "army/Training.h"
#include "battle/BattleRules.h"
#include "brotherhood/BrotherhoodRules.h"
#include "city/Bank.h"
#include "city/Evolution.h"
#include "core/HonorChest.h"
#include "king/KingRules.h"
#include "nation/CityLoot.h"
#include "nation/NationRules.h"
#include "tests/city/TestCity.h"
#include "ui/Usable.h"

namespace {

// Sets up the database so that one known reason stands in the way of each call, keeps the refusals
// beside the words expected, and lets whyText turn them into sentences at the end.
TEST(Reasons, TellWhatIsMissingOrHowLongItTakes) {
  TestCity game("grown");
  DataEngine& i = game.i;
  Field player = i.d.db["playerInfo"];
  // The waits are counted from the server's time: two hours ahead reads as "2 h", 90 minutes as "1
  // h 30 min".
  player["honorNextReward"] = i.d.serverTime + 2 * kHour;
  player["arena"]["arenaNextReward"] = i.d.serverTime + 90 * kMinute;
  player["councilTributeUntil"] = i.d.serverTime + 1;
  player["king"]["occupiedCitiesData"] =
      BSONObject{{"Bern", BSONObject{{"lootLeft", 2}, {"countdown", i.d.serverTime + 10 * kSecond}}}};
  // With respect 5 and 100 civilization points, policy 2 lacks points (1,400) and policy 4 lacks
  // respect (7). Policy 3 asks for 3, which he has, so what holds it back is decree 1, still at
  // status 0.
  i.d.db["councils"] = BSONObject(R"({"current": {"respect": 5, "civPoints": 100, "policies": {
      "policy1": {"status": 0, "requireType": 1, "requireNum": 1},
      "policy2": {"status": 0, "requireType": 2, "requireNum": 1400},
      "policy3": {"status": 0, "requireType": 1, "requireNum": 3},
      "policy4": {"status": 0, "requireType": 1, "requireNum": 7}}}})");
  // The first chest must really begin to unlock, because prepare(1) below is refused only while
  // another one is under way.
  i.king.chests.start();
  i.king.earnChest("campaign");
  ASSERT_FALSE(i.king.chests.prepare(0));
  // Taken before the brotherhood is written, since the same call gives another refusal once he is
  // a member without a rank.
  const Refusal without = i.brotherhood.whyNot(bro::announce);
  i.d.db["interact"]["ubid"] = "weavers";
  i.d.db["brotherhood"] = BSONObject{
      {"ubid", "weavers"}, {"members", BSONObject{{i.d.uuid, BSONObject{{"memberName", "grown"}}}}}};

  const std::pair<Refusal, std::string_view> reasons[] = {
      {whyNotTrain(i, kCityArmy, {}), "Choose how much first."},
      {without, "Join a brotherhood first."},
      {i.brotherhood.whyNot(bro::announce), "This takes a higher rank in your brotherhood."},
      {whyNotTrain(i, kBroArmy, {}), "This takes a higher rank in your brotherhood."},
      {whyNotEvolve(i, "37"),
       "Still missing: 27,500 civilization points, Evolution lab Lv. 19, Civilization Radar"},
      {Bank(i.city.find(kind::bank)).whyNotPrint(), "The alchemists are still at work."},
      {i.king.chests.prepare(1), "Another chest is being unlocked: 10 min"},
      {whyNotHonorRewards(i), "Possible again in 2 h."},
      {i.battle.arena.whyNotArenaRewards(), "Possible again in 1 h 30 min."},
      {i.nation.council.payRespect(), "Possible again in 1 s."},
      {occupiedCityLoot(i, "Bern"), "Possible again in 10 s."},
      {i.nation.council.activatePolicy(2), "Needs civilization points: 1,400"},
      {i.nation.council.activatePolicy(3), "Decree 1 has to come first."},
      {i.nation.council.activatePolicy(4), "Needs respect: 7"},
  };
  for (const auto& [why, words] : reasons) EXPECT_EQ(whyText(i, why), words);

  // A new city shows the two other refusals: a palace whose level is too low, and a kind whose
  // number is used up.
  TestCity fresh;
  EXPECT_EQ(whyText(fresh.i, fresh.city.whyNotBuild(kind::cemetery)), "Still missing: Palace Lv. 5");
  EXPECT_EQ(whyText(fresh.i, fresh.city.whyNotBuild(kind::palace)),
            "You have as many of these as your palace allows.");
}

}  // namespace
