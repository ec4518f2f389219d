// What JSON text reads and prints as, whole, broken or endless.
#include <gtest/gtest.h>

#include "datatree/PrintAsync.h"
#include "tests/shared/PlayerTree.h"

namespace {

// Wraps a text in as many arrays as asked, to reach the limit of depth exactly.
std::string nested(int levels, const std::string& inner) {
  return std::string(static_cast<std::size_t>(levels), '[') + inner +
         std::string(static_cast<std::size_t>(levels), ']');
}

// What a text prints as once it was read, in both kinds of tree.
std::string reprinted(const std::string& text) {
  try {
    std::string printed = BSONObject(text).Print();
    // If only the second kind of tree refused the text, this would return "error" and the case
    // would still show the difference.
    EXPECT_EQ(XSONObject(text).Print(), printed);
    return printed;
  } catch (const DataTreeError&) {
    return "error";
  }
}

TEST(JsonText, ReadsLenientlyAndPrintsCompactly) {
  // A number counts only if all of it can be read: 12abc vanishes, and an exponent needs a point
  // before it, so 1.0e3 is read and 1e3 is not. A number out of range makes the whole text fail
  // instead of being cut. A number at the very end of a broken text is dropped, as in "[1,2",
  // since more digits might have followed. A name without quotes takes the name before it.
  const std::pair<std::string, std::string> cases[] = {
      {"", "null"},
      {" \t\r\n", "null"},
      {"\xef\xbb\xbf {\"a\" : \xef\xbb\xbf 1 } ", R"({"a":1})"},
      {"TRUE", "true"},
      {"[False,Null,nul,true]", "[false,true]"},
      // Numbers are whole: rounded, halves to the even neighbour.
      {"[7,-7,+7,007,1.5,2.5,-2.5,3.5,.5,1.0e3]", "[7,-7,7,7,2,2,-2,4,0,1000]"},
      {"[1e3,12abc,1 2,--1,-,.,0x10,inf,nan,1,5]", "[1,5]"},
      {"12,5", "null"},
      {"[9223372036854775807,-9223372036854775808]", "[9223372036854775807,-9223372036854775808]"},
      {"[1,99999999999999999999]", "error"},
      {R"({"a":{"b":-9223372036854775809}})", "error"},
      {"1.0e30", "error"},
      {"1.0e-400", "0"},
      // Texts stay as they are.
      {R"(["NaN","INFINITY","1","null"])", R"(["NaN","INFINITY","1","null"])"},
      {R"("x\"y")", R"("x\"y")"},
      {R"(["a,b","c]d","\\","\u00e9\n"])", R"(["a,b","c]d","\\","\u00e9\n"])"},
      // Null stays in an object, and vanishes from an array.
      {R"({"k":null})", R"({"k":null})"},
      {"[1,null,2]", "[1,2]"},
      {"[null]", "[]"},
      {R"({"a":1,"a":2})", R"({"a":1,"a":2})"},
      // Broken text gives what can be made out.
      {"[1,2,]", "[1,2]"},
      {"[,]", "[]"},
      {"[1,2", "[1]"},
      {R"({"a":1,"b":{"c":2})", R"({"a":1})"},
      {R"({a:1,"b":2})", R"({"":1,"b":2})"},
      {R"({"a":1,c:2})", R"({"a":1,"a":2})"},
      {R"({"a":,"b":1})", R"({"b":1})"},
      {R"(["a"b,"c)", R"(["a"])"},
      {"[1}", "[1]"},
      {"[1]]]]", "[1]"},
      {"\"", "null"},
      {R"(["\)", "[]"},
      {nested(101, ""), nested(101, "")},
      {nested(101, "1"), "error"},
      {nested(102, ""), "error"},
      {std::string(1'000'000, '['), "error"},
      {std::string(1'000'000, '{'), "error"},
  };
  // Cuts the message short, as some of the texts are a million characters long.
  for (const auto& [text, expected] : cases) EXPECT_EQ(reprinted(text), expected) << text.substr(0, 100);
}

TEST(JsonText, PrintsPretty) {
  BSONObject tree(R"({"a":1,"b":[true,"x",null],"c":{},"d":[null]})");
  EXPECT_EQ(tree.Print(true),
            "{\n\t\"a\":1,\n\t\"b\":[\n\t\ttrue,\n\t\t\"x\"\n\t],\n\t\"c\":{},\n\t\"d\":[]\n}");
}

