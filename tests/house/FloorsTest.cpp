// Reads every #include line of the project: a file may
// include only from its own folder or from a lower floor.
#include <gtest/gtest.h>

#include <regex>

namespace {

namespace fs = std::filesystem;

const std::map<std::string, int> kFloors = {
    {"datatree", 1}, {"engine", 1},      {"storage", 2}, {"net", 3},      {"core", 4},
    {"ui", 5},       {"army", 6},        {"city", 6},    {"battle", 7},   {"inventory", 7},
    {"king", 7},     {"brotherhood", 7}, {"nation", 7},  {"worldmap", 7}, {"quests", 7},
    {"shop", 7},     {"social", 7},      {"signin", 7},  {"game", 8},     {"server", 8},
};

// The folder that an #include "folder/File.h" line names, or nothing.
std::string includedFolder(const std::string& line) {
  if (!line.starts_with("#include \"")) return "";
  auto path = line.substr(10);
  auto slash = path.find('/');
  return slash == std::string::npos ? "" : path.substr(0, slash);
}

TEST(Floors, NoFileIncludesFromAHigherFloor) {
  int files = 0;
  for (const char* top : {"src", "server"}) {
    fs::path root = fs::path(PALISADE_ROOT) / top;
    if (!fs::exists(root)) continue;
    for (const auto& entry : fs::recursive_directory_iterator(root)) {
      auto extension = entry.path().extension();
      if (extension != ".h" && extension != ".cpp") continue;
      ++files;
      auto relative = fs::relative(entry.path(), root);
      std::string folder = std::string(top) == "server" ? "server" : relative.begin()->string();
      if (relative.has_parent_path() || folder == "server") {
        ASSERT_TRUE(kFloors.contains(folder)) << folder << " has no floor";
      } else {
        continue;  // src/main.cpp stands above all floors
      }
      std::ifstream in(entry.path());
      for (std::string line; std::getline(in, line);) {
        std::string other = includedFolder(line);
        if (other.empty() || other == folder) continue;
        ASSERT_TRUE(kFloors.contains(other)) << entry.path() << ": " << line;
        EXPECT_LT(kFloors.at(other), kFloors.at(folder)) << entry.path() << ": " << line;
      }
    }
  }
  EXPECT_GT(files, 0);
}

// What the compiler breaks without a word (see engine/Routine.h).
TEST(Floors, ARoutineAwaitsInAStatementOfItsOwn) {
  const std::regex allowed(R"(\s*(//.*|(.*\) \{ )?([\w:<>&, ]+ )?([\w.*>-]+ = |co_return )?co_await [^?]*))");
  for (const auto& entry : fs::recursive_directory_iterator(fs::path(PALISADE_ROOT) / "src")) {
    std::ifstream in(entry.path());
    for (std::string line; entry.is_regular_file() && std::getline(in, line);) {
      bool isCode = line.find("co_await ") != std::string::npos && line.find('"') == std::string::npos;
      EXPECT_TRUE(!isCode || std::regex_match(line, allowed)) << entry.path() << ": " << line;
    }
  }
}

// Client and server are linked together in tests, where two classes of one name would become one.
TEST(Floors, NoTwoClassesShareAName) {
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
        if (std::regex_match(line, found, space)) within = found[1].str() + "::";
        if (!std::regex_match(line, found, definition)) continue;
        auto [home, isNew] = homes.emplace(within + found[1].str(), entry.path());
        EXPECT_TRUE(isNew || home->second == entry.path())
            << found[1] << ": " << home->second << ", " << entry.path();
      }
    }
  }
  EXPECT_GT(homes.size(), 50u);
}

}  // namespace
