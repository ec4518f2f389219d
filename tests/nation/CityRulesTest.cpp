// Which cities a player is shown, and what it takes to send troops there.
#include "core/Cities.h"
#include "core/DeployPrice.h"
#include "nation/CityLists.h"
#include "nation/Deployment.h"
#include "nation/NationRules.h"
#include "nation/WarNotices.h"
#include "net/RemoteDatabaseX.h"
#include "tests/core/RulesGame.h"

namespace {

// Checks the rules for cities in the world war on a bare engine: what a deployment costs, why it
// is refused, and how cities are listed, read, announced and defended. The fixture gives the
// engine a player in Paris and the server's city tables. Tests then feed it records through tell()
// or cities.take(), in the form of a server's answer, and ask the rules again. The rules combine
// the player's database with these records, so a change to either can alter the result.
const std::string kBern = "fcb77477-f0ab-42d7-0dc1-2b1a29e134e0",
                  kParis = "5d2191b7-4932-8cb8-1fe3-e108ca199d65",
                  kTokyo = "ea708771-1956-47f8-898d-340f4a7eec35";

// The fixture is built anew for each test, so no record or favourite passes from one to the next.
struct CityRules : testing::Test {
  // The location is in hundredths of a degree: 48.85 north, 2.35 east. The 435 points of time sand
  // just pay for the way to Bern. Attack windows are in seconds: one hour for a city of one star,
  // two for a special one.
  RulesGame game{R"({
      "playerInfo":{"uuid":"u","nation":"FR","location":{"latitude":4885,"longitude":235},
                    "timeSand":{"curPoints":435}},
      "interact":{"ubid":"b"}, "citiesCache":{"occupied":[],"fav":{},"favList":[]},
      "gameSettings":{"wwTSRatio":100,"worldWarSettings":{
          "cityStar1AttackWindow":3600,"specialCityAttackWindow":7200,
          "specialCityList":{"ea708771-1956-47f8-898d-340f4a7eec35":1}}}})"};
  // Refers into game and so has to be declared after it.
  DataEngine& i = game.i;

  CityRules() {
    // The tables come from the source tree, so the counts and distances expected below change when
    // those files do.
    auto read = [](const std::string& name) {
      std::ifstream file(PALISADE_ROOT "/server/data/cities/" + name + ".json");
      return XSONObject(std::string(std::istreambuf_iterator<char>(file), {}));
    };
    i.cities.set({.citiesHash = read("citiesHash"),
                  .countryCityMap = read("countryCityMap"),
                  .countryCapitalMap = read("countryCapitalMap")});
  }
  // The next war over a city begins then.
  void tell(const std::string& city, Value begins, const BSONObject& more = BSONObject::obj()) {
    // The start of the war and the fields of more make one record, which goes in as if the server
    // had been asked for this city alone.
    BSONObject record{{"pu2", begins}};
    record.Merge(more);
    i.cities.take({{"citiesData", BSONObject{{"requestedCitiesData", BSONObject{{city, record}}}}}});
  }
};

TEST_F(CityRules, TheWayCostsTimeSand) {
  EXPECT_EQ(getCityDeployDistance(i, kBern), 435);
  // At a ratio of 100 each kilometre costs one point.
  EXPECT_EQ(getCityDeployTS(i, kBern), 435);
  EXPECT_EQ(getCityDeployTS(i, "nowhere"), 0) << "and never less";
  // The ratio is a percentage, and the result is rounded to the nearest whole: 1234 * 10 / 100 =
  // 123.4 gives 123, with the factor 0.8 it is 98.72 and gives 99, and 4 * 10 / 100 = 0.4 costs
  // nothing.
  EXPECT_EQ(deployTimeSand(1234, 10), 123);
  EXPECT_EQ(deployTimeSand(1234, 10, 0.8f), 99);
  EXPECT_EQ(deployTimeSand(4, 10), 0);
}

