/*
 * Runs the daily campaign: drawBattle picks a random battle from those the barrack allows and
 * leaves its army in i.opponents.aiOpp. Two numbers in the database carry the state:
 * aiBattleCount, the battles used, and aiNextAvaiable, the server time at which the pause ends.
 * When the report of the last battle comes, closeAfterTheLast sets the count to zero and starts
 * the pause. Until that is over whyClosed refuses, unless gems set the time to zero.
 */
#include "battle/Campaign.h"

#include "battle/BattleRules.h"
#include "combat/CampaignArmy.h"
#include "core/Analytics.h"
#include "core/GemPrices.h"
#include "core/GemUsage.h"
#include "core/Opponents.h"
#include "core/StartOptions.h"
#include "core/Sync.h"
#include "core/VIP.h"
#include "storage/Database.h"
#include "storage/GameSettings.h"

namespace {

Value until(const DataEngine& i) { return i.d.db["battles"]["aiNextAvaiable"].GetNumber(); }

// Who has fought more than are allowed a day by now has one more battle, and the pause begins.
Refusal whyClosed(const DataEngine& i) {
  if (getAICampaignCountdown(i) > 0) return {.reason = Refusal::locked, .key = "CampaignCD"};
  return {};
}

RoutineOf<std::string> drawBattle(DataEngine& i, std::string) {
  i.analytics.event("GenerateAIPlayer", "", "", 1);
  FieldView db = i.d.db;
  auto battles = campaignBattles(db["Campaigns"], db["buildings"]["barrackLv"].GetNumber());
  // Leaves before oneOf would have to choose from an empty list.
  if (battles.empty()) co_return "";
  i.opponents.aiOpp = campaignArmy(db["Campaigns"], i.random.oneOf(battles));
  co_return "ai";
}

// From the battle on: its report can come late.
void closeAfterTheLast(DataEngine& i, FieldView report) {
  // With 5 battles a day and 4 fought, one is left and nothing happens yet.
  if (getAICampaignChanceLeft(i) > 0) return;
  Field battles = i.d.db["battles"];
  battles["aiBattleCount"] = 0;
  // The pause counts from the earlier of now and the report's time: a report that comes an hour
  // late leaves 23 hours of it.
  const Value ended = std::min(i.d.serverTime, report["validTimestamp"].GetNumber());
  battles["aiNextAvaiable"] = i.options.allowDebug ? 0 : ended + kDay;
}

}  // namespace

Value getAICampaignMax(const DataEngine& i) {
  return i.gameSettings.getConstInt("AI_MAXTIMES_PERDAY") +
         getVIPPerk(i.d.db, vipPerk::extraCampaign).GetNumber();
}

// Falls below zero if the maximum shrinks after the battles were fought, so compare it with > 0,
// not with 0.
Value getAICampaignChanceLeft(const DataEngine& i) {
  return getAICampaignMax(i) - i.d.db["battles"]["aiBattleCount"].GetNumber();
}

Value getAICampaignCountdown(const DataEngine& i) { return std::max<Value>(0, until(i) - i.d.serverTime); }

void addCampaign(DataEngine& i) {
  // The price is for twice the time left: with 3 hours to go, gems for 6. Once the pause is over,
  // the purchase isn't valid.
  i.gemUsage.add({.mode = "clearCampaignCD",
                  .valid = [&i](FieldView) { return getAICampaignCountdown(i) > 0; },
                  .price = [&i](FieldView) { return calcTimeToGem(i, 2 * getAICampaignCountdown(i)); },
                  .effect = [&i](FieldView) { i.d.db["battles"]["aiNextAvaiable"] = 0; },
                  .event =
                      [](FieldView) {
                        return GemPurchase::Event{"clearCampaignCD", "", 1};
                      }});
}

// Looks at the battle and the one before it: battle 4 is available once battle 3 is won and the
// barrack has the level that battle 3 names in unlockBarrackLv.
BattleStatus getBattleStatus(FieldView player, Value battleIndex) {
  FieldView battles = player["AI"], battle = battles["battle" + std::to_string(battleIndex)],
            before = battles["battle" + std::to_string(battleIndex - 1)];
  if (battle["won"] == 1) return BattleStatus::won;
  bool isNext = battle["won"].GetNumber() == 0 && before["won"] == 1;
  bool isStrong = player["buildings"]["barrackLv"].GetNumber() >= before["unlockBarrackLv"].GetNumber();
  return isNext && isStrong ? BattleStatus::available : BattleStatus::locked;
}

const AttackMode attack::campaign{.battle = battle::campaign,
                                  .title = "Campaign",
                                  .head = AttackMode::story,
                                  .sentences = "Campaign",
                                  .next = drawBattle,
                                  .searched = {"CampaignMatch", "Search", "Campaign"},
                                  .whyNot = whyClosed,
                                  .counters = {"battles.aiBattleCount", "playerInfo.campaignBattleCount"},
                                  .fought = deed::campaignBattle,
                                  .follow = closeAfterTheLast,
                                  .chest = "campaign"};

const BattleWay way::campaign{
    .name = "Campaign",
    .line =
        [](const DataEngine& i) {
          return std::to_string(i.d.db["battles"]["aiBattleCount"].GetNumber()) + " / " +
                 std::to_string(getAICampaignMax(i));
        },
    .whyNot = [](const DataEngine& i) { return i.battle.search.whyNot(attack::campaign); },
    .enter = [](DataEngine& i) { return i.battle.search.begin(attack::campaign); },
    .closed = {.title = "CampaignCD",
               .until = until,
               .purchase = "clearCampaignCD",
               .question = "GemRequestGeneral"}};
