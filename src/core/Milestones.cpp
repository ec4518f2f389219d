/*
 * Sends analytics events for a player's progress, each once, with a number in the device's
 * preferences under the milestone's name as the memory of what was told.
 */
#include "core/Milestones.h"

#include "core/Analytics.h"
#include "engine/Platform.h"
#include "storage/Database.h"

void tellMilestones(DataEngine& i) {
  // Before anything is noted down: otherwise milestones would be used up while no player is known.
  if (!i.analytics.knowsPlayer()) return;
  auto isNew = [&](const std::string& milestone) {
    Preferences& told = i.platform.preferences;
    // If the note can't be stored, the event is not sent.
    return told.number(milestone) == 0 && told.set(milestone, 1);
  };
  auto tell = [&](std::string_view category, const std::string& milestone, const std::string& label,
                  Value value) {
    if (isNew(milestone)) i.analytics.event(category, label, label, value);
  };
  FieldView playerInfo = i.d.db["playerInfo"];
  std::string today = getDateKey(i.d.serverTime);
  tell("LoginDate", today, today, 0);
  std::string retention = getDateKey(playerInfo["createTime"].GetNumber()) + "-" + today;
  if (isNew(retention)) i.analytics.setProperty(retention, 1);

  Value lv = std::max<Value>(1, i.d.db["buildings"]["palaceLv"].GetNumber());
  tell("THLv", "TH" + std::to_string(lv), std::to_string(lv), lv);
  Value battles = playerInfo["matchBattleCount"].GetNumber();
  static constexpr std::array<Value, 5> kRound{15, 20, 30, 50, 100};
  // Up to 10 each count is told, then only the round ones. A count that goes from 19 to 21 between
  // two calls skips 20.
  if (battles <= 10 || std::ranges::find(kRound, battles) != kRound.end())
    tell("MatchBattleCount", "MatchBattleCount" + std::to_string(battles), std::to_string(battles), battles);
}
