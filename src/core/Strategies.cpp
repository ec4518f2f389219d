/*
 * Looks up strategies, their next research step and their effect in battle.
 */
#include "core/Strategies.h"

const Strategy* findStrategy(std::string_view name) {
  auto strategy = std::ranges::find(kStrategies, name, &Strategy::name);
  return strategy == kStrategies.end() ? nullptr : &*strategy;
}

// All strategies that come to the same strength pay the same.
FieldView nextStrategyStep(FieldView db, std::string_view name) {
  FieldView table = db["Strategies"], strategy = db["strategies"][name];
  Value raw = strategy["raw"].GetNumber(), step = table[name]["upgradeStep"].GetNumber();
  // A step below 1 would not advance the research, so it counts as none.
  if (!strategy || step < 1 || table[name]["maxStrength"] < safeAdd(raw, step)) return {};
  return table[std::to_string(raw + step)];
}

// The effect nears 100 but stays below it: strength 500 gives 50, strength 1500 gives 75.
float strategyEffect(Value strength) {
  auto s = static_cast<float>(strength);
  return safeDivide(s, s + 500) * 100;
}
