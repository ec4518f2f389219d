/*
 * Checks the tree that holds all data: reading what is absent, comparing, changing, copying, and
 * fields that stay in use while the tree changes around them. Reading is forgiving and falls back
 * to nothing, while a change that has no place to go throws. Two longer tests compare the tree
 * with a plain list and watch its memory under steady change, and the last one uses trees from
 * several threads.
 */
#include "datatree/DataTree.h"

#include <gtest/gtest.h>

#if __SANITIZE_ADDRESS__ || __SANITIZE_THREAD__
// A sanitizer brings its own heap, which mallinfo2 would not count.
extern "C" std::size_t __sanitizer_get_current_allocated_bytes();
std::size_t allocated() { return __sanitizer_get_current_allocated_bytes(); }
#else
#include <malloc.h>
std::size_t allocated() { return mallinfo2().uordblks; }
#endif

#include "tests/shared/PlayerTree.h"

namespace {

TEST(DataTree, ReadsNothingAsNothing) {
  const BSONObject tree(R"({"gem":5,"name":"Ann","on":true,"none":null,"list":[1,{"a":2}]})");
  // In turn: an absent name, a null, a path through a number, the index just past the end, a
  // negative index, an index into a text, and a view of no tree at all.
  for (FieldView nothing : {tree["missing"], tree["none"], tree["gem"]["a"]["b"], tree["list"][2],
                            tree["list"][-1], tree["name"][0], FieldView()}) {
    EXPECT_FALSE(nothing);
    EXPECT_TRUE(nothing == nullptr);
    EXPECT_EQ(nothing.GetNumber(), 0);
    EXPECT_EQ(nothing.GetNumber(7), 7);
    EXPECT_EQ(nothing.str("x"), "x");
    EXPECT_TRUE(nothing.b(true));
    EXPECT_EQ(nothing.Count(), 0);
    for (FieldView member : nothing) ADD_FAILURE() << member;
  }
  // A fallback is for what is absent, not for what is of another kind.
  EXPECT_EQ(tree["name"].GetNumber(7), 0);
  EXPECT_EQ(tree["gem"].str("x"), "");
  // A null reads as nothing, but its name is there all the same.
  EXPECT_TRUE(tree.HasField("none"));
  EXPECT_FALSE(tree.HasFields({"gem", "missing"}));
  // Unlike the brackets, at() throws for what is absent, and names the path it looked in.
  EXPECT_EQ(tree.at("list")[1].at("a"), 2);
  EXPECT_EQ(tree["list"][1]["a"].path(), "list.1.a");
  try {
    tree["list"][1].at("b");
    FAIL();
  } catch (const DataTreeError& error) {
    EXPECT_EQ(std::string(error.what()), R"(there is no "b" in "list.1")");
  }
}

TEST(DataTree, ComparesWithNumbersAndTexts) {
  const BSONObject tree(R"({"big":5000000000,"name":"a \"b\"","on":true})");
  // 705032704 is what is left of 5,000,000,000 in 32 bits, so the comparison must not narrow the
  // number.
  EXPECT_TRUE(tree["big"] > 5 && tree["big"] >= 5'000'000'000 && tree["big"] < 5e9 + 1 &&
              tree["big"] != 705032704);
  // The name is compared as the text it stands for, without the backslashes of its JSON form. An
  // absent field equals 0.
  EXPECT_TRUE(tree["name"] == "a \"b\"" && tree["name"] != "a" && tree["on"] == true && tree["none"] == 0);
  EXPECT_EQ(tree["on"], BSONObject("[true]")[0]);
}

