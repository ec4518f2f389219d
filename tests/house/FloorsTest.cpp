// Reads the source as text: who includes whom, and what no compiler minds.
#include <gtest/gtest.h>

#include <regex>

namespace {

namespace fs = std::filesystem;

// The folders in the order in which the README names them.
std::vector<std::string> house() {
  // Takes the name out of the first column: both "| `src/city/` | ..." and "| `server/` | ..."
  // count, as city and server. The order of the rows becomes the order of the floors, so moving a
  // row changes what may be included.
  const std::regex row(R"(\| `(?:src/)?(\w+)/` \|.*)");
  std::vector<std::string> folders;
  std::ifstream in(fs::path(PALISADE_ROOT) / "README.md");
  std::smatch found;
  for (std::string line; std::getline(in, line);)
    if (std::regex_match(line, found, row)) folders.push_back(found[1]);
  return folders;
}

// What is wrong with a line in a file of that folder; empty: nothing.
std::string wrongWith(const std::string& line, const std::string& folder) {
  // Static, so that the README is read once and not for every line of the source.
  static const std::vector<std::string> kHouse = house();
  static const std::regex kInclude(R"re(#include "(\w+)/.*)re");
  std::smatch found;
  // Lines that are no include, includes without a folder and those of the same folder are done
  // with here, so the README's table is not asked about them.
  if (!std::regex_match(line, found, kInclude) || found[1] == folder) return "";
  auto other = std::ranges::find(kHouse, found[1].str()), own = std::ranges::find(kHouse, folder);
  if (other == kHouse.end() || own == kHouse.end()) return "is not in the README's table";
  // Positions in the table are compared: a folder may use only those named before it.
  if (other >= own) return "stands behind " + folder;
  // A folder behind the server would pass the comparison above, so the server is ruled out by
  // name. The server's own files have returned earlier.
  return *other == "server" ? "belongs to the server" : "";
}

TEST(Floors, AFileIncludesOnlyWhatStandsBeforeIt) {
  // The rule is tried on made-up lines first; if it let everything pass, the search through the
  // files would prove nothing.
  for (auto [folder, line, wrong] : std::initializer_list<std::array<std::string, 3>>{
           {"city", R"(#include "core/Goods.h")", ""},
           {"city", R"(#include "city/Bank.h")", ""},
           {"city", R"(#include "army/ArmyRules.h")", "stands behind city"},
           {"army", R"(#include "city/City.h")", ""},
           {"combat", R"(#include "ui/Panel.h")", "stands behind combat"},
           {"server", R"(#include "combat/Strength.h")", ""},
           {"server", R"(#include "ui/Panel.h")", "stands behind server"},
           {"shop", R"(#include "server/Call.h")", "belongs to the server"},
           {"shop", R"(#include "cellar/Rat.h")", "is not in the README's table"},
           {"cellar", R"(#include "core/Goods.h")", "is not in the README's table"},
           {"shop", "#include <map>", ""}})
    EXPECT_EQ(wrongWith(line, folder), wrong) << folder << ": " << line;

  int files = 0;
  for (const char* top : {"src", "server"}) {
    fs::path root = fs::path(PALISADE_ROOT) / top;
    for (const auto& entry : fs::recursive_directory_iterator(root)) {
      auto extension = entry.path().extension();
      if (extension != ".h" && extension != ".cpp") continue;
      ++files;
      auto relative = fs::relative(entry.path(), root);
      // In src the first part of the path is the folder: city/Bank.h gives "city". Everything
      // below server counts as one folder, however deep it lies.
      std::string folder = std::string(top) == "server" ? "server" : relative.begin()->string();
      if (!relative.has_parent_path() && folder != "server") continue;  // src/main.cpp stands above all
      std::ifstream in(entry.path());
      for (std::string line; std::getline(in, line);)
        EXPECT_EQ(wrongWith(line, folder), "") << entry.path() << ": " << line;
    }
  }
  // A wrong root with empty folders would otherwise pass without a single file having been read.
  EXPECT_GT(files, 0);
}

// The README tells how to search them.
TEST(Floors, AHeaderBeginsWithWhatItIsFor) {
  for (const char* top : {"src", "server"})
    for (const auto& entry : fs::recursive_directory_iterator(fs::path(PALISADE_ROOT) / top)) {
      if (entry.path().extension() != ".h") continue;
      std::ifstream in(entry.path());
      std::string line;
      std::getline(in, line);
      EXPECT_TRUE(line.starts_with("// ")) << entry.path();
    }
}

// What the compiler breaks without a word (see engine/Routine.h).
TEST(Floors, ARoutineAwaitsInAStatementOfItsOwn) {
  // Allows a comment, or a co_await that comes first, after "co_return ", or after an assignment
  // with or without a type, also behind "if (...) { " on the same line. "Value n = co_await f();"
  // fits; "g(co_await f());" does not, nor does a line with a question mark behind the co_await.
  const std::regex allowed(R"(\s*(//.*|(.*\) \{ )?([\w:<>&, ]+ )?([\w.*>-]+ = |co_return )?co_await [^?]*))");
  for (const auto& entry : fs::recursive_directory_iterator(fs::path(PALISADE_ROOT) / "src")) {
    std::ifstream in(entry.path());
    for (std::string line; entry.is_regular_file() && std::getline(in, line);) {
      // Lines with a quotation mark are left out, so an await with a text among its arguments is
      // not checked.
      bool isCode = line.find("co_await ") != std::string::npos && line.find('"') == std::string::npos;
      EXPECT_TRUE(!isCode || std::regex_match(line, allowed)) << entry.path() << ": " << line;
    }
  }
}

// ./test NAME looks for tests in this way, and builds the program of their folder.
TEST(Floors, TestsLieWhereTheyAreFound) {
  for (const std::string& folder : house())
    EXPECT_TRUE(fs::is_directory(fs::path(PALISADE_ROOT) / "tests" / folder)) << folder;
  // The name and the opening brace must stand on the line of the TEST itself; a definition broken
  // over two lines fails.
  const std::regex wanted(R"(TEST(_F|_P)?\(\w+, \w+\) \{.*)");
  int tests = 0;
  for (const auto& entry : fs::recursive_directory_iterator(fs::path(PALISADE_ROOT) / "tests")) {
    if (entry.path().extension() != ".cpp") continue;
    std::ifstream in(entry.path());
    for (std::string line; std::getline(in, line);) {
      if (!line.starts_with("TEST")) continue;
      ++tests;
      EXPECT_TRUE(entry.path().stem().string().ends_with("Test")) << entry.path();
      EXPECT_TRUE(std::regex_match(line, wanted)) << entry.path() << ": " << line;
    }
  }
  EXPECT_GT(tests, 0);
}

TEST(Floors, TheServerAddsAllItsFeatures) {
  const fs::path server = fs::path(PALISADE_ROOT) / "server";
  auto read = [](const fs::path& path) {
    std::ifstream in(path);
    return std::string(std::istreambuf_iterator<char>(in), {});
  };
  const std::string list = read(server / "GameServer.cpp");
  // Begins with a line break, so only definitions at the start of a line are found, not calls or
  // indented ones.
  const std::regex definition(R"(\nvoid (add\w+)\(Realm& realm\) \{)");
  int features = 0;
  for (const auto& entry : fs::directory_iterator(server)) {
    if (entry.path().extension() != ".cpp") continue;
    const std::string file = read(entry.path());
    for (std::sregex_iterator at(file.begin(), file.end(), definition), end; at != end; ++at) {
      const std::string name = (*at)[1];
      if (file.find(name + "(realm);") != std::string::npos) continue;  // a part of the feature in that file
      ++features;
      // The space and the comma enclose the whole name: addShop is not found within addShopOffers.
      // The last name in the list needs its comma too.
      EXPECT_NE(list.find(" " + name + ","), std::string::npos) << name << " is missing in GameServer.cpp";
    }
  }
  EXPECT_GT(features, 0);
}

// Client and server are linked together in tests, where two classes of one name would become one.
TEST(Floors, NoTwoClassesShareAName) {
  // The whole line has to match, from its first column up to a brace. Indented classes and forward
  // declarations are therefore not counted.
  const std::regex definition(R"((?:class|struct) (\w+)(?: final)?(?: :[^:].*)? \{.*)");
  const std::regex space(R"(namespace (\w+) \{)");
  std::map<std::string, fs::path> homes;
  for (const char* top : {"src", "server"}) {
    for (const auto& entry : fs::recursive_directory_iterator(fs::path(PALISADE_ROOT) / top)) {
      if (entry.path().extension() != ".h") continue;
      std::ifstream in(entry.path());
      std::smatch found;
      std::string within;
      for (std::string line; std::getline(in, line);) {
        // Holds the namespace opened last and is not reset when that one closes, so a class
        // further down the header still counts under it.
        if (std::regex_match(line, found, space)) within = found[1].str() + "::";
        if (!std::regex_match(line, found, definition)) continue;
        auto [home, isNew] = homes.emplace(within + found[1].str(), entry.path());
        // emplace() keeps the first home and gives it back, so a second find is accepted only if
        // it is in the same header.
        EXPECT_TRUE(isNew || home->second == entry.path())
            << found[1] << ": " << home->second << ", " << entry.path();
      }
    }
  }
  EXPECT_GT(homes.size(), 50u);
}

}  // namespace
