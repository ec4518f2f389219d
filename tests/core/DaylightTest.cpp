/*
 * Works out the hours of sunrise and sunset from date and latitude, and tells day from night by
 * them. sunInfo writes the hours into the player's location, and dayOrNight compares the clock
 * with them.
 */
#include "core/Daylight.h"

#include "tests/core/RulesGame.h"

namespace {

struct Daylight : testing::Test {
  RulesGame game{R"({"playerInfo":{}})"};
  Clock& clock = game.platform.clock;

  void set(int month, int day, int hour, int minute = 0) {
    using namespace std::chrono;
    // With the zone at 0 the hour set here is also the local hour, wherever the test runs.
    clock.setZone(0);
    auto date = sys_days(year(2026) / month / day) + hours(hour) + minutes(minute);
    clock.hold(duration_cast<milliseconds>(date.time_since_epoch()).count());
  }
};

TEST_F(Daylight, FollowsDateAndLatitude) {
  struct Case {
    int latitude, month, day;
    Value rise, set;
  };
  // Latitudes are in hundredths of a degree, so 6000 is 60 degrees north. South of the equator the
  // seasons swap: -6000 in June equals 6000 in December. At the pole the day lasts from 0 to 24 or
  // has no length at all.
  const Case cases[] = {
      {4885, 3, 21, 6, 18},  {0, 6, 20, 6, 18},    {6000, 6, 20, 3, 20},   {6000, 12, 20, 8, 15},
      {-6000, 6, 20, 8, 15}, {9000, 6, 20, 0, 24}, {9000, 12, 20, 12, 12}, {5200, 1, 10, 7, 16},
  };
  for (const Case& one : cases) {
    SCOPED_TRACE(testing::Message() << one.latitude << " on " << one.month << '/' << one.day);
    game.i.d.db["playerInfo"]["location"] = BSONObject{{"latitude", one.latitude}, {"longitude", 235}};
    set(one.month, one.day, 0);
    sunInfo(game.i);
    EXPECT_EQ(game.at("playerInfo.location.sunRise"), one.rise);
    EXPECT_EQ(game.at("playerInfo.location.sunSet"), one.set);
    EXPECT_EQ(game.at("playerInfo.location.latitude"), one.latitude);
  }
}

TEST_F(Daylight, IsFromSixToSixWhereNobodyKnowsBetter) {
  auto isDay = [&](int hour, int minute) {
    set(5, 5, hour, minute);
    return dayOrNight(game.i);
  };
  game.i.d.db["playerInfo"]["location"] = BSONObject::obj();
  sunInfo(game.i);
  EXPECT_FALSE(isDay(5, 59));
  EXPECT_TRUE(isDay(6, 0));
  // Both ends belong to the day, and minutes count: 18:00 is day and 18:01 is not.
  EXPECT_TRUE(isDay(18, 0));
  EXPECT_FALSE(isDay(18, 1));
  // sunInfo isn't called again, so the stored hours decide.
  game.i.d.db["playerInfo"]["location"] = BSONObject{{"allowLocation", true}, {"sunRise", 6}, {"sunSet", 17}};
  EXPECT_TRUE(isDay(17, 0));
  EXPECT_FALSE(isDay(17, 30));
}

}  // namespace