TEST_F(CityRules, WhyNotDeploy) {
  constexpr Value kNow = RulesGame::now;
  // An empty key means that nothing stands in the way.
  auto why = [&](const std::string& city) { return whyNotDeploy(i, city).key; };
  EXPECT_EQ(why(kBern), "AttackTimeMissed") << "nothing is known of it";
  // Both ends of the window belong to it: a war can be joined in the second it begins and exactly
  // an hour later, but not one second before or after.
  for (auto [begins, key] : {std::pair(kNow + 1, "AttackTimeMissed"),
                             {kNow, ""},
                             {kNow - kHour, ""},
                             {kNow - kHour - 1, "AttackTimeMissed"}}) {
    tell(kBern, begins);
    EXPECT_EQ(why(kBern), key) << begins - kNow;
  }
  // Two hours after its start Bern would be closed. Tokyo is still open, so the check goes on to
  // the time sand, and 435 points don't reach that far.
  tell(kTokyo, kNow - 2 * kHour);
  EXPECT_EQ(why(kTokyo), "DeployPlayerTSHint") << "a special city's war is longer, and the way is far";
  tell(kBern, kNow);
  i.d.db["interact"]["ubid"] = "";
  EXPECT_EQ(why(kBern), "AllianceMemberOnly");
  // The palace is checked before the brotherhood: while both are missing the palace is named, and
  // once it has level 5 the brotherhood is named again.
  i.d.db["gameSettings"]["pvpControl"] = BSONObject{{"wwUnlockPalaceLv", 5}};
  EXPECT_EQ(why(kBern), "WWNeedPalace");
  i.d.db["buildings"] = BSONObject{{"palaceLv", 5}};
  EXPECT_EQ(why(kBern), "AllianceMemberOnly");
}

TEST_F(CityRules, CitiesAtWarComeFirst) {
  auto nearby = listCities(i, CityList::nearby);
  EXPECT_EQ(nearby.size(), 24U);
  // Without any war the nearest city leads, and the player is in Paris.
  EXPECT_EQ(nearby[0], kParis);
  EXPECT_EQ(listCities(i, CityList::major).size(), 418U);
  EXPECT_EQ(listCities(i, CityList::special), std::vector{kTokyo});
  tell(kBern, RulesGame::now);
  // Tokyo's war begins a second from now, so it can't be attacked yet. It still goes before cities
  // with no known war, but after Bern, where one is under way.
  tell(kTokyo, RulesGame::now + 1);
  EXPECT_EQ(listCities(i, CityList::nearby)[0], kBern);
  auto major = listCities(i, CityList::major);
  EXPECT_EQ(major[0], kBern);
  EXPECT_EQ(major[1], kTokyo) << "the next war";
  EXPECT_EQ(listCities(i, CityList::nation, "CH")[0], kBern);
  // A nation that has no cities gives an empty list, not an error.
  EXPECT_TRUE(listCities(i, CityList::nation, "none").empty());
}

TEST_F(CityRules, TheServerIsToldWhatIsNearAndHis) {
  BSONObject nearby = BSONObject::arr();
  // The request has to name the nearby cities in the order of the list.
  for (const std::string& city : listCities(i, CityList::nearby)) nearby.Add(city);
  // One frame is enough for the news to put its question in the queue, where it can be compared
  // without a server.
  i.nation.news.frame(0);
  EXPECT_TRUE(i.r.waiting(service::queryCitiesData, BSONObject{{"queryNearby", true},
                                                               {"locationKey", "4885,235"},
                                                               {"NearbyUCIDList", nearby},
                                                               {"queryOccupied", true},
                                                               {"uuid", "u"},
                                                               {"ubid", "b"},
                                                               {"queryMajor2", true}}));
}

