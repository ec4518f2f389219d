// A city by its rules alone, with the server's tables and a clock in the hand of the test.
#pragma once

#include "city/City.h"
#include "core/Goods.h"
#include "core/Sync.h"
#include "tests/core/RulesGame.h"
#include "tests/shared/Tables.h"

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

  // Somewhere on the open ground where it fits.
  std::optional<Point> place(const BuildingKind& kind) {
    for (float y = 250; y >= -380; y -= 190)
      for (float x = -600; x <= 600; x += 200)
        if (Point at = City::inside(kind, {x, y}); city.isFree(kind, at)) return at;
    return {};
  }
  // As a player builds: he pays for it.
  Building build(const BuildingKind& kind) {
    Building built = city[""];
    std::optional<Point> at = place(kind);
    if (!at || city.count(kind) >= city.allowance(kind)) return built;
    std::string id;
    i.goods.spend(city.requirements(kind, 1), "build", [&] { id = city.create(kind, *at).id(); });
    return city[id];
  }
};
