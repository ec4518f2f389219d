// A city by its rules alone, with the server's tables and a clock in the hand of the test.
#pragma once

#include "city/City.h"
#include "core/Goods.h"
#include "core/Sync.h"
#include "tests/core/RulesGame.h"
#include "tests/shared/Tables.h"

// Somewhere on the open ground where it fits.
inline std::optional<Point> freePlace(const City& city, const BuildingKind& kind) {
  for (float y = 250; y >= -380; y -= 190)
    for (float x = -600; x <= 600; x += 200)
      if (Point at = City::inside(kind, {x, y}); city.isFree(kind, at)) return at;
  return {};
}

struct TestCity : RulesGame {
  explicit TestCity(std::string_view example = {}) : RulesGame(serverPlayer(example).Print()) {
    city.start();
  }

  City& city = i.city;

  void pass(double seconds) {
    i.d.serverTime += roundEven(seconds * 1000);
    city.frame(seconds);
  }
  void own(const Good& good, Value amount) { numberAt(i.d.db, good.path).SetNumber(amount); }

  // As a player builds: he pays for it.
  Building build(const BuildingKind& kind) {
    std::optional<Point> at = freePlace(city, kind);
    return at ? city.build(kind, *at) : city[""];
  }
};
