// Checks the data that the program leans on and people edit by hand: the texts and the world's cities.
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <regex>

namespace {

using Json = nlohmann::json;
namespace fs = std::filesystem;

// Reads the JSON files from the source tree and checks that they agree with each other, with the
// code and with the folders. readTexts() joins the texts of all files into one object by key,
// which most of the tests on texts and cities look things up in. The tables of nations and cities
// are checked against each other in both directions, and the buildings against what a palace of
// each level can yield.
const fs::path kRoot = PALISADE_ROOT;

// The path is relative to kRoot. A file that can't be opened makes parse() throw, which fails the
// test that asked for it.
Json readJson(const fs::path& path) {
  std::ifstream in(kRoot / path);
  return Json::parse(in);
}

// Their order counts: laidOut() writes the languages of each text in this order.
constexpr const char* kLanguages[] = {"EN", "DE", "FR", "ES", "RU", "AR", "CN", "TW", "JP"};

// As the files of texts are laid out: the game reads them line by line.
std::string laidOut(const Json& texts) {
  // Two keys a and b give "{", then "a": { with its languages on lines of their own, then "}," and
  // "b": {, and "}" twice at the end. Json goes through its keys in alphabetical order, so a file
  // must be sorted too. A language that is absent is written as null and therefore differs from
  // the file.
  std::string file;
  for (const auto& [key, text] : texts.items()) {
    file += (file.empty() ? "{\n" : "},\n") + Json(key).dump() + ": {";
    for (const char* language : kLanguages)
      file += std::string(language == kLanguages[0] ? "\n  \"" : ",\n  \"") + language +
              "\": " + text.value(language, Json()).dump();
  }
  return file + "}\n}\n";
}

// The texts of all features, by their keys.
Json readTexts() {
  Json texts;
  for (const auto& file : fs::directory_iterator(kRoot / "assets/Texts")) {
    Json ofFeature = readJson("assets/Texts" / file.path().filename());
    for (const auto& [key, text] : ofFeature.items()) {
      EXPECT_FALSE(texts.contains(key)) << key << " is in " << file.path() << " and in another file";
      texts[key] = text;
    }
  }
  return texts;
}

// As a set, so that a translation may change the order: "[1] of [2]" and "[2]: [1]" are equal,
// while a text without [2] is not.
std::set<std::string> placeholders(const std::string& text) {
  static const std::regex pattern(R"(\[\d+\])");
  return {std::sregex_token_iterator(text.begin(), text.end(), pattern), {}};
}

TEST(DataFiles, TextsAreLaidOutAsTheGameReadsThem) {
  for (const auto& entry : fs::directory_iterator(kRoot / "assets/Texts")) {
    std::ifstream in(entry.path());
    std::string file(std::istreambuf_iterator<char>(in), {});
    // Not EXPECT_EQ, which would print both texts in full.
    EXPECT_TRUE(file == laidOut(Json::parse(file))) << entry.path() << ": run node scripts/texts.mjs";
    std::string feature = entry.path().stem();
    EXPECT_TRUE(feature == "countries" || fs::is_directory(kRoot / "src" / feature)) << entry.path();
  }
}

TEST(DataFiles, EveryTextIsThereInAllLanguages) {
  const Json texts = readTexts();
  for (const auto& [key, text] : texts.items())
    for (const char* language : kLanguages) {
      SCOPED_TRACE(key + " in " + language);
      std::string translation = text.value(language, "");
      EXPECT_NE(translation, "");
      EXPECT_EQ(placeholders(translation), placeholders(text.value("EN", "")));
    }
}

TEST(DataFiles, EveryKeyInTheCodeHasAText) {
  const Json texts = readTexts();
  // Finds "key"_t, getText("key") and a free text("key"), but not a method call such as
  // game.text("key"). The key lands in the first group or in the second and the other stays empty,
  // so joining both below gives the key.
  const std::regex key(R"re("(\w+)"_t|(?:getText|[^.\w]text)\("(\w+)"[,)])re");
  int found = 0;
  for (const auto& entry : fs::recursive_directory_iterator(kRoot / "src")) {
    std::ifstream in(entry.path());
    for (std::string line; entry.is_regular_file() && std::getline(in, line);) {
      // The whole line is passed over, even if there is code before the comment.
      if (line.find("//") != std::string::npos) continue;
      for (std::sregex_iterator at(line.begin(), line.end(), key), end; at != end; ++at, ++found)
        EXPECT_TRUE(texts.contains((*at)[1].str() + (*at)[2].str())) << entry.path() << ": " << line;
    }
  }
  EXPECT_GT(found, 30);
}

TEST(DataFiles, NationsAndTheirCitiesFitTogether) {
  const Json cities = readJson("server/data/cities/citiesHash.json");
  const Json majorsOf = readJson("server/data/cities/countryCityMap.json");
  const Json capitalOf = readJson("server/data/cities/countryCapitalMap.json");
  const Json nations = readJson("server/data/cities/countriesHash.json");
  const Json list = readJson("server/data/cities/countriesArray.json");
  const Json texts = readTexts();

  std::map<std::string, std::string> majors;  // city → the nation that lists it
  for (const std::string nation : list) {
    SCOPED_TRACE(nation);
    EXPECT_EQ(nations.at(nation).at("na"), nation);
    EXPECT_TRUE(texts.contains(nation)) << "has no name";
    // emplace() refuses a city that is listed already, by this nation or by another.
    for (const std::string id : majorsOf.at(nation)) EXPECT_TRUE(majors.emplace(id, nation).second) << id;
    const std::string capital = capitalOf.at(nation);
    // contains() is asked first, since operator[] would add an empty entry, which would then be
    // left over at the end.
    EXPECT_TRUE(majors.contains(capital) && majors[capital] == nation)
        << "the capital is not among its major cities";
  }
  // Each nation of the list was found in all three tables, so equal sizes mean that the tables
  // hold no others.
  for (const Json* table : {&majorsOf, &capitalOf, &nations}) EXPECT_EQ(table->size(), list.size());
  EXPECT_GE(majors.size(), 60u);

  const std::map<std::string, std::pair<int, int>> ranges = {
      {"la", {-9000, 9000}}, {"lo", {-18000, 18000}}, {"st", {1, 5}}, {"st2", {1, 10}}, {"buf", {1, 12}},
  };
  for (const auto& [id, city] : cities.items()) {
    SCOPED_TRACE(id);
    for (const auto& [key, range] : ranges) {
      ASSERT_TRUE(city.at(key).is_number_integer()) << key;
      EXPECT_GE(city[key], range.first) << key;
      EXPECT_LE(city[key], range.second) << key;
    }
    EXPECT_NE(city.at("na"), "");
    EXPECT_TRUE(nations.contains(city.at("co"))) << city["co"];
    // extract() takes the city out, so that what remains after the loop has no city. A city must
    // be listed by its own nation if its st2 is 10, and by none if it is 9 or less.
    auto major = majors.extract(id);
    EXPECT_EQ(major ? major.mapped() : "", city["st2"] == 10 ? city["co"] : "");
  }
  EXPECT_TRUE(majors.empty()) << majors.begin()->first << " is listed, but there is no such city";
}

TEST(DataFiles, CitiesWithFixedIdsAreCapitalsWithANameInTheTexts) {
  const Json capitalOf = readJson("server/data/cities/countryCapitalMap.json");
  const Json texts = readTexts();
  const std::map<std::string, std::string> capitals = {
      {"CN", "a5b8f6b4-9274-4c7e-b816-35b776e160ee"}, {"JP", "ea708771-1956-47f8-898d-340f4a7eec35"},
      {"TW", "94a32db2-76b9-4e32-92f7-0c164cce6864"}, {"US", "311a2b66-b419-4a34-9184-6f676e158657"},
      {"GB", "52abcab2-0336-4621-95fc-de57144c3fbe"}, {"RU", "37162860-cb02-4f7f-94c1-cca0f169dcd1"},
      {"KR", "9bc896f1-bbb2-4155-bcca-ebaa4d0cb6f1"},
  };
  for (const auto& [nation, id] : capitals) {
    EXPECT_EQ(capitalOf.at(nation), id);
    EXPECT_TRUE(texts.contains(id)) << nation;
  }
}

// A price above what the player can store, or a level that he can't reach, would end his game there.
TEST(DataFiles, EveryLevelOfABuildingCanBePaidAndReached) {
  const Json buildings = readJson("server/data/Buildings.json");
  const Json& palace = buildings.at("Palace");
  auto lv = [](int n) { return "lv" + std::to_string(n); };
  auto allowed = [&](const std::string& kind, int palaceLv) {
    return kind == "Palace" ? 1 : palace.at(lv(palaceLv)).at("max" + kind).get<int>();
  };
  // The level the palace must have beforehand: level 3 of the palace itself needs it at 2.
  auto palaceFor = [&](const std::string& kind, int level) {
    return kind == "Palace" ? level - 1 : buildings.at(kind).at(lv(level)).at("unlockPalaceLv").get<int>();
  };
  // What all buildings of a palace level give at their best, without any civilisation.
  struct Best {
    int material = 50'000, experience = 0;
  };
  // Eleven entries, so that the index is the palace level from 1 to 10.
  std::vector<Best> best(11);
  for (int palaceLv = 1; palaceLv <= 10; ++palaceLv)
    for (const auto& [kind, levels] : buildings.items()) {
      int stored = 0;
      // For the palace this comes to n <= palaceLv. Without taking off 1, a palace of level 4
      // would count the gain of level 5 as well.
      for (int n = 1; levels.contains(lv(n)) && palaceFor(kind, n) <= palaceLv - (kind == "Palace"); ++n) {
        const Json& level = levels.at(lv(n));
        if (level.contains("unlockCiv")) break;
        // Experience adds up over all levels, while of the storage only that of the highest level
        // reached counts.
        best[palaceLv].experience += allowed(kind, palaceLv) * level.at("expGained").get<int>();
        stored = level.value("maxMaterial", 0);
      }
      best[palaceLv].material += allowed(kind, palaceLv) * stored;
    }

  for (const auto& [kind, levels] : buildings.items()) {
    // The palace has one entry that is not a level. If a building had only lv1 and lv3, the count
    // of 2 would lead to lv2, which is missing.
    const int count = static_cast<int>(levels.size()) - (kind == "Palace");
    for (int n = 1; n <= count; ++n) {
      SCOPED_TRACE(kind + " " + lv(n));
      ASSERT_TRUE(levels.contains(lv(n))) << "there is a gap";
      const Json& level = levels.at(lv(n));
      if (kind != "Palace" && n == 1) {
        EXPECT_GT(allowed(kind, palaceFor(kind, n)), 0) << "the shop names a palace that is too low";
      }
      // The first palace level asks for a palace of level 0 and is measured by what level 1 gives.
      const Best& there = best[std::max(1, palaceFor(kind, n))];
      EXPECT_LE(level.at("buildMaterial"), there.material);
      // The root is cut off, not rounded: 1800 experience reach level 3, 1799 only level 2.
      EXPECT_LE(level.value("unlockPres", 0), static_cast<int>(std::sqrt(there.experience / 200.)));
      if (kind == "Bank" || kind == "Factory") {
        EXPECT_EQ(level.at("auto").get<int>() % 20, 0) << "a twentieth is paid every three seconds";
      }
    }
  }
}

}  // namespace
