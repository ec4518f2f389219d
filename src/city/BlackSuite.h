// The spy house. Its spies are trained at once, and go out together: what they bring back is worth more, the more
// of them went. None comes home.
#pragma once

#include "city/Building.h"

class Random;

class BlackSuite : public Building {
 public:
  explicit BlackSuite(const Building& building) : Building(building) {}
  explicit BlackSuite(DataEngine& i);  // the city's only one

  static constexpr TimedWork kMarch{"marching", "marchUntil", &SyncMarks::setBuilding};
  static constexpr Value duration = 14'400;  // seconds, before the king's bonus

  Value spies() const { return record()["currentAmount"].GetNumber(); }  // at home
  std::string_view spyPicture() const { return lv() < 4 ? "MedievalSpy" : lv() < 8 ? "Spy" : "ModernSpy"; }

  Cost trainCost(Value spies) const;
  Refusal whyNotTrain(Value spies) const;
  Refusal train(Value spies);

  Refusal whyNotMarch() const;
  Refusal march();
  void checkMarch();  // pays one that has ended
};

// What chance decides about a march.
struct SpyLuck {
  std::array<float, 3> shares{}, factors{};  // for money, civilisation resource and time sand
  float gems = 0;
};
SpyLuck drawSpyLuck(Random& random, FieldView gameSettings);

struct SpyLoot {
  Value money = 0, civilizationRes = 0, timeSand = 0, gem = 0;
  friend bool operator==(const SpyLoot&, const SpyLoot&) = default;
};
SpyLoot spyLoot(Value marchValue, const SpyLuck& luck, Value mostTimeSand);