TEST_F(CityRules, EachPartOfAnAnswerIsRead) {
  // "his" comes twice in one answer, and the occupied cities win over the major ones: level 3
  // stays, not 1.
  i.cities.take({{"citiesData", BSONObject(R"({"majorCitiesData":{"major":{"lv":1}, "his":{"lv":1}},
      "nearbyCitiesData":{"near":{"lv":2}}, "occupiedCitiesData3":{"his":{"lv":3}}})")}});
  // A later answer about one city replaces what was known of it and leaves the others alone.
  i.cities.take({{"citiesData", BSONObject(R"({"requestedCitiesData":{"major":{"lv":4}}})")}});
  EXPECT_EQ(i.cities.cityXSON().Print(), R"({"major":{"lv":4},"his":{"lv":3},"near":{"lv":2}})");
}

TEST_F(CityRules, TenFavourites) {
  auto nearby = listCities(i, CityList::nearby);
  for (size_t n = 0; n < 10; ++n) EXPECT_TRUE(addCityToFavoriate(i, nearby[n]));
  // Adding a favourite again succeeds even when the list is full, because it takes no new place.
  // Only an eleventh city is refused, until another is removed.
  EXPECT_TRUE(addCityToFavoriate(i, nearby[0])) << "he is one already";
  EXPECT_FALSE(addCityToFavoriate(i, nearby[10]));
  deleteCityFromFavoriate(i, nearby[0]);
  EXPECT_TRUE(addCityToFavoriate(i, nearby[10]));
  EXPECT_EQ(listCities(i, CityList::favoriate).size(), 10U);
  EXPECT_FALSE(isCityFavoriate(i, nearby[0]));
}

// Whoever starts his game when they begin reads of his own capital and of the special cities.
TEST_F(CityRules, WarsAreAnnounced) {
  const std::string red = "<color=#FF8672>", green = "<color=#1BE800FF>", end = "</color>";
  // Green marks what belongs to the player's nation, red what is foreign.
  const std::string defend = green + "Paris" + end + ", our capital, can be attacked now: win it or hold it!",
                    invade = "World news: " + red + "Tokyo" + end + ", a special city, can be attacked now!",
                    own = "World news: " + green + "Tokyo" + end +
                          ", our capital, can be attacked now: win it or hold it!";
  using Texts = std::vector<std::string>;
  // A war is announced from a minute before its start to a minute after it, both included; one
  // second further there is silence. Tokyo is both special and Japan's capital, yet a Japanese
  // player gets one message, not two. Paris is no special city, so others don't read of it.
  const struct {
    std::string nation;
    Value paris, tokyo;  // how far away their wars are
    Texts read;
  } cases[] = {{"FR", 0, 0, {defend, invade}},
               {"FR", -kMinute, kMinute, {defend, invade}},
               {"FR", -kMinute - 1, kMinute + 1, {}},
               {"JP", 0, 0, {own}},
               {"DE", 0, 0, {invade}},
               {"none", 0, 0, {invade}}};
  for (const auto& one : cases) {
    SCOPED_TRACE(one.nation);
    i.d.db["playerInfo"]["nation"] = one.nation;
    tell(kParis, RulesGame::now + one.paris);
    tell(kTokyo, RulesGame::now + one.tokyo);
    announceWars(i);
    Texts read;
    // The broadcasts are taken out as they are read, or the next case would find them again.
    for (const Shell::Passing& message : std::exchange(i.shell.broadcasts, {})) read.push_back(message.text);
    EXPECT_EQ(read, one.read);
  }
}

TEST_F(CityRules, PlacesAndOwners) {
  // The player owns the city though he stands second in the list. His 5 points come after x with
  // 9, so his rank is 2, shared points with y or not.
  tell(kBern, 0,
       BSONObject(
           R"({"ownerList3":["x","u"],"battleScore":{"x":{"score":9},"u":{"score":5},"y":{"score":5}}})"));
  tell(kTokyo, 0, BSONObject(R"({"ownerList3":["x"],"battleScore":{"x":{"score":9}}})"));
  EXPECT_TRUE(isCityOwner(i, kBern));
  EXPECT_EQ(getCityDeployRank(i, kBern), 2);
  EXPECT_FALSE(isCityOwner(i, kTokyo));
  // Rank 0 means that he has no score there.
  EXPECT_EQ(getCityDeployRank(i, kTokyo), 0);
}

TEST_F(CityRules, HeDefendsWhereHisBrotherhoodStands) {
  // Armies in the field decide first: one foreign army is enough to deny a city of his
  // brotherhood, and two of its own give it a foreign one. With no army there, the city's ubid
  // counts, even against his own name among the owners. Without any ubid, his being an owner is
  // enough.
  for (const auto& [record, isOurs] : {std::pair(R"({"ubid":"b","ownerList3":["x"]})", true),
                                       {R"({"ubid":"b","battling":[]})", true},
                                       {R"({"ubid":"b","battling":[{"ubid":"other"}]})", false},
                                       {R"({"ubid":"other","ownerList3":["u"]})", false},
                                       {R"({"ubid":"other","battling":[{"ubid":"b"},{"ubid":"b"}]})", true},
                                       {R"({"ownerList3":["x","u"],"battling":[{"units":{}}]})", true},
                                       {R"({"ownerList3":["x"]})", false},
                                       {"{}", false},
                                       {R"({"ubid":""})", false}}) {
    tell(kBern, RulesGame::now, BSONObject(record));
    EXPECT_EQ(isCityDefended(i, kBern), isOurs) << record;
  }
  // The last record names no brotherhood and now he has none either. Two missing ids must not
  // count as the same one.
  i.d.db["interact"]["ubid"] = "";
  EXPECT_FALSE(isCityDefended(i, kBern)) << "nobody's brother";
}

}  // namespace
