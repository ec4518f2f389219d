#include "server/Store.h"

#include <gtest/gtest.h>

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

// Ann gives 10 to Bob. Whichever operation is the last that the disk carries out, nothing is lost or doubled.
TEST_F(StoreTest, WhatChangesTogetherIsStoredTogether) {
  std::set<Value> seen;
  bool saved = false;
  for (int done = 0; !saved; ++done) {
    ASSERT_LT(done, 50);
    files.allow = nullptr;
    {
      Store store(files, log);
      store.change(kPurse, "ann")["coins"] = 100;
      store.change(kPurse, "bob")["coins"] = 0;
      ASSERT_TRUE(store.save());
    }
    {
      Store store(files, log);
      store.change(kPurse, "ann")["coins"] = 90;
      store.change(kPurse, "bob")["coins"] = 10;
      bool cut = false;
      files.allow = [&, left = done](std::string_view, const Files::Path&) mutable {
        return !(cut = left-- <= 0);
      };
      store.save();
      saved = !cut;
    }
    files.allow = nullptr;
    Store store(files, log);
    Value ann = store.read(kPurse, "ann")["coins"].GetNumber();
    EXPECT_EQ(ann + store.read(kPurse, "bob")["coins"].GetNumber(), 100) << "stopped after " << done;
    seen.insert(ann);
  }
  EXPECT_EQ(seen, (std::set<Value>{90, 100}));
}

// One operation fails, and the disk works again. The next start must read what the store has said meanwhile.
TEST_F(StoreTest, ADiskThatFailsOnceLeavesNothingHalfDone) {
  for (const bool together : {false, true}) {
    std::set<bool> outcomes;
    bool failed = true;
    for (int done = 0; failed; ++done) {
      SCOPED_TRACE((together ? "both, operation " : "Ann alone, operation ") + std::to_string(done));
      Store store(files, log);
      auto coins = [](Store& from) {
        return std::make_pair(from.read(kPurse, "ann")["coins"].GetNumber(),
                              from.read(kPurse, "bob")["coins"].GetNumber());
      };
      auto put = [&](Value ann, Value bob) {
        store.change(kPurse, "ann")["coins"] = ann;
        if (together) store.change(kPurse, "bob")["coins"] = bob;
        return store.save();
      };
      ASSERT_TRUE(put(100, 0));
      failed = false;
      files.allow = [&, left = done](std::string_view, const Files::Path&) mutable {
        const bool fails = left-- == 0;
        failed = failed || fails;
        return !fails;
      };
      const bool saved = put(90, 10);
      files.allow = nullptr;
      outcomes.insert(saved);
      EXPECT_EQ(coins(store), saved ? std::make_pair(Value{90}, Value{together ? 10 : 0})
                                    : std::make_pair(Value{100}, Value{0}));
      store.change(kPurse, "cleo")["coins"] = done;
      EXPECT_TRUE(store.save());
      Store next(files, log);
      EXPECT_EQ(coins(next), coins(store));
    }
    EXPECT_EQ(outcomes.size(), 2U);
  }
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
