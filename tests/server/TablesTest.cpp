// What the server gives out follows the rules in tables.mjs, which whoever changes the balance runs. He does so while
// others play.
#include "server/Tables.h"

#include <gtest/gtest.h>

#include "engine/Files.h"
#include "engine/Log.h"
#include "tests/shared/Tables.h"
#include "tests/shared/TestFolder.h"

namespace {

namespace fs = std::filesystem;

// The tables that are kept with the source. The tests change only copies of them.
const fs::path kData = PALISADE_ROOT "/server/data";

std::string contentOf(const fs::path& file) {
  std::ifstream in(file);
  return {std::istreambuf_iterator<char>(in), {}};
}

// What it has to say; nothing if all is well.
std::string run(const fs::path& script) {
  // Errors are read along with the output, so a script that breaks off says something too and
  // can't pass for one that found nothing wrong.
  const std::string command = "node '" + script.string() + "' 2>&1";
  std::unique_ptr<FILE, int (*)(FILE*)> out(::popen(command.c_str(), "r"), ::pclose);
  std::string said;
  // An int, because EOF must differ from every byte, also from 255.
  for (int letter; (letter = std::fgetc(out.get())) != EOF;) said += static_cast<char>(letter);
  return said;
}

TEST(Tables, FollowTheirRulesAndMakeNoGemsOutOfGems) {
  TestFolder folder;
  fs::copy(kData, folder.path, fs::copy_options::recursive);
  // The script writes the tables anew in the copy. If they then differ from those in the source,
  // somebody changed a table by hand, or a rule without running it.
  EXPECT_EQ(run(folder / "tables.mjs"), "");
  for (const auto& entry : fs::directory_iterator(kData)) {
    if (!entry.is_regular_file()) continue;
    EXPECT_TRUE(contentOf(entry.path()) == contentOf(folder / entry.path().filename()))
        << entry.path() << ": run node server/data/tables.mjs";
  }

  BSONObject settings = serverTable("gameSettings");
  // At so low a price, gems could be turned into goods and back into more gems. The script has to
  // name the way by which that works.
  settings["shopControl"]["brotherhood"]["gem"]["price"] = 100;  // coins for ten gems
  std::ofstream(folder / "gameSettings.json") << settings.Print();
  const std::string said = run(folder / "tables.mjs");
  EXPECT_NE(said.find("DoubleMaterial, donation, goods for coins"), std::string::npos) << said;
}

TEST(Tables, WhoWalksThroughOneThatIsSavedGoesOnInIt) {
  TestFolder folder;
  Log log{false};
  Files files{folder / "data", folder.path, log};
  Tables tables(files, log);
  auto save = [&](const char* text) { std::ofstream(folder / "players.json") << text; };
  save(R"({"Ann": {}, "Bob": {}})");
  std::string met;
  // The file is replaced in the middle of the walk, and asking again gives the new table at once.
  // The old one must live on until the walk is over: it still comes to Bob, and never to Cleo.
  for (auto [name, player] : tables["players"]) {
    met += name;
    save(R"({"Cleo": {}})");
    EXPECT_TRUE(tables["players"].HasField("Cleo"));
  }
  EXPECT_EQ(met, "AnnBob");
}

}  // namespace
