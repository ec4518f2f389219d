#include "server/Store.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <unistd.h>

#include "engine/Files.h"
#include "engine/Log.h"
#include "server/GameTime.h"
#include "tests/shared/TestFolder.h"

namespace {

constexpr std::string_view kPurse = "purses/*";

struct StoreTest : testing::Test {
  TestFolder folder;
  Log log{false};
  Files files{folder.path, folder / "assets", log};

  void write(const std::string& file, std::string_view content) {
    std::filesystem::create_directories((folder / file).parent_path());
    std::ofstream(folder / file) << content;
  }
};

// A disk on which one operation fails, or that one and all after it. Several threads use it at once.
class FailingDisk {
 public:
  enum Fault { once, forGood };
  FailingDisk(Files& files, Value done, Fault fault) : files_(files), left_(done), fault_(fault) {
    files.allow = [this](std::string_view operation, const Files::Path& path) {
      std::lock_guard lock(mutex_);
      if (!works_ || left_-- == 0) {
        hasFailed_ = true;
        works_ = fault_ == once;
        return false;
      }
      follow(operation, path);
      return true;
    };
  }
  ~FailingDisk() { files_.allow = nullptr; }

  bool hasFailed() const { return hasFailed_; }
  void repair() { left_ = -1; }

 private:
  // The power can be cut at any time: the list of renames waits until all files are flushed, the first rename until the
  // list is, and the list is emptied when all renames are.
  void follow(std::string_view operation, const Files::Path& path) {
    if (operation == "write") loose_.insert(path);
    if (operation == "flush") loose_.erase(path);
    if (operation != "rename") return;
    const Files::Path data = files_.path("renames.json")->parent_path();
    EXPECT_FALSE(loose_.contains(path) || loose_.contains(data)) << path;
    EXPECT_TRUE(loose_.empty() || path.parent_path() != data) << path;
    loose_.insert(path.parent_path());
  }

