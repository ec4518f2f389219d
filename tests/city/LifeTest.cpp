// Whole lives in seconds: from the first day to the highest palace, on the rules and tables of the game.
#include "city/Evolution.h"
#include "tests/city/TestCity.h"

namespace {

// Something that a player can do in his city once he has the goods for it.
struct Step {
  const BuildingKind* kind;
  std::string id;  // empty: a new one
  Value price;     // of material
};

struct Life : TestCity {
  Life(bool evolves, uint64_t seed) : evolves_(evolves), random(seed) {}

  const bool evolves_;
  Random random;
  double days = 0;

  Value palace() { return city.find(kind::palace).lv(); }
  Value material() { return i.goods.held(good::material); }
  Value room() { return at("playerInfo.material.maxPoints").GetNumber(); }
  Value priceOf(const BuildingKind& kind, Value lv) { return city.requirements(kind, lv).lots()[0].amount; }

  // All that needs nothing but time: for the material, and for civilisation resource.
  std::vector<Step> steps() {
    std::vector<Step> steps;
    auto onlyMaterial = [](const std::vector<Lot>& lacks) {
      return std::ranges::all_of(lacks, [](const Lot& lot) { return lot.good == &good::material; });
    };
    for (const BuildingKind* kind : allBuildingKinds())
      if (city.count(*kind) < city.allowance(*kind) &&
          onlyMaterial(i.goods.missing(city.requirements(*kind, 1))))
        steps.push_back({kind, "", priceOf(*kind, 1)});
    for (const Building& building : city.buildings()) {
      Refusal why = building.whyNotUpgrade();
      if (!why || (why.reason == Refusal::missing && onlyMaterial(why.lacks)))
        steps.push_back({&building.kind(), building.id(), priceOf(building.kind(), building.lv() + 1)});
    }
    std::erase_if(steps, [&](const Step& step) { return step.price > room(); });
    return steps;
  }

  void take(const Step& step) {
    bool taken = step.id.empty() ? bool(build(*step.kind)) : !city[step.id].upgrade();
    EXPECT_TRUE(taken) << step.kind->name << ' ' << step.id;
  }

  void live(const std::function<const Step*(const std::vector<Step>&)>& choose) {
    while (palace() < 10 && days < 200 && !testing::Test::HasFailure()) {
      if (evolves_)
        for (int n = 1; n <= 37; ++n) evolve(i, std::to_string(n));
      std::vector<Step> possible = steps();
      const Step* step = possible.empty() ? nullptr : choose(possible);
      if (step && step->price <= material()) {
        take(*step);
        continue;
      }
      // He waits for what is under way, or for the material.
      double wait = step ? 600 : 1e9;
      for (const Building& building : city.buildings())
        if (building.isUpgrading()) wait = std::min(wait, static_cast<double>(building.upgradeLeft()) / 1000);
      ASSERT_LT(wait, 1e9) << "a dead end at palace level " << palace() << " after " << days << " days";
      wait = std::max(wait, 1.);
      pass(wait);
      days += wait / 86'400;
    }
    EXPECT_EQ(palace(), 10) << "after " << days << " days";
  }
};

TEST(Life, AThriftyPlayerReachesTheHighestPalace) {
  for (bool evolves : {true, false}) {
    Life life(evolves, 1);
    // For the next palace, and for the factories that pay for it; then whatever makes his level rise.
    life.live([](const std::vector<Step>& steps) {
      auto worth = [](const Step& step) {
        return static_cast<double>(step.price) / (*step.kind == kind::palace    ? 20
                                                  : *step.kind == kind::factory ? 4
                                                                                : 1);
      };
      return &*std::ranges::min_element(steps, {}, worth);
    });
    EXPECT_GT(life.days, 35) << "five weeks";
    EXPECT_LT(life.days, 49) << "seven";
  }
}

TEST(Life, SoDoesOneWhoDoesAnything) {
  for (uint64_t seed = 1; seed <= 4; ++seed) {
    SCOPED_TRACE(seed);
    Life life(seed % 2 == 0, seed);
    life.live([&](const std::vector<Step>& steps) { return &life.random.oneOf(steps); });
  }
}

}  // namespace
