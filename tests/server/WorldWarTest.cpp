/*
 * Plays the war for the cities on a world held in memory, without a server, at times that the
 * tests choose. playOn() brings the world up to a given moment: it opens cities, ends their wars
 * and notes the outcomes; begin() opens one city at once, and deploy() sends an army into an open
 * one. All of them change the same world, in which the tests then look up holders, armies and
 * scores. The chances come from a fixed seed, so each run goes the same way.
 */
#include "server/WorldWar.h"

#include <gtest/gtest.h>

#include "tests/combat/Examples.h"

namespace {

const std::string kBern = "fcb77477-f0ab-42d7-0dc1-2b1a29e134e0";

// The war works on "world" and the tables by reference, so a test may change them later and the
// war sees it. They must therefore be declared before it, as must the random numbers.
struct WorldWarTest : testing::Test, Examples {
  BSONObject cities = read("cities/citiesHash"), capitals = read("cities/countryCapitalMap"),
             names = read("madeOpponents"), world = BSONObject::obj();
  Random random{5};
  WorldWar war{
      world, {.cities = cities, .capitals = capitals, .names = names, .gameSettings = settings}, random};
  Value now = 1'000 * kDay;

  FieldView bern() const { return FieldView(world)["cities"][kBern]; }
  // An army of a player of that brotherhood, with so many times the units of "grown".
  BSONObject army(const std::string& id, const std::string& ubid, double factor, int illusions = 0) const {
    // The id serves as the user's name too, and the ubid as the brotherhood's, so that both can be
    // recognised in what the war writes down.
    return {{"id", id},
            {"ubid", ubid},
            {"data", BSONObject{{"username", id}, {"brotherhood", BSONObject{{"brotherhoodName", ubid}}}}},
            {"units", times(factor)["units"]},
            {"deployMulti", illusions}};
  }
  // A war to which no guard comes.
  void beginQuietly() {
    // The guard would bring troops of its own, and then scores and winners could not be foretold.
    // It has to be removed after begin(), which sets it.
    ASSERT_TRUE(war.begin(kBern, now));
    Field(world)["cities"][kBern].RemoveField("guardComes");
  }
};

TEST_F(WorldWarTest, AMonthGoesBy) {
  war.playOn(now);
  ASSERT_EQ(world["cities"].Count(), 419);
  int conquests = 0, most = 0;
  // Day by day, because of a longer absence only the last day would be fought. The outcomes are
  // cleared each time, or they would be counted again.
  for (int day = 0; day < 30; ++day) {
    war.playOn(now += kDay);
    for (const WorldWar::Outcome& outcome : war.outcomes) conquests += outcome.isConquered;
    war.outcomes.clear();
  }
  int foreign = 0;
  std::map<std::string, int> holders;
  for (auto [id, city] : FieldView(world)["cities"]) {
    std::string ubid = city["ubid"].str();
    foreign += ubid != Guards::ubid(cities[id]["co"].str());
    most = std::max(most, ++holders[ubid]);
    Value next = city["pu2"].GetNumber();
    // In an open city pu2 is the moment at which it opened; in a closed one it is the next
    // opening, never more than one period away.
    EXPECT_TRUE(city["isOpen"].b() ? next <= now : next > now && next <= now + WorldWar::kPeriod) << id;
    for (FieldView army : city["battling"]) {
      EXPECT_GT(calcArmyValue(army["units"]), 0) << id;
      // Once a war is over, only the holder's armies may be left.
      EXPECT_TRUE(city["isOpen"].b() || army["ubid"] == ubid) << id;
    }
  }
  std::printf("%d cities in foreign hands, %d conquests a day, %d for one guard\n", foreign, conquests / 30,
              most);
  // Wide bounds for the balance, not exact results. The division drops the rest, so "more than 50
  // a day" takes at least 1'530 conquests in the month.
  EXPECT_GT(foreign, 40);
  EXPECT_LT(foreign, 210);
  EXPECT_GT(conquests / 30, 50);
  EXPECT_LT(conquests / 30, 250);
  EXPECT_LT(most, 60);
}

TEST_F(WorldWarTest, ItIsTheSameHoweverOftenSomebodyAsks) {
  BSONObject other = BSONObject::obj();
  Random same{5};
  WorldWar often(other, {.cities = cities, .capitals = capitals, .names = names, .gameSettings = settings},
                 same);
  war.playOn(now);
  // The last of these steps is at 40 halves of an hour, the same 20 hours that the other war takes
  // in one stride. With the same seed the worlds must be equal in everything, so chances may be
  // drawn only by what happens, not by how often somebody asks.
  for (int n = 0; n <= 40; ++n) often.playOn(now + n * kHour / 2);
  war.playOn(now + 20 * kHour);
  EXPECT_EQ(world, other);
}

TEST_F(WorldWarTest, ACityCanBeAttackedFromTheFirstMomentToTheLast) {
  war.playOn(now);
  Value begins = bern()["pu2"].GetNumber();
  // Both ends belong to the war: it can be joined at the very moment of the opening and exactly
  // one hour later, but not one moment before or after.
  EXPECT_FALSE(war.deploy(kBern, army("ann", "a", 1), begins - 1));
  EXPECT_TRUE(war.deploy(kBern, army("ann", "a", 1), begins));
  EXPECT_TRUE(war.deploy(kBern, army("bob", "a", 1), begins + kHour));
  EXPECT_FALSE(war.deploy(kBern, army("ann", "a", 1), begins + kHour + 1));
  EXPECT_FALSE(war.deploy("nowhere", army("ann", "a", 1), begins));
  // The next opening counts from the last one and not from the call that ended the war, so late
  // calls don't shift it.
  EXPECT_EQ(bern()["pu2"], begins + WorldWar::kPeriod);
}

TEST_F(WorldWarTest, WhoStandsOnTheFieldAtTheEndHoldsTheCity) {
  beginQuietly();
  EXPECT_FALSE(war.begin(kBern, now)) << "there is a war already";
  war.deploy(kBern, army("weak", "a", 0.1), now);
  EXPECT_EQ(bern()["battling"].Count(), 0) << "the garrison has beaten him";
  war.deploy(kBern, army("ann", "a", 3), now);
  FieldView scores = bern()["battleScore"];
  // The two share what the garrison was worth: the first is paid for what he destroyed before he
  // lost, the second for the rest.
  EXPECT_NEAR(static_cast<double>(scores["weak"]["score"].GetNumber() + scores["ann"]["score"].GetNumber()),
              300, 3);
  war.deploy(kBern, army("amy", "a", 0.5), now);
  EXPECT_EQ(bern()["battling"].Count(), 2) << "she has joined him";
  // Still two fights, as whoever joins his own brotherhood doesn't fight.
  EXPECT_EQ(bern()["battleHistory"].Count(), 2);
  war.deploy(kBern, army("bob", "b", 1, 20), now);
  ASSERT_EQ(bern()["battling"].Count(), 1) << "he has beaten both";
  FieldView bob = bern()["battling"][0];
  // Illusions help him to win but must not turn into troops: he can't come out with more than he
  // brought.
  EXPECT_LE(bob["units"]["lightInfantry"]["own"], grown["units"]["lightInfantry"]["own"].GetNumber());

  war.playOn(now + kHour + 1);
  EXPECT_EQ(bern()["ubid"], "b");
  EXPECT_EQ(bern()["lv"], 1);
  EXPECT_EQ(bern()["ownerList3"], BSONObject::arr({"bob"}));
  EXPECT_EQ(bern()["ownerInfo3"]["brotherhoodName"], "b");
  EXPECT_EQ(bern()["ownerInfo3"]["brotherhood"]["brotherhoodName"], "b");
  EXPECT_FALSE(bern()["battling"][0]["deployMulti"]) << "illusions end with the war";
  EXPECT_GT(FieldView(world)["brotherhoods"]["b"]["score"], 0);
  // Other cities may have had their wars in this hour too, so the outcome is looked up by city.
  auto ours = std::ranges::find(war.outcomes, kBern, &WorldWar::Outcome::city);
  ASSERT_NE(ours, war.outcomes.end());
  EXPECT_TRUE(ours->isConquered);
}

TEST_F(WorldWarTest, ASpecialCityPaysItsHolderAlsoWhenNobodyHasFought) {
  const Value points = FieldView(settings)["worldWarSettings"]["specialCityScore"].GetNumber();
  settings["worldWarSettings"]["specialCityList"][kBern] = 1;
  beginQuietly();
  war.deploy(kBern, army("ann", "a", 3), now);
  war.playOn(now + 3 * kHour);
  ASSERT_EQ(bern()["ubid"], "a");
  // The holder is no longer listed when he is paid, so the entry has to be made anew, with its
  // name.
  world["brotherhoods"] = DataTree::obj();  // there was an election
  war.playOn(bern()["pu2"].GetNumber());
  Field(world)["cities"][kBern].RemoveField("guardComes");
  // While the war is on, pu2 is still its opening, so this is well after its end. Nobody has come,
  // and the score can only be the city's own points.
  war.playOn(bern()["pu2"].GetNumber() + 3 * kHour);
  EXPECT_EQ(FieldView(world)["brotherhoods"]["a"]["score"], points);
  EXPECT_EQ(FieldView(world)["brotherhoods"]["a"]["brotherhoodName"], "a");
  for (auto [ubid, one] : FieldView(world)["brotherhoods"])
    EXPECT_TRUE(ubid == "a" || one["score"] != points) << ubid;
}

// He has troops there, and comes back with another brotherhood.
TEST_F(WorldWarTest, NobodyFightsHimself) {
  beginQuietly();
  war.deploy(kBern, army("ann", "a", 3), now);
  war.deploy(kBern, army("amy", "a", 0.5), now);
  const BSONObject before = bern()["battling"];
  // Ann's earlier troops are worth far more than these, but they don't fight their own player.
  // Only Amy's stand against them, and they are enough.
  war.deploy(kBern, army("ann", "b", 0.05), now);
  EXPECT_EQ(bern()["battling"], before) << "amy has beaten him";
  const Value score = bern()["battleScore"]["ann"]["score"].GetNumber();

  war.deploy(kBern, army("ann", "b", 2), now);
  // The troops that were there go over to the new brotherhood unharmed, and those that have just
  // won stand beside them.
  FieldView armies = bern()["battling"];
  ASSERT_EQ(armies.Count(), 2);
  EXPECT_EQ(armies[0]["units"], before[0]["units"]) << "nobody has fought them";
  for (FieldView one : armies) {
    EXPECT_EQ(one["id"], "ann");
    EXPECT_EQ(one["ubid"], "b");
    EXPECT_EQ(one["data"]["brotherhood"]["brotherhoodName"], "b");
  }
  // Every hundred of value destroyed gives one point. before[1] is Amy's army; were Ann's own
  // troops paid for as well, the difference would be several times larger.
  EXPECT_NEAR(static_cast<double>(bern()["battleScore"]["ann"]["score"].GetNumber() - score),
              static_cast<double>(calcArmyValue(before[1]["units"])) / 100, 2)
      << "he is paid for amy's troops alone";
  war.playOn(now + kHour + 1);
  EXPECT_EQ(bern()["ubid"], "b");
  EXPECT_EQ(bern()["ownerList3"], BSONObject::arr({"ann"}));
}

TEST_F(WorldWarTest, OfALongAbsenceOnlyTheLastDayIsFought) {
  war.playOn(now);
  war.playOn(now + 1000 * kDay);
  // Nothing from the first 999 days is made up for, so a long absence costs no more than a day,
  // and no city has gained a level for each war that was left out.
  for (const WorldWar::Outcome& outcome : war.outcomes) EXPECT_GE(outcome.time, now + 999 * kDay);
  EXPECT_GT(war.outcomes.size(), 300U);
  EXPECT_LE(bern()["lv"], 4);
}

TEST_F(WorldWarTest, WithoutSettingsNothingCanBeAttacked) {
  settings.RemoveField("worldWarSettings");
  war.playOn(now);
  war.playOn(now + kDay);
  // It doesn't matter which of the two refuses: if begin() does, deploy() is not even called.
  EXPECT_FALSE(war.begin(kBern, now + kDay) && war.deploy(kBern, army("ann", "a", 1), now + kDay + 1));
  EXPECT_TRUE(war.outcomes.empty());
}

}  // namespace
