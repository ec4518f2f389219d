/*
 * Picks the numbers that a battle needs from two settings tables; percentages become fractions,
 * except maxSingleLostPercentage.
 */
#include "combat/BattleSettings.h"

BattleSettings::BattleSettings(FieldView gameSettings, const BattleMode& mode) {
  FieldView constants = gameSettings["constControl"], pvp = gameSettings["pvpControl"];
  auto percent = [](FieldView number) { return static_cast<float>(number.GetNumber()) / 100; };
  armorEffectMax = clamp01(percent(constants["ARMOR_EFFECT_MAX"]));
  validRatioBase = static_cast<float>(std::max<Value>(1, constants["VALID_RATIO_BASE"].GetNumber()));
  rounds = std::clamp<Value>(pvp["battleRounds"].GetNumber(), 0, 1000);
  // The mode names the setting to read: expedition has one of its own, the others share
  // extraRoundMin.
  extraRoundMin = percent(pvp[mode.extraRoundMin]);
  stars = {percent(pvp["s1Rate"]), percent(pvp["s2Rate"]), percent(pvp["s3Rate"])};
  maxSingleLostPercentage = pvp["maxSingleLostPercentage"].GetNumber(100);
}
