/*
 * Checks how accounts are kept in two places that repair each other: an auth.db in each account's
 * folder and one list in the preferences. readAuth takes the account from the file and brings the
 * list up to date, or falls back on the list when the file is damaged; findAccounts rebuilds the
 * list from the folders. The fixture can replace the accounts object while the platform keeps
 * files and preferences, which stands for a restart. Further tests search what is stored and
 * logged for passwords in clear.
 */
#include "storage/LocalAccounts.h"

#include "tests/shared/TestPlatform.h"

namespace {

namespace fs = std::filesystem;

// The first password holds backslashes and quotes, so it comes back whole only if it is escaped
// properly on the way.
const Account ann{"4d0c-77", "ann@example.com", "ann's \\\"own\\\""}, ben{"be11-00", "ben", "ben's own"};

struct LocalAccountsTest : testing::Test {
  TestPlatform p;
  // Optional, so that startAgain can destroy it and build a new one over the same platform.
  std::optional<LocalAccounts> accounts{p};

  void startAgain() { accounts.emplace(p); }
  std::string list() const { return p.preferences.text("localAccounts"); }
  std::string show() const {  // uuid, name and folder, an account a line
    std::string all;
    for (const auto& entry : accounts->entries())
      all += entry.uuid + ' ' + entry.username + ' ' + entry.prefix + '\n';
    return all;
  }
  // Everything on the device, and all that was logged.
  std::string everything() const {
    std::string all;
    // The walk gives full paths, but p.files takes names relative to the data folder. A file that
    // cannot be read adds nothing.
    for (const auto& entry : fs::recursive_directory_iterator(p.options.data))
      if (entry.is_regular_file()) all += p.files.read(fs::relative(entry, p.options.data)).value_or("");
    for (const auto& line : p.log.lines()) all += line.text;
    return all;
  }
};

void expectAccount(const Account& found, const Account& expected) {
  EXPECT_EQ(found.uuid, expected.uuid);
  EXPECT_EQ(found.username, expected.username);
  EXPECT_EQ(found.password, expected.password);
}

TEST_F(LocalAccountsTest, TheListFollowsTheAccountOfEachFolder) {
  ASSERT_TRUE(accounts->writeAuth(ann, ""));
  // writeAuth touches only the file; the entry appears once readAuth has read it. The top folder,
  // named by an empty text, is listed as keb.
  EXPECT_EQ(show(), "");
  startAgain();
  expectAccount(accounts->readAuth(""), ann);
  EXPECT_EQ(show(), "4d0c-77 ann@example.com keb\n");
  std::string before = list();
  startAgain();
  expectAccount(accounts->readAuth(""), ann);
  EXPECT_EQ(list(), before) << "written though nothing had changed";

  // A further account, in a folder of its own, changes only its own entry.
  ASSERT_TRUE(accounts->writeAuth(ben, ben.uuid));
  ASSERT_TRUE(accounts->set(ben, ben.uuid));
  expectAccount(accounts->readAuth(ben.uuid), ben);
  EXPECT_EQ(show(), "4d0c-77 ann@example.com keb\nbe11-00 ben be11-00\n");

  // A new name and password, and then somebody else in the first folder.
  Account renamed{ann.uuid, "anna", "new"}, carl{"ca71", "carl", "carl's"};
  ASSERT_TRUE(accounts->writeAuth(renamed, ""));
  // The uuid is the same, so the entry is changed in its place and keeps its position.
  accounts->readAuth("");
  EXPECT_EQ(show(), "4d0c-77 anna keb\nbe11-00 ben be11-00\n");
  std::ofstream(p.options.data / "auth.db") << "damaged";
  // The file is unreadable now, so this account comes from the list, with the new name and
  // password.
  expectAccount(accounts->readAuth(""), renamed);
  ASSERT_TRUE(accounts->writeAuth(carl, ""));
  accounts->readAuth("");
  // A folder has one entry at most: another uuid in the first folder drops the old entry, and the
  // new one goes to the end.
  EXPECT_EQ(show(), "be11-00 ben be11-00\nca71 carl keb\n");

  EXPECT_TRUE(accounts->contains(ben.uuid));
  EXPECT_TRUE(accounts->remove(ben.uuid));
  EXPECT_FALSE(accounts->contains(ben.uuid));
  EXPECT_EQ(show(), "ca71 carl keb\n");
}

TEST_F(LocalAccountsTest, TheListStandsInForADamagedAccountFile) {
  fs::path file = p.options.data / "auth.db";
  accounts->writeAuth(ann, "");
  std::string whole = *p.files.read("auth.db");
  // These 59 characters come before the password. Of the cuts below, 1 and 20 end before the name,
  // 40 ends inside it, and 70 and 100 leave a readable name with a broken password.
  ASSERT_EQ(whole.find(R"({"uuid":"4d0c-77","username":"ann@example.com","password":")"), 0u) << whole;
  std::string wrongPassword = whole;
  wrongPassword[wrongPassword.size() - 10] ^= 1;
  std::vector<std::string> damaged{
      "", "[]", "\"\"", R"({"uuid":99999999999999999999})", std::string(500, '{'), wrongPassword};
  for (size_t length : {1, 20, 40, 70, 100}) damaged.push_back(whole.substr(0, length));

  for (bool listed : {false, true}) {
    for (const std::string& content : damaged) {
      SCOPED_TRACE(content);
      // Each round starts without a list, or an entry from the round before could stand in for the
      // file.
      p.preferences.remove("localAccounts");
      std::ofstream(file) << whole;
      // Reads the whole file once, which puts the account on the list before the file is damaged.
      if (listed) accounts->readAuth("");
      std::ofstream(file) << content;
      Account found = accounts->readAuth("");
      if (listed) {
        expectAccount(found, ann);
      } else {
        // Without a list no password may be made up, and uuid and name are either both found or
        // both missing.
        EXPECT_EQ(found.password, "");
        EXPECT_EQ(found.uuid.empty(), found.username.empty());
      }
    }
  }
  // Not for somebody else's file.
  accounts->writeAuth(ben, "");
  std::string other = *p.files.read("auth.db");
  // 47 characters come before this password, so the cut leaves uuid and name whole. They differ
  // from the entry that the list has for the folder, which therefore must not be used.
  std::ofstream(file) << other.substr(0, 60);
  EXPECT_NE(accounts->readAuth("").username, ann.username);
}

TEST_F(LocalAccountsTest, ADamagedListIsNoList) {
  accounts->writeAuth(ann, "");
  // Broken JSON, an array, a bare word, an object whose values are no accounts, and a number
  // beyond 64 bits. The account file stays whole, so one readAuth brings the entry back.
  for (const char* damaged :
       {"{", "[1,2]", "what", R"({"a":1,"b":"text","c":[]})", R"({"a":99999999999999999999})"}) {
    p.preferences.set("localAccounts", damaged);
    startAgain();
    EXPECT_EQ(show(), "") << damaged;
    accounts->readAuth("");
    EXPECT_EQ(show(), "4d0c-77 ann@example.com keb\n") << damaged;
  }
}

// Any character of the list can change, also one after which it is still a list.
TEST_F(LocalAccountsTest, TheFoldersBringBackWhatTheListHasLost) {
  const Account carl{"ca71", "carl", "carl's", true};
  for (const Account& one : {ann, ben, carl}) {
    fs::path folder = one == ann ? "" : one.uuid;
    ASSERT_TRUE(accounts->writeAuth(one, folder));
    // This enters the account in the list, so no readAuth is needed before the list is compared.
    ASSERT_TRUE(accounts->setDefaultAccount(one, folder));
  }
  // The removal has to outlast the list: in the loop below findAccounts must not bring this
  // account back, though the list is damaged.
  ASSERT_TRUE(accounts->remove(ben.uuid));
  const std::string whole = list(), first = "4d0c-77 ann@example.com keb\n", second = "ca71 carl ca71\n";
  ASSERT_EQ(show(), first + second);
  for (size_t at = 0; at < whole.size(); at += 3) {
    std::string damaged = whole;
    damaged[at] ^= 1;
    SCOPED_TRACE(damaged);
    p.preferences.set("localAccounts", damaged);
    startAgain();
    accounts->findAccounts();
    // Either order will do, since an entry that was lost may be added again behind the one that
    // remained.
    EXPECT_TRUE(show() == first + second || show() == second + first) << show();
    expectAccount(accounts->readAuth(carl.uuid), carl);
  }
  // Undoes the removal: with the list gone altogether, findAccounts now finds this account as
  // well.
  ASSERT_TRUE(accounts->set(ben, ben.uuid));
  p.preferences.remove("localAccounts");
  accounts->findAccounts();
  EXPECT_EQ(show(), "4d0c-77 ann@example.com keb\nbe11-00 ben be11-00\nca71 carl ca71\n");
}

TEST_F(LocalAccountsTest, AGuestsNewNameAndTheOneBeforeAreKeptOutOfSight) {
  // The same uuid under an earlier name, so guest and named are one account before and after the
  // change.
  const Account guest{ann.uuid, "Guest1", "guest's own"};
  BSONObject wish{
      {"uuid", ann.uuid}, {"username", ann.username}, {"password", "ann's own"}, {"nation", "FR"}};
  const Account named{ann.uuid, ann.username, "ann's own"};
  ASSERT_TRUE(accounts->keepWish(wish, guest, ""));
  EXPECT_EQ(accounts->wish(ann.uuid, "").value().Print(), wish.Print());
  // Each name leads to the other one, and an account with another uuid gets nothing.
  EXPECT_EQ(accounts->otherName(guest, ""), named);
  EXPECT_EQ(accounts->otherName(named, ""), guest);
  EXPECT_FALSE(accounts->otherName(ben, ""));
  // Both passwords end in the word searched for, so one search covers the two.
  EXPECT_EQ(everything().find("own"), std::string::npos) << everything();
}

TEST_F(LocalAccountsTest, ClearPasswordsOfEarlierVersionsAreProtectedAtOnce) {
  p.preferences.set(
      "localAccounts",
      R"({"4d0c-77":{"uuid":"4d0c-77","username":"ann","password":"open1","prefix":"keb"},)"
      R"("be11-00":{"uuid":"be11-00","username":"ben","password":"open2","prefix":"be11-00"}})");
  std::ofstream(p.options.data / "auth.db")
      << R"({"uuid":"4d0c-77","username":"ann","password":"open1"})" << '\n';
  // The object of the fixture was built before the old list was put in place, so a new one has to
  // start from it.
  startAgain();
  EXPECT_EQ(accounts->readAuth("").password, "open1");
  EXPECT_EQ(accounts->readAuth("be11-00").password, "open2");  // from the list: there is no file
  // Both passwords begin with this word. By now the list and the file must have been written anew
  // without it.
  EXPECT_EQ(everything().find("open"), std::string::npos) << everything();
}

}  // namespace
