/*
 * Works on the settings and the player's record in one tree and keeps no state of its own.
 * checkReset() starts a new day, and increaseMoney() adds to that day's sum and works out the
 * reduction that getMoneyReduction() reads. If a day is over, the reset has to come first, or new
 * money still counts for the old one.
 */
#include "storage/GameControl.h"

namespace {

constexpr Value kDay = 86'400'000;

// The figure for a palace level.
Value atLevel(FieldView record, Value level) { return record["th" + std::to_string(level)].GetNumber(); }

float toFloat(Value number) { return static_cast<float>(number); }

}  // namespace

FieldView GameControl::settings(std::string_view record) const { return db_["gameSettings"][record]; }

void GameControl::checkReset(Value serverTime) {
  Field control = db_["gameSettings"]["resControl"];
  if (serverTime < control["resetUntil"].GetNumber()) return;
  control["moneyReduction"] = 100;
  control["materialReduction"] = 100;
  control["moneyGot"] = 0;
  control["materialGot"] = 0;
  // The day runs from this call, not from the end of the last one, so days without a call are not
  // made up for.
  control["resetUntil"] = serverTime + kDay;
}

void GameControl::increaseMoney(Value incMoney) {
  Field control = db_["gameSettings"]["resControl"];
  Value got = safeAdd(control["moneyGot"].GetNumber(), incMoney);
  // With an allowance of 1000, a sum of 1500 gives (1 - 500/1000) * 100 = 50, and 2500 gives -50.
  Value allowance = atLevel(control, db_["buildings"]["palaceLv"].GetNumber());
  control["moneyGot"] = got;
  // Without an allowance there is nothing to reduce by.
  control["moneyReduction"] = allowance > 0 && got > allowance
                                  ? truncWhole((1 - toFloat(got - allowance) / toFloat(allowance)) * 100)
                                  : 100;
}

float GameControl::getMoneyReduction() const {
  return toFloat(settings("resControl")["moneyReduction"].GetNumber()) / 100;
}

bool GameControl::isHighResourcePlayer() const {
  return std::ranges::any_of(std::array{"money", "material"}, [&](std::string_view resource) {
    FieldView stock = db_["playerInfo"][resource];
    return safeDivide(toFloat(stock["curPoints"].GetNumber()), toFloat(stock["maxPoints"].GetNumber())) >=
           0.5f;
  });
}

float GameControl::robPercent(std::string_view record, Value targetLevel) const {
  Value own = db_["buildings"]["palaceLv"].GetNumber();
  // The level difference picks the factor: 10 against 7 takes record "3", and a stronger target
  // counts as 0. A figure of 50 with a factor of 40 gives 50 / 100 * 40 = 20 percent.
  Value factor = settings("thReduce")[std::to_string(std::clamp<Value>(own - targetLevel, 0, 4))].GetNumber();
  return toFloat(atLevel(settings(record), own)) / 100 * toFloat(factor);
}

FieldView GameControl::honorBracket(Value honor) const {
  for (int i = 1; i <= 19; ++i) {
    FieldView bracket = settings("honorControl")[std::to_string(i)];
    Value max = bracket["max"].GetNumber();
    // Both ends belong to the bracket, and a max of 0 means no upper end. Where brackets overlap,
    // the lowest number wins.
    if (bracket && bracket["min"].GetNumber() <= honor && (max == 0 || honor <= max)) return bracket;
  }
  return {};
}
