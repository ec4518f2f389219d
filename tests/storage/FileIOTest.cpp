// Loads the world's tables from the files of a stand-in for the server.
#include "storage/FileIO.h"

#include "storage/Packing.h"
#include "tests/shared/TestPlatform.h"

namespace {

// Sixteen characters long, like the other key used below, so the wrong-key case differs in the key
// itself and not in its length.
constexpr std::string_view kKey = "PALISADEPALISADE";

std::string readText(const std::filesystem::path& path) {
  std::ifstream in(path);
  return {std::istreambuf_iterator<char>(in), {}};
}

struct FileIOThreads : testing::Test {
  FileIOThreads() {
    fio.key = kKey;
    // Plays the server for one file. The name is noted before the lookup, so a request for a file
    // that the server lacks shows in fetched too.
    fio.fetch = [this](std::string_view name) -> RoutineOf<Fetched> {
      co_await nextFrame();
      fetched += std::string(name) + " ";
      if (onFetch) onFetch();
      auto file = server.find(name);
      if (file == server.end()) co_return Fetched::unknown;
      co_return p.files.write(std::string(name) + ".bytes", file->second) ? Fetched::kept : Fetched::notKept;
    };
    for (const DataFile& file : kDataFiles)
      serve(file.name, packDataFile(readText(cities / (std::string(file.name) + ".json")), kKey));
  }
  // Bytes and expected sum change together, so a file served here fits its sum whatever it holds.
  void serve(std::string_view name, const std::string& packed) {
    server[std::string(name)] = packed;
    fio.md5[std::string(name)] = packing::md5(packed);
  }

  // One start of the game.
  std::optional<DataFiles> load() {
    std::optional<DataFiles> loaded;
    fetched.clear();
    p.game.start([&]() -> Routine { loaded = co_await fio.load(); });
    Hand(p).advance(2);
    // The routine writes to the local variable by reference, so it must be over before this
    // function returns.
    EXPECT_EQ(p.routines.count(), 0u);
    return loaded;
  }

  const std::filesystem::path cities = PALISADE_ROOT "/server/data/cities";
  std::map<std::string, std::string, std::less<>> server;
  std::string fetched;
  std::function<void()> onFetch;
  TestPlatform p;
  // Must stay below p, from which it is built: members are initialised in the order of their
  // declaration.
  FileIO fio{p.files, p.log};
};

TEST_F(FileIOThreads, FetchesWhatIsMissingOrWrongAndLoadsAll) {
  auto loaded = load();
  ASSERT_TRUE(loaded);
  EXPECT_EQ(fetched, "citiesHash countriesArray countriesHash countryCityMap countryCapitalMap ");
  for (const DataFile& file : kDataFiles)
    EXPECT_EQ(loaded.value().*file.tree, XSONObject(readText(cities / (std::string(file.name) + ".json"))))
        << file.name;
  EXPECT_TRUE(load());
  EXPECT_EQ(fetched, "");

  const std::string whole = p.files.read("countriesHash.bytes").value();
  // Nothing at all, a lost beginning, one character too many, and a file well packed with the
  // right key whose content does not fit the expected sum.
  const std::string damaged[] = {"", whole.substr(16), whole + " ", packDataFile("{}", kKey)};
  // The good files are not read again: they may be gone by now.
  onFetch = [&] { p.files.remove("citiesHash.bytes"); };
  for (const std::string& content : damaged) {
    p.files.write("countriesHash.bytes", content);
    // Put back for each round, as onFetch removed it in the round before; otherwise it would be
    // fetched as well.
    p.files.write("citiesHash.bytes", server["citiesHash"]);
    ASSERT_TRUE(load());
    EXPECT_EQ(fetched, "countriesHash ");
    EXPECT_EQ(p.files.read("countriesHash.bytes"), whole);
  }
}

TEST_F(FileIOThreads, AFileThatStaysWrongEndsTheStart) {
  // Each of these is served with its own correct sum, so the refusal has to come from opening or
  // parsing it. The number of twenty nines is beyond 64 bits, which end near 1.8e19.
  const std::string cases[] = {
      packDataFile("{}", "ANOTHERKEY123456"),
      packing::encrypt("{}", kKey),
      packDataFile("text", kKey),
      packDataFile("[99999999999999999999]", kKey),
      "",
  };
  ASSERT_TRUE(load());
  for (const std::string& packed : cases) {
    serve("countriesArray", packed);
    EXPECT_FALSE(load());
    EXPECT_EQ(fetched, "countriesArray ");
  }
  // Only the sum changes here, so what the server sends no longer fits it, and one request is
  // still all that is made.
  fio.md5["countriesArray"] = "another";
  EXPECT_FALSE(load());
  EXPECT_EQ(fetched, "countriesArray ");
  server.erase("countriesArray");
  EXPECT_FALSE(load());
  EXPECT_EQ(fetched, "countriesArray ");
}

TEST(FileIO, TakesWhatComesWithTheGame) {
  TestFolder folder;
  auto options = testOptions(folder.path / "data");
  options.assets = folder.path / "assets";
  std::filesystem::create_directories(options.assets);
  GamePlatform p(options);
  FileIO fio(p.files, p.log);
  fio.folder = "second";
  fio.key = kKey;
  // This server knows no file, so loading can succeed only with what lies in the assets.
  fio.fetch = [](std::string_view) -> RoutineOf<Fetched> { co_return Fetched::unknown; };
  for (const DataFile& file : kDataFiles) {
    std::string packed = packDataFile("{\"x\":1}", kKey);
    fio.md5[std::string(file.name)] = packing::md5(packed);
    std::ofstream(options.assets / (std::string(file.name) + ".bytes"), std::ios::binary) << packed;
  }
  std::optional<DataFiles> loaded;
  p.play<Root>().start([&]() -> Routine { loaded = co_await fio.load(); });
  Hand(p).advance(1);
  ASSERT_TRUE(loaded);
  EXPECT_EQ(loaded->countryCityMap["x"], 1);
  // The assets have no such folder, so this copy was made while loading.
  EXPECT_TRUE(p.files.exists("second/countryCityMap.bytes"));
}

}  // namespace
