/*
 * Checks that a protected password opens only unchanged and with its key, which is kept in two
 * files. Fresh Passwords objects on the same folder stand for later starts, so they show what the
 * files alone preserve. Damage to one file is mended from the other, and damage to both loses the
 * old values but not the ability to protect new ones.
 */
#include "storage/Passwords.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include "engine/Files.h"
#include "engine/Log.h"
#include "tests/shared/TestFolder.h"

namespace {

constexpr char kKey[] = ".device/passwords.key", kSecondKey[] = ".device/passwords.key2";

TEST(Passwords, OnlyTheWholeValueAndItsKeyOpenIt) {
  TestFolder folder;
  Log log(false);
  Files files(folder.path, "", log);
  Passwords passwords(files, log);
  EXPECT_EQ(passwords.open(passwords.protect("")), "");
  // Lengths that fill their Base64 text: each of its letters counts.
  for (const std::string& password : {std::string("it"), std::string("a secret"), std::string(299, 'x')}) {
    std::string stored = passwords.protect(password);
    // The same password gives another text each time, so stored values can't be compared to find
    // equal passwords.
    EXPECT_NE(stored, passwords.protect(password));
    EXPECT_EQ(passwords.open(stored), password);
    for (size_t i = 0; i < stored.size(); i += 7) {
      std::string damaged = stored;
      // The letter put in always differs from the one it replaces, so each round does damage the
      // value.
      damaged[i] = damaged[i] == 'A' ? 'B' : 'A';
      if (!Passwords::isProtected(damaged)) continue;  // it looks like one that was never protected
      EXPECT_EQ(passwords.open(damaged), std::nullopt) << i;
    }
    for (size_t length = 12; length < stored.size(); length += 5)
      EXPECT_EQ(passwords.open(stored.substr(0, length)), std::nullopt) << length;
  }
  EXPECT_EQ(passwords.open("an old clear one"), "an old clear one");

  struct stat state;
  ASSERT_EQ(stat((folder / kKey).c_str(), &state), 0);
  EXPECT_EQ(state.st_mode & 0777, 0600u);

  // One of the two keys is enough, and mends the other.
  std::string stored = passwords.protect("secret"), key = files.read(kKey).value(), changed = key;
  // One flipped bit keeps the length, so the content itself has to be checked, unlike with "cut
  // off".
  changed[5] ^= 1;
  for (const char* damaged : {kKey, kSecondKey})
    for (const std::string& content : {std::string("cut off"), changed}) {
      ASSERT_TRUE(files.write(damaged, content));
      EXPECT_EQ(Passwords(files, log).open(stored), "secret");
      EXPECT_EQ(files.read(kKey), key);
      EXPECT_EQ(files.read(kSecondKey), key);
    }

  // Without its key a value is no password. Damaged keys are replaced.
  for (const char* both : {kKey, kSecondKey}) ASSERT_TRUE(files.write(both, "damaged"));
  Passwords later(files, log);
  EXPECT_EQ(later.open(stored), std::nullopt);
  // A new object opens it, so the replacement key has reached the files.
  EXPECT_EQ(Passwords(files, log).open(later.protect("new")), "new");
}

TEST(Passwords, NothingIsProtectedUnderAKeyThatCannotBeKept) {
  TestFolder folder;
  Log log(false);
  Files files(folder.path, "", log);
  files.allow = [](std::string_view, const std::filesystem::path&) { return false; };
  EXPECT_EQ(Passwords(files, log).protect("secret"), "");
}

TEST(PasswordsThreads, FirstStartsAtOnceEndWithOneKey) {
  TestFolder folder;
  Log log(false);
  std::vector<std::string> stored(8);
  {
    // The inner block joins all threads before the results are read. Each writes its own element,
    // so the vector needs no lock.
    std::vector<std::jthread> starts;
    for (std::string& one : stored) {
      starts.emplace_back([&] {
        Files files(folder.path, "", log);
        one = Passwords(files, log).protect("secret");
      });
    }
  }
  Files files(folder.path, "", log);
  for (const std::string& one : stored) EXPECT_EQ(Passwords(files, log).open(one), "secret");
}

}  // namespace