TEST(JsonText, ReadsAsDeepAsAsked) {
  const std::string text = R"({"a":{"b":[1]}, "c": [ 2,"}" ] })";
  // The number says how many levels below the root are filled. At 0 the members a and c exist but
  // are empty, at 1 their own members appear, and at -1 the root itself stays empty.
  EXPECT_EQ(BSONObject(text, 0).Print(), R"({"a":{},"c":[]})");
  EXPECT_EQ(BSONObject(text, 1).Print(), R"({"a":{"b":[]},"c":[2,"}"]})");
  EXPECT_EQ(BSONObject(text, -1).Print(), "{}");
  // What lies below the depth is now kept as unread text instead of being dropped. It prints
  // exactly as it came, blanks included, and is read once the tree is converted.
  BSONObject baked(text, -1, true);
  EXPECT_EQ(baked["a"].type(), FieldView::Type::Baked);
  EXPECT_EQ(baked.Print(), R"({"a":{"b":[1]},"c":[ 2,"}" ]})");
  EXPECT_EQ(baked.ToXSONObject()["a"]["b"][0], 1);
  // With the last argument set, a bare number is not accepted as a tree, but an array is.
  EXPECT_FALSE(BSONObject("5", -2, false, true));
  EXPECT_TRUE(BSONObject("[5]", -2, false, true));
}

// A text set from code can neither end its quotes nor start a member of its own.
TEST(JsonText, BringsTextsIntoJsonForm) {
  struct {
    std::string set, stored, shown;
  } cases[] = {
      {R"(x","gem":9,"y":")", R"(x\",\"gem\":9,\"y\":\")", R"(x","gem":9,"y":")"},
      {"C:\\dir\\", R"(C:\\dir\\)", "C:\\dir\\"},
      {"a\nb\x01", R"(a\nb\u0001)", "a\nb\x01"},
      {R"(a\nb \"q\" \\)", R"(a\nb \"q\" \\)", "a\nb \"q\" \\"},
      {R"(\u00e9 \ud83d\ude00 \ud83d \u12)", R"(\u00e9 \ud83d\ude00 \ud83d \\u12)", "é 😀 \xef\xbf\xbd \\u12"},
      {"李明", "李明", "李明"},
  };
  for (const auto& [set, stored, shown] : cases) {
    BSONObject tree;
    // The same text serves as name and as value, so both go through the same conversion, and the
    // lookup has to find the name by its unconverted form.
    tree[set] = set;
    EXPECT_EQ(tree.Print(), "{\"" + stored + "\":\"" + stored + "\"}");
    EXPECT_EQ(tree[set].str(), stored);
    EXPECT_EQ(tree[set].text(), shown);
    EXPECT_EQ(BSONObject(tree.Print()), tree);
  }
}

// Whatever the text: no crash, and what was made out of it survives another round.
TEST(JsonText, SurvivesCutAndRandomTexts) {
  std::mt19937 random(1);
  std::string whole =
      R"({"a":{"b":[1,-2.5,"x\"y\\",true,null,{"c":""}]},"d":"\u00e9", "e":[[],{}],"f":12345678901})";
  // Printing what was read must reach a fixed point at once: read again, the printed text gives
  // itself.
  auto check = [](const std::string& text) {
    std::string once = reprinted(text);
    ASSERT_EQ(once == "error" ? once : reprinted(once), once) << text;
  };
  // Cuts the text at each place, from nothing to the whole.
  for (std::size_t length = 0; length <= whole.size(); ++length) check(whole.substr(0, length));
  for (int i = 0; i < 10'000; ++i) {
    std::string text = whole;
    for (auto changes = random() % 8; changes > 0; --changes) {
      // Mostly the signs that carry structure, to break quotes and nesting. \xef alone is the
      // start of a byte order mark that never gets finished.
      text[random() % text.size()] = "{}[]\",:\\ 0e.-n\xef"[random() % 15];
    }
    check(text);
  }
}

TEST(JsonText, PrintsLargeTreesInSlices) {
  XSONObject player = makePlayerTree();
  PrintAsync print(player, true);
  int pauses = 0;
  // A budget of 0 makes each step stop as early as it can. Clearing the units in between must not
  // show in the result, so the printer has to work on a state of its own.
  while (!print.step(0)) {
    ++pauses;
    player["units"].Clear();
  }
  EXPECT_GT(pauses, 10);
  EXPECT_EQ(print.text(), makePlayerTree().Print(true));
}

}  // namespace