TEST(DataTree, ChangesWhatIsThere) {
  // Of two members with the same name only the first is changed or removed. Adding to an object
  // turns it into an array, and setting a name on an array turns its indices into names. Assigning
  // an absent field removes the target. IncNumber stops at 0 and at the largest number: 3 - 10
  // gives 0. Merge goes into arrays of equal length member by member, but leaves the target alone
  // if the lengths differ.
  struct {
    const char* before;
    std::function<void(Field)> change;
    const char* after;
  } cases[] = {
      {R"({"a":1,"a":2})", [](Field t) { t["a"] = 3; }, R"({"a":3,"a":2})"},
      {R"({"a":1,"a":2})", [](Field t) { t.AddField("a", 3); }, R"({"a":1,"a":2})"},
      {R"({"a":1,"a":2})", [](Field t) { t.RemoveField("a"); }, R"({"a":2})"},
      {"{}", [](Field t) { t["a"] = 2.5, t["b"] = "x", t["c"] = true, t["d"] = nullptr; },
       R"({"a":2,"b":"x","c":true,"d":null})"},
      {"null", [](Field t) { t.SetField("a", 5'000'000'000); }, R"({"a":5000000000})"},
      {"null", [](Field t) { t.Add(1), t.Add("2"); }, R"([1,"2"])"},
      {"[5,6]", [](Field t) { t.SetField("k", 7), t.SetField("0", 8); }, R"({"0":8,"1":6,"k":7})"},
      {R"({"a":1,"b":2})", [](Field t) { t.Add(3); }, "[1,2,3]"},
      {R"({"a":{"b":{"c":1}}})", [](Field t) { t["a"] = t["a"]["b"]; }, R"({"a":{"c":1}})"},
      {R"({"a":1,"b":[2]})", [](Field t) { t["b"] = t["a"], t["a"] = t["missing"]; }, R"({"b":1})"},
      {R"({"a":{"b":1}})", [](Field t) { t["a"]["copy"] = t; }, R"({"a":{"b":1,"copy":{"a":{"b":1}}}})"},
      {R"(["a",1,{"a":2},{"a":2}])",
       [](Field t) {
         // Remove looks for an equal value and takes away the first one only, so the second object
         // stays.
         t.Remove(BSONObject{{"a", 2}}), t.Remove("a");
       },
       R"([1,{"a":2}])"},
      {"[1,2,3]", [](Field t) { t.RemoveAt(0), t.RemoveAt(7), t[0].IncNumber(5); }, "[7,3]"},
      {R"({"a":3,"b":9223372036854775807,"c":"x"})",
       [](Field t) { t["a"].IncNumber(-10), t["b"].IncNumber(1), t["c"].SetNumber(4); },
       R"({"a":0,"b":9223372036854775807,"c":4})"},
      {R"({"a":{"x":1}})", [](Field t) { t.Merge(BSONObject(R"({"a":{"y":2},"b":3})")); },
       R"({"a":{"x":1,"y":2},"b":3})"},
      {R"({"a":null})", [](Field t) { t.Merge(BSONObject(R"({"a":{"b":1}})")); }, R"({"a":{"b":1}})"},
      {"[1,{\"a\":1}]", [](Field t) { t.Merge(BSONObject("[5,{\"b\":2}]")); }, R"([5,{"a":1,"b":2}])"},
      {"[1,2]", [](Field t) { t.Merge(BSONObject("[3,4,5]")); }, "[1,2]"},
      {"null", [](Field t) { t.Merge(BSONObject("[3]")); }, "[3]"},
      {"[1]", [](Field t) { t.AbsorbArray(BSONObject("[2,3]")); }, "[1,2,3]"},
      {R"({"a":[1,null,2]})", [](Field t) { t["a"].Bake(), t["b"] = FieldContent::baked("[ ]"); },
       R"({"a":[1,2],"b":[ ]})"},
  };
  for (const auto& [before, change, after] : cases) {
    BSONObject tree(before);
    change(tree);
    EXPECT_EQ(tree.Print(), after) << before;
  }
}

TEST(DataTree, LosesNoChangeInSilence) {
  BSONObject tree(R"({"a":{"b":1},"list":[1]})");
  // An assignment can create the last name of a path, but not the parents before it, nor an index
  // past the end. Removing, clearing and merging below an absent field throw too, and the tree
  // stays as it was.
  std::function<void()> changes[] = {
      [&] { tree["x"]["y"] = 1; },      [&] { tree["x"].SetField("y", 1); },
      [&] { tree["x"].Add(1); },        [&] { tree["x"].IncNumber(1); },
      [&] { tree["list"][1] = 1; },     [&] { tree["x"].RemoveField("y"); },
      [&] { tree["a"]["x"]["y"] = 1; }, [&] { Field().SetNumber(1); },
      [&] { tree["x"].Clear(); },       [&] { tree["x"].Merge(tree["a"]); },
  };
  for (const auto& change : changes) EXPECT_THROW(change(), DataTreeError);
  EXPECT_EQ(tree.Print(), R"({"a":{"b":1},"list":[1]})");
}

TEST(DataTree, FieldsBearChangesAroundThem) {
  BSONObject tree(R"({"king":{"lv":1},"old":{"deep":{"x":1}},"list":[1,2,3,4]})");
  Field king = tree["king"];
  Field deep = tree["old"]["deep"];
  // A hundred new members make the object outgrow its first storage; the fields taken before must
  // still find their places.
  for (int i = 0; i < 100; ++i) tree["more" + std::to_string(i)] = i;
  king["lv"].IncNumber(1);
  EXPECT_EQ(tree["king"]["lv"], 2);
  // Replaces the whole content, and the field shows the new one, as it stands for the place and
  // not for the old value.
  tree["king"] = BSONObject{{"lv", 9}};
  EXPECT_EQ(king["lv"], 9);

  tree.RemoveField("old");
  for (int i = 0; i < 10; ++i) tree["again" + std::to_string(i)] = BSONObject{{"x", 5}};  // takes its place
  // A field whose place was removed stays dead. It must not show the 5 of an object that came
  // later.
  EXPECT_FALSE(deep);
  EXPECT_EQ(deep["x"], 0);
  EXPECT_THROW(deep["x"].SetNumber(1), DataTreeError);

  std::string seen;
  // The loop goes by index: after 1 is removed the list is 2, 3, 4 and index 1 holds 3. Then only
  // two members are left, and the loop ends.
  for (Field number : tree["list"]) {
    seen += number.Print();
    tree["list"].RemoveAt(0);
  }
  EXPECT_EQ(seen, "13");
}

TEST(DataTree, IsAValue) {
  BSONObject tree{{"a", BSONObject::arr({1, "x"})}, {"b", 2}};
  BSONObject copy = tree;
  // Taking a part out of a tree copies it, so the change below does not reach the tree.
  XSONObject part = tree["a"];
  copy["a"][0] = 5;
  part[1] = "y";
  EXPECT_EQ(tree.Print(), R"({"a":[1,"x"],"b":2})");
  BSONObject moved = std::move(copy);
  EXPECT_EQ(moved["a"][0], 5);
  EXPECT_FALSE(copy);  // NOLINT
  copy = std::move(part);
  EXPECT_EQ(copy[1], "y");
  // An array loses its null on the way into the other kind of tree, so two of three members
  // remain.
  EXPECT_EQ(BSONObject(R"({"a":[1,null,"x"],"b":true})").ToXSONObject()["a"].Count(), 2);
  // Only plain values are taken over, booleans with a capital letter; objects and nulls are left
  // out.
  EXPECT_EQ(BSONObject(R"({"s":"t","n":5,"f":false,"o":{},"z":null})").ToDictionary(),
            (std::map<std::string, std::string>{{"f", "False"}, {"n", "5"}, {"s", "t"}}));
}

// Objects that grow and shrink, with short, long and repeated names, beside a plain list that does the same.
TEST(DataTree, FindsTheFirstMemberOfAName) {
  // A fixed seed, so that a failure can be repeated.
  std::mt19937 random(1);
  std::vector<std::pair<std::string, Value>> list;
  auto name = [&] {
    // There are only 50 names, so that the 100 members at the start must repeat some. Names ending
    // in 7 get 30 more letters, to have long ones beside the short.
    std::string number = std::to_string(random() % 50);
    return number + std::string(number.back() == '7' ? 30 : 0, 'x');
  };
  std::string text;
  for (int i = 0; i < 100; ++i) {
    list.emplace_back(name(), i);
    text += (i ? ",\"" : "\"") + list.back().first + "\":" + std::to_string(i);
  }
  BSONObject object("{" + text + "}");
  for (unsigned i = 0; i < 20'000; ++i) {
    std::string wanted = name();
    auto found = std::ranges::find(list, wanted, [](const auto& member) { return member.first; });
    ASSERT_EQ(object[wanted].GetNumber(-1), found == list.end() ? -1 : found->second);
    // Each thousand rounds the odds change between 30 and 70 in 100 for setting, so the object
    // shrinks and grows in turn.
    if (random() % 100 < (i / 1000 % 2 ? 70 : 30)) {
      object[wanted] = i;
      if (found == list.end())
        list.emplace_back(wanted, i);
      else
        found->second = i;
    } else {
      // Takes away the first member of that name only; a later one of the same name then becomes
      // the one that is found.
      object.RemoveField(wanted);
      if (found != list.end()) list.erase(found);
    }
    ASSERT_EQ(object.Count(), static_cast<int>(list.size()));
  }
}

TEST(DataTree, DoesNotGrowWithItsChanges) {
  std::mt19937 random(1);
  XSONObject tree(R"({"texts":{},"reports":[]})");
  const BSONObject report = makePlayerTree()["battles"]["attackReports"][0];
  auto change = [&](int times) {
    for (int i = 0; i < times; ++i) {
      tree["texts"][std::to_string(random() % 100)] = std::string(random() % 300, 'x');
      tree["texts"].RemoveField(std::to_string(random() % 100));
      // One round in a hundred adds a report, and the list is emptied whenever it holds 20.
      if (i % 100) continue;
      if (tree["reports"].Count() == 20) tree["reports"].Clear();
      tree["reports"].Add(report);
    }
  };
  // Brings the tree to its usual size before measuring. It ends after 500 reports and the second
  // run after 2500, both with 20 in the list, so the two measurements compare like with like.
  change(50'000);
  std::size_t before = allocated();
  change(200'000);
  EXPECT_LE(allocated(), before + before / 100);
}

// Trees share nothing, and reading changes nothing.
TEST(DataTreeThreads, JobsReadOneTreeAndChangeTheirOwn) {
  const XSONObject player = makePlayerTree();
  // Declared after the player: the threads are joined when this vector goes, before the tree they
  // read does.
  std::vector<std::jthread> jobs;
  for (int job = 0; job < 4; ++job) {
    // Each job gets its copy before its thread starts and shares only the player, which all of
    // them merely read.
    jobs.emplace_back([&player, own = XSONObject(player)]() mutable {
      for (auto [id, building] : own["buildings"])
        building["lv"] = player["buildings"][id]["lv"].GetNumber() + 1;
      EXPECT_NE(own["buildings"], player["buildings"]);
      EXPECT_EQ(own["units"], player["units"]);
    });
  }
}

}  // namespace