  Files& files_;
  std::mutex mutex_;
  Value left_;
  Fault fault_;
  bool works_ = true, hasFailed_ = false;
  std::set<Files::Path> loose_;  // what a power cut could undo
};

// Saves of few files, and of so many that threads write them.
struct StoreThreads : StoreTest {
  static bool fill(Store& store, int purses, Value coins) {
    for (int n = 0; n < purses; ++n) store.change(kPurse, std::to_string(n))["coins"] = coins;
    return store.save();
  }
  // One amount, unless a save was carried out by half.
  static std::set<Value> coins(Store& store, int purses) {
    std::set<Value> all;
    for (int n = 0; n < purses; ++n) all.insert(store.read(kPurse, std::to_string(n))["coins"].GetNumber());
    return all;
  }
};

// Whichever operation is the last that the disk carries out, all files are the old ones or all are new.
TEST_F(StoreThreads, WhatChangesTogetherIsStoredTogether) {
  for (const int purses : {2, 9}) {
    std::filesystem::remove_all(folder / "purses");
    std::set<Value> gains;
    bool stopped = true;
    for (Value done = 0, last = 0; stopped; ++done) {
      {
        Store store(files, log);
        FailingDisk disk(files, done, FailingDisk::forGood);
        fill(store, purses, last + 1);
        stopped = disk.hasFailed();
      }
      Store store(files, log);
      const std::set<Value> found = coins(store, purses);
      ASSERT_EQ(found.size(), 1U) << purses << " purses, stopped after " << done;
      gains.insert(*found.begin() - std::exchange(last, *found.begin()));
    }
    EXPECT_EQ(gains, (std::set<Value>{0, 1}));
  }
}

// One operation fails, and the disk works again. The next start must read what the store has said meanwhile.
TEST_F(StoreThreads, ADiskThatFailsOnceLeavesNothingHalfDone) {
  for (const int purses : {1, 2, 9}) {
    std::filesystem::remove_all(folder / "purses");
    std::set<bool> outcomes;
    bool failed = true;
    for (Value done = 0, last = 0; failed; ++done) {
      SCOPED_TRACE(std::to_string(purses) + " purses, operation " + std::to_string(done));
      Store store(files, log);
      FailingDisk disk(files, done, FailingDisk::once);
      const bool saved = fill(store, purses, last + 1);
      failed = disk.hasFailed();
      disk.repair();
      outcomes.insert(saved);
      last += saved;
      EXPECT_EQ(coins(store, purses), std::set<Value>{last});
      store.change(kPurse, "cleo")["coins"] = done;
      EXPECT_TRUE(store.save());
      Store next(files, log);
      EXPECT_EQ(coins(next, purses), std::set<Value>{last});
    }
    EXPECT_EQ(outcomes.size(), 2U);
  }
}

// This disk is done with a file when all 16 wait for it, and so it is with the folder of each after the renames.
TEST_F(StoreThreads, ManyFilesWaitForTheDiskTogether) {
  std::mutex mutex;
  std::condition_variable another;
  int waiting = 0;
  files.allow = [&](std::string_view operation, const Files::Path& path) {
    if (operation != "flush" || path.string().find("purses") == std::string::npos) return true;
    std::unique_lock lock(mutex);
    const int all = ++waiting <= 16 ? 16 : 32;
    another.notify_all();
    return another.wait_for(lock, std::chrono::seconds(20), [&] { return waiting >= all; });
  };
  Store store(files, log);
  EXPECT_TRUE(fill(store, 16, 1));
  EXPECT_EQ(waiting, 32);
}

// While it lives, a new thread asks for more memory than any machine has.
struct NoMoreThreads {
  NoMoreThreads() {
    pthread_getattr_default_np(&usual);
    pthread_attr_t greedy;
    pthread_attr_init(&greedy);
    pthread_attr_setstacksize(&greedy, size_t{1} << 50);
    pthread_setattr_default_np(&greedy);
  }
  ~NoMoreThreads() { pthread_setattr_default_np(&usual); }
  pthread_attr_t usual;
};

TEST_F(StoreThreads, SavesAlsoWhenNoThreadCanBeStarted) {
  NoMoreThreads none;
  EXPECT_THROW(std::thread([] {}).join(), std::system_error);
  Store store(files, log);
  EXPECT_TRUE(fill(store, 12, 1));
  Store next(files, log);
  EXPECT_EQ(coins(next, 12), std::set<Value>{1});
}

// Each thread has a file open until the disk is done with it.
TEST_F(StoreThreads, SavesAlsoWhenFewFilesCanBeOpen) {
  Store store(files, log);
  ASSERT_TRUE(fill(store, 12, 1));
  files.allow = [](std::string_view operation, const Files::Path&) {
    if (operation == "flush") std::this_thread::sleep_for(std::chrono::milliseconds(20));
    return true;
  };
  rlimit usual{};
  ::getrlimit(RLIMIT_NOFILE, &usual);
  const int next = ::dup(0);
  ::close(next);
  const rlimit few{static_cast<rlim_t>(next) + 3, usual.rlim_max};
  ::setrlimit(RLIMIT_NOFILE, &few);
  EXPECT_TRUE(fill(store, 12, 2));
  ::setrlimit(RLIMIT_NOFILE, &usual);
  Store again(files, log);
  EXPECT_EQ(coins(again, 12), std::set<Value>{2});
}

// Nobody waits until each is gone for good.
TEST_F(StoreThreads, ForgetsWhatIsUnusedAtOnce) {
  Store store(files, log);
  ASSERT_TRUE(fill(store, 12, 1));
  ASSERT_TRUE(fill(store, 12, 2));
  for (const auto& file : std::filesystem::directory_iterator(folder / "purses"))
    std::filesystem::last_write_time(file,
                                     std::filesystem::file_time_type::clock::now() - std::chrono::hours(3));
  store.touch(kPurse, "3");
  store.change(kPurse, "4")["coins"] = 3;
  std::atomic<int> waits = 0;
  files.allow = [&](std::string_view operation, const Files::Path&) {
    waits += operation == "flush";
    return true;
  };
  store.removeUnused(kPurse, std::chrono::hours(2));
  EXPECT_EQ(waits, 0);
  for (int n = 0; n < 12; ++n) EXPECT_EQ(bool(store.read(kPurse, std::to_string(n))), n == 3 || n == 4) << n;
}

TEST_F(StoreTest, WhatCantBeStoredIsUndone) {
  Store store(files, log);
  store.change(kPurse, "ann")["coins"] = 5;
  ASSERT_TRUE(store.save());
  store.change(kPurse, "ann")["coins"] = 6;
  store.change(kPurse, "bob")["coins"] = 7;
  files.allow = [](std::string_view, const Files::Path&) { return false; };
  EXPECT_FALSE(store.save());
  files.allow = nullptr;
  EXPECT_EQ(store.read(kPurse, "ann")["coins"], 5);
  EXPECT_FALSE(store.read(kPurse, "bob"));
}

TEST_F(StoreTest, IdsFromTheNetworkReachNothingElse) {
  write("secret.json", "{\"a\":1}");
  write("purses/deep/secret.json", "{\"a\":1}");
  Store store(files, log);
  for (const std::string& id : {std::string(), std::string("../secret"), std::string("deep/secret"),
                                std::string("."), std::string("secret\0", 7), std::string(300, 'a')}) {
    EXPECT_FALSE(store.read(kPurse, id)) << id;
    EXPECT_THROW(store.change(kPurse, id), std::runtime_error) << id;
  }
}

// Somebody has edited a record by hand. What can't be read must not be overwritten by what was left of it.
TEST_F(StoreTest, ASlipOfTheHandIsAnErrorAndNoLoss) {
  const std::string good = "{\n \"a\" : \"x, \\\" } y\",\n \"b\": [1, 2,\n {}], \"c\": -3, \"d\": true }\n";
  write("purses/good.json", good);
  Store store(files, log);
  EXPECT_EQ(store.read(kPurse, "good").Print(), R"({"a":"x, \" } y","b":[1,2,{}],"c":-3,"d":true})");

