/*
 * Puts the local store through saving, loading, damage and failure. A player lives in run.d.db and
 * is written as one encrypted file per section, with files.md5 beside them and the log-in in
 * auth.db; setPlayer or edits fill the memory, save writes what changed, and load reads it back
 * with the same key. The hook run.files.allow decides whether the disk carries out a file
 * operation. To reveal a mixture of two saves, setAmounts writes one number into several places
 * and amountOnDisk checks that they still agree.
 */
#include "storage/Database.h"

#include "storage/Packing.h"
#include "storage/SectionFiles.h"
#include "tests/shared/PlayerTree.h"
#include "tests/storage/StoreGame.h"

namespace {

namespace fs = std::filesystem;
using Loaded = Database::Loaded;

std::string contentOf(const fs::path& file) {
  std::ostringstream content;
  content << std::ifstream(file, std::ios::binary).rdbuf();
  return content.str();
}

// The files of a folder, each with its time and its content.
std::map<std::string, std::string> filesIn(const fs::path& folder) {
  std::map<std::string, std::string> files;
  for (const auto& entry : fs::recursive_directory_iterator(folder)) {
    if (!entry.is_regular_file()) continue;
    // The time makes a file count as changed even when it was rewritten with the same content.
    auto time = entry.last_write_time().time_since_epoch().count();
    files[fs::relative(entry, folder)] = std::to_string(time) + ' ' + contentOf(entry);
  }
  return files;
}

// What belongs together in these tests: the same amount in three sections, and the password.
constexpr std::array kTogether{"playerInfo", "units", "buildings"};
// The number goes into three sections and the password, so the section files and the log-in must
// agree. takeIdentity comes last, because it takes the password over from playerInfo.
void setAmounts(Database& d, int amount) {
  for (const char* section : kTogether) d.db[section]["amount"] = amount;
  d.db["playerInfo"]["password"] = std::to_string(amount);
  d.takeIdentity();
}
// The amount on the disk, as a new start would find it; -1 if the files don't belong together.
Value amountOnDisk(Platform& platform) {
  XSONObject db = SectionFiles(platform.files, "").load(kPermKey);
  Value amount = db["playerInfo"]["amount"].GetNumber();
  for (const char* section : kTogether)
    if (db[section]["amount"] != amount) return -1;
  return LocalAccounts(platform).readAuth("").password == std::to_string(amount) ? amount : -1;
}

TEST(Database, ThePlayerIsThereAgainAndOneChangeRewritesOneFile) {
  TestFolder folder;
  const XSONObject player = makePlayerTree();
  {
    StoreRun run(folder.path);
    EXPECT_FALSE(run.d.hasAuthFile());
    EXPECT_TRUE(run.d.setPlayer(player, kPermKey));
    EXPECT_TRUE(run.save());
  }
  StoreRun run(folder.path);
  EXPECT_TRUE(run.d.hasAuthFile());
  EXPECT_EQ(run.load(), Loaded::complete);
  EXPECT_TRUE(run.d.db == player);
  EXPECT_TRUE(run.save());
  FieldView info = player["playerInfo"];
  EXPECT_EQ(info["uuid"], run.d.uuid);
  EXPECT_EQ(info["username"], run.d.username);
  EXPECT_EQ(info["password"], run.d.password);
  EXPECT_EQ(info["serverTime"], run.d.serverTime);

  auto before = filesIn(folder.path);
  // playerInfo lies in pi.bytes, and files.md5 changes with it; the other files must keep both
  // content and time.
  run.d.db["playerInfo"]["money"]["curPoints"].IncNumber(1);
  EXPECT_TRUE(run.save());
  std::vector<std::string> changed;
  for (const auto& [name, content] : filesIn(folder.path))
    if (content != before[name]) changed.push_back(name);
  EXPECT_EQ(changed, (std::vector<std::string>{"files.md5", "pi.bytes"}));
}

TEST(Database, TheListOfAccountsTellsANewNameAtOnce) {
  TestFolder folder;
  StoreRun run(folder.path);
  run.d.setPlayer(smallPlayer(), kPermKey);
  EXPECT_TRUE(run.save());
  ASSERT_EQ(run.game.accounts.entries().size(), 1u) << "it begins with the first save";
  EXPECT_EQ(run.game.accounts.entries().front().username, "ann@example.com");
  run.d.db["playerInfo"]["username"] = "anna";
  run.d.db["playerInfo"]["password"] = "new";
  run.d.takeIdentity();
  EXPECT_TRUE(run.save());
  ASSERT_EQ(run.game.accounts.entries().size(), 1u);
  EXPECT_EQ(run.game.accounts.entries().front().username, "anna");
  // With auth.db unreadable the log-in must still be found, and with the new password, not the
  // first one.
  std::ofstream(folder.path / "auth.db") << "damaged";
  EXPECT_TRUE(run.d.readAuthFromFile());
  EXPECT_EQ(run.d.password, "new");
}

TEST(Database, ADamagedSectionEndsTheLoadAndChangesNothing) {
  TestFolder folder;
  StoreRun run(folder.path);
  XSONObject player = smallPlayer();
  player["buildings"]["text"] = std::string(1000, 'x');
  run.d.setPlayer(player, kPermKey);
  ASSERT_TRUE(run.save());
  ASSERT_EQ(run.load(), Loaded::complete);
  auto file = folder.path / "bu.bytes";
  const std::string whole = contentOf(file);
  const std::string otherKey =
      packing::toBase64(packing::encrypt("{\"amount\":7}", "ANOTHERKEY123456")) + "\n";

  // No value deletes the file, an empty one leaves 0 bytes. Cuts at 40 and 64 characters end on
  // whole base64 groups, so decoding alone does not show them, and the last content is well formed
  // but encrypted with another key.
  for (const std::optional<std::string>& damaged :
       {std::optional<std::string>(), std::optional<std::string>(""), std::optional(whole.substr(0, 40)),
        std::optional(whole.substr(0, whole.size() - 2)), std::optional(whole.substr(0, 64)),
        std::optional(otherKey)}) {
    SCOPED_TRACE(damaged.value_or("deleted"));
    fs::remove(file);
    if (damaged) std::ofstream(file) << *damaged;
    // Taken after the damage: a load that fails must not repair, remove or rewrite anything on the
    // disk, and the player loaded before must stay in memory.
    auto before = filesIn(folder.path);
    EXPECT_EQ(run.load(), Loaded::needReLogin);
    run.d.username.clear();
    EXPECT_EQ(run.game.wait(run.d.continueInitFromEncryptedFile()), Loaded::localDBBroken);
    EXPECT_EQ(filesIn(folder.path), before);
    EXPECT_EQ(run.d.db, player);
  }
  // What the log-in then brings makes all files whole again.
  run.d.setPlayer(smallPlayer(), "A-NEW-KEY-123456");
  EXPECT_TRUE(run.save());
  EXPECT_EQ(run.load("A-NEW-KEY-123456"), Loaded::complete);
}

TEST(Database, ASectionWithNothingInItCanBeLeftOut) {
  for (auto [section, loaded] : {std::pair("citiesCache", Loaded::complete),
                                 {"brotherhood", Loaded::complete},
                                 {"units", Loaded::needReLogin},
                                 {"Units", Loaded::needReLogin}}) {
    SCOPED_TRACE(section);
    TestFolder folder;
    StoreRun run(folder.path);
    XSONObject player = smallPlayer();
    player.RemoveField(section);
    run.d.setPlayer(player, kPermKey);
    EXPECT_TRUE(run.save());
    EXPECT_EQ(run.load(), loaded);
  }
}

// Many changes of one character leave something that can be read, as a city without buildings.
TEST(Database, OneChangedCharacterIsNoticed) {
  TestFolder folder;
  StoreRun run(folder.path);
  XSONObject player = smallPlayer();
  for (int n = 0; n < 40; ++n)
    player["buildings"][std::to_string(n)] = BSONObject{{"type", "Bank"}, {"lv", n}};
  run.d.setPlayer(player, kPermKey);
  ASSERT_TRUE(run.save());
  ASSERT_EQ(run.load(), Loaded::complete);
  Random random(3);
  for (const char* name : {"bu.bytes", "pi.bytes", "auth.db"}) {
    const auto file = folder.path / name;
    const std::string whole = contentOf(file);
    for (int n = 0; n < 40; ++n) {
      std::string changed = whole;
      char& letter = changed[static_cast<size_t>(random.below(static_cast<int64_t>(whole.size())))];
      // An A becomes B and anything else A, so the text really changes each time and the new
      // letter is one that base64 allows.
      letter = letter == 'A' ? 'B' : 'A';
      std::ofstream(file) << changed;
      SCOPED_TRACE(changed);
      EXPECT_EQ(run.load(), std::string_view(name) == "auth.db" ? Loaded::complete : Loaded::needReLogin);
      EXPECT_EQ(run.d.username, "ann@example.com");
      EXPECT_EQ(run.d.password, "ann's own");
    }
    std::ofstream(file) << whole;
  }
  fs::remove(folder.path / "files.md5");  // as earlier versions left it
  EXPECT_EQ(run.load(), Loaded::complete);
}

// Whichever file operation is the last one that the disk carries out, what was changed together stays
// together, and what was not saved comes with the next save.
TEST(Database, AFailedSaveIsWholeOrNotThere) {
  TestFolder folder;
  StoreRun run(folder.path);
  run.d.setPlayer(smallPlayer(), kPermKey);
  ASSERT_TRUE(run.save());
  enum Case { stopped, failed, diskFull };
  for (Case now : {stopped, failed, diskFull}) {
    std::set<Value> found;
    bool saved = false;
    // Each round lets one more file operation through than the last, from 0 on, until a save
    // succeeds, so the failure moves through the save step by step. The limit of 60 ends the loop
    // if no save succeeds.
    for (int done = 0; !saved; ++done) {
      SCOPED_TRACE(std::to_string(now) + " after " + std::to_string(done));
      ASSERT_LT(done, 60);
      setAmounts(run.d, 1);
      ASSERT_TRUE(run.save());
      setAmounts(run.d, 2);
      run.files.allow = [now, left = done](std::string_view operation, const fs::path&) mutable {
        // Once left is used up, stopped and failed refuse everything; with a full disk only write
        // and flush fail, and other operations such as remove still work.
        return left-- > 0 || (now == diskFull && operation != "write" && operation != "flush");
      };
      saved = run.save();
      run.files.allow = nullptr;
      if (now != failed) {  // a new start comes before the next save
        Value amount = amountOnDisk(run);
        // The new amount is allowed even when save reported a failure, as that can come after the
        // new files already count. The old one is allowed only after a failed save, and a mixture,
        // -1, in neither case.
        EXPECT_TRUE(amount == 2 || (amount == 1 && !saved)) << amount;
        found.insert(amount);
      }
      EXPECT_TRUE(run.save());
      EXPECT_EQ(amountOnDisk(run), 2);
    }
    // Both amounts must have turned up, or the failures struck on only one side of the moment from
    // which the new files count. For failed nothing is looked up before the next save, so the set
    // stays empty.
    EXPECT_EQ(found.size(), now == failed ? 0u : 2u);
  }
}

// A power cut can bring back what was removed since the folder was last flushed.
TEST(Database, APowerCutLeavesOneMoment) {
  TestFolder folder;
  StoreRun run(folder.path);
  run.d.setPlayer(smallPlayer(), kPermKey);
  ASSERT_TRUE(run.save());
  std::map<fs::path, std::string> removed;
  int writes = std::numeric_limits<int>::max();  // until the cut
  // Keeps the content of what is removed until the flush of a folder makes the removal lasting.
  // Each write takes one from writes, and below 0 every operation is refused: with writes = 1 the
  // first write passes, the second gives -1 and is the cut.
  run.files.allow = [&](std::string_view operation, const fs::path& path) {
    if (operation == "remove" && fs::exists(path)) removed[path] = contentOf(path);
    if (operation == "flush" && fs::is_directory(path)) removed.clear();
    return (writes -= operation == "write") >= 0;
  };
  setAmounts(run.d, 1);
  ASSERT_TRUE(run.save());
  setAmounts(run.d, 2);
  writes = 1;
  EXPECT_FALSE(run.save());
  run.files.allow = nullptr;
  for (const auto& [path, content] : removed) std::ofstream(path) << content;
  EXPECT_EQ(amountOnDisk(run), 1);
}

TEST(Database, SavesOnlyWhenItMayAndKnowsTheKey) {
  TestFolder folder;
  StoreRun run(folder.path);
  Hand hand(run);
  run.d.db = smallPlayer();
  run.d.db.setAllWritable();
  setAmounts(run.d, 0);
  EXPECT_FALSE(run.save());
  hand.advance(1);
  EXPECT_FALSE(fs::exists(folder.path / "pi.bytes"));
  run.d.setPermKey(kPermKey);  // now the save that was asked for
  hand.advance(1);
  EXPECT_EQ(amountOnDisk(run), 0);

  run.d.allowLocalSync = false;
  setAmounts(run.d, 1);
  EXPECT_FALSE(run.save());
  hand.advance(1);
  EXPECT_EQ(amountOnDisk(run), 0);
  run.d.allowLocalSync = true;
  EXPECT_TRUE(run.save());
  EXPECT_EQ(amountOnDisk(run), 1);
  EXPECT_TRUE(run.game.nucleus.idle());
}

// What waits for a save goes on when there is none to come.
TEST(Database, TellsWhetherWhatWasChangedIsSaved) {
  TestFolder folder;
  StoreRun run(folder.path);
  Hand hand(run);
  run.d.setPlayer(smallPlayer(), kPermKey);
  const struct {
    const char* what;
    bool change, diskWorks, allowLocalSync, waits;
  } cases[] = {{"a change", true, true, true, true},
               {"no change", false, true, true, false},
               {"a full disk", true, false, true, true},
               {"saving is off", true, true, false, false}};
  for (const auto& one : cases) {
    SCOPED_TRACE(one.what);
    hand.advance(0.2);
    run.files.allow = [&](std::string_view, const fs::path&) { return one.diskWorks; };
    run.d.allowLocalSync = one.allowLocalSync;
    // The same 7 counts as a change each time, although an earlier case has already brought it to
    // the disk.
    if (one.change) setAmounts(run.d, 7);
    auto saved = run.d.savedSoFar();
    EXPECT_EQ(!saved(), one.waits);
    hand.advance(0.2);
    // True for the full disk too: the answer says that there is nothing more to wait for, not that
    // the save succeeded.
    EXPECT_TRUE(saved());
    run.files.allow = nullptr;
  }
}

TEST(Database, PlainCopiesAreLoadedAndHideWhatIsSecret) {
  TestFolder folder;
  {
    StoreRun run(folder.path);
    run.d.allowDebugDB = true;
    run.d.setPlayer(smallPlayer(), kPermKey);
    ASSERT_TRUE(run.save());
  }
  auto copy = folder.path / "un.json";
  std::string edited = contentOf(copy);
  ASSERT_NE(edited.find("\"amount\":0"), std::string::npos) << edited;
  // The 10 characters are "amount":0 with its quotes. Only the plain copy is edited, so the 5
  // after the load can have come from nowhere else.
  std::ofstream(copy) << edited.replace(edited.find("\"amount\":0"), 10, "\"amount\":5");

  StoreRun run(folder.path);
  run.d.allowDebugDB = true;
  EXPECT_EQ(run.load(), Loaded::complete);
  EXPECT_EQ(run.d.db["units"]["amount"], 5);
  EXPECT_EQ(run.d.password, "ann's own");

  fs::remove(copy);  // one is missing: the encrypted files hold
  // With un.json gone the other copies are not used to fill in: the load takes the encrypted
  // files, where the amount is still 0.
  EXPECT_EQ(run.load(), Loaded::complete);
  EXPECT_EQ(run.d.db["units"]["amount"], 0);
  EXPECT_EQ(run.load("ANOTHERKEY123456"), Loaded::needReLogin);

  std::string all;
  for (const auto& [name, content] : filesIn(folder.path)) all += content;
  for (const auto& line : run.log.lines()) all += line.text;
  for (const char* secret : {"ann's own", kPermKey, "8127364510293"})
    EXPECT_EQ(all.find(secret), std::string::npos) << secret;
}

// The player goes on while the game saves, with all that this means for threads.
TEST(DatabaseThreads, ChangesDuringASaveAreSavedByTheNext) {
  TestFolder folder;
  StoreRun run(folder.path);
  run.d.setPlayer(smallPlayer(), kPermKey);
  int amount = 0;
  for (int frame = 0; frame < 200; ++frame) {
    setAmounts(run.d, ++amount);
    // Asks for a save in each frame without waiting, so amounts can change while an earlier save
    // is running. The last of the 200 has to reach the disk, and the real pauses let saves end on
    // the way.
    run.d.syncLocalDB();
    run.frame(Platform::step);
    if (frame % 50 == 0) std::this_thread::sleep_for(std::chrono::milliseconds(20));
  }
  Hand(run).advance(0.2);
  EXPECT_EQ(amountOnDisk(run), amount);
  EXPECT_EQ(run.log.errors(), 0);
}

// A new game in the same window reads what the one before was still writing.
TEST(DatabaseThreads, TheStoreEndsAfterItsRunningSave) {
  TestFolder folder;
  StoreRun run(folder.path);
  run.d.setPlayer(smallPlayer(), kPermKey);
  ASSERT_TRUE(run.save());
  for (int amount = 1; amount <= 5; ++amount) {
    // Fetched again in each round because play puts a new game in place of the old one; the new
    // one gets its key and its player here.
    auto& game = static_cast<StoreGame&>(run.Platform::game());
    game.d.setPermKey(kPermKey);
    game.d.db = smallPlayer();
    setAmounts(game.d, amount);
    game.d.syncLocalDB();
    run.frame(Platform::step);  // the save begins
    // Ending the old game must wait for its running save; otherwise the read on the next line
    // could find the old amount or a mixture.
    run.play<StoreGame>(fs::path());
    EXPECT_EQ(amountOnDisk(run), amount);
  }
}

}  // namespace