  const std::map<std::string, std::pair<std::string, std::string>> slips = {
      {"missing comma", {"{\"a\": 1\n \"b\": 2}", "line 2"}},
      {"missing quote", {"{\"a\": 1,\n \"b: 2,\n \"c\": 3}", "b: 2"}},
      {"missing bracket", {"{\"a\": [1,\n 2, \"b\": 3}", "line 2"}},
      {"cut short", {"{\"a\": 1,\n \"b\": {\"c\": 3", "line 2"}},
      {"a fraction", {"{\"a\": 1.5}", "line 1"}},
      {"empty", {"", "line 1"}},
  };
  for (const auto& [what, slip] : slips) {
    write("purses/slip.json", slip.first);
    try {
      store.change(kPurse, "slip");
      ADD_FAILURE() << what;
    } catch (const std::exception& error) {
      EXPECT_TRUE(std::string_view(error.what()).starts_with("purses/slip.json: ")) << error.what();
      EXPECT_NE(std::string(error.what()).find(slip.second), std::string::npos)
          << what << ": " << error.what();
    }
  }
}

TEST_F(StoreTest, TimeOnlyGoesForwards) {
  int64_t machine = 1'000'000;
  auto clock = [&] { return machine; };
  {
    Store store(files, log);
    GameTime time(store, clock);
    EXPECT_EQ(time.now(), 1'000'000);
    time.move(3'600'000);
    time.move(-5000);
    machine -= 500'000;  // somebody has set the machine's clock back
    EXPECT_EQ(time.now(), 4'600'000);
    machine += 70'000;
    EXPECT_EQ(time.now(), 4'670'000);
    ASSERT_TRUE(store.save());
  }
  machine -= 300'000;
  Store store(files, log);
  GameTime time(store, clock);
  EXPECT_EQ(time.now(), 4'670'000);
  machine += 1;
  EXPECT_EQ(time.now(), 4'670'001);
}

}  // namespace
