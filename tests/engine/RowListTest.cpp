/*
 * Fills a list of rows in different ways and checks what a person would then see: which rows are
 * shown, in what order, and where the list stands after it was filled again, hidden, scrolled or
 * told to reveal a row. The first test keeps one list for its cases, so each of them also checks
 * that nothing of the case before stays visible. Later tests count the frames of a row to learn
 * whether it was at work. The last one turns to texts, whose words follow a key or a function.
 */
#include "engine/RowList.h"

#include "tests/shared/TestPlatform.h"

namespace {

class Row : public Node {
 public:
  explicit Row(Parent parent) : Node(parent, {0, 0, 0, 40}) {}
  void bind(const std::string& words) { text.set(words); }
  bool odd = false;
  int frames = 0;
  Text text{this, "", {0, 0, 100, 40}};

 protected:
  void onFrame(float) override { ++frames; }
};

using List = RowList<Row>;

// What a person reads from top to bottom, and whether the rows follow each other without a gap.
std::string read(const List& list) {
  std::string all;
  for (int i = 0; i < list.count(); ++i) {
    const Row& row = list.row(i);
    EXPECT_TRUE(row.shown());
    // A row is 40 high and the next begins 48 below its start, so row 2 lies at 96. A refused
    // record that kept its place would push the later rows down and fail here.
    EXPECT_EQ(row.box().y, static_cast<float>(i) * 48);
    // This goes by the place in the list, not by the record: in "acd" the c is odd, though it is
    // the third letter.
    EXPECT_EQ(row.odd, i % 2 == 1);
    all += row.text.words();
  }
  return all;
}

TEST(RowList, ShowsItsRecordsInEveryArrangement) {
  using Records = std::vector<std::string>;
  const Records letters{"a", "b", "c", "d"}, others{"x", "y"};
  auto bind = [](Row& row, const std::string& record) { row.bind(record); };
  // The row has its words before the record is refused, so the list must take back a row that is
  // already bound.
  auto notB = [](Row& row, const std::string& record) {
    row.bind(record);
    return record != "b";
  };
  // Here, too, the row is bound first. The exception may cost the list this one row, and d must
  // still follow.
  auto broken = [](Row& row, const std::string& record) {
    row.bind(record);
    if (record == "c") throw std::runtime_error("a damaged record");
  };
  struct Case {
    const char* what;
    int most;
    std::function<void(List&)> fill;
    std::string rows;
  };
  constexpr int kAll = std::numeric_limits<int>::max();
  TestPlatform p;
  auto& list = p.game.make<List>(Box{0, 0, 300, 400});
  list.whenEmpty.set("nobody");
  for (auto& [what, most, fill, rows] : std::vector<Case>{
           {"in order", kAll, [&](List& l) { l.fill(letters, bind); }, "abcd"},
           {"newest first", kAll, [&](List& l) { l.fill(newestFirst(letters), bind); }, "dcba"},
           {"a maximum", 2, [&](List& l) { l.fill(newestFirst(letters), bind); }, "dc"},
           {"a refused record", kAll, [&](List& l) { l.fill(letters, notB); }, "acd"},
           {"a damaged record", kAll, [&](List& l) { l.fill(letters, broken); }, "abd"},
           {"refused ones don't count", 2, [&](List& l) { l.fill(letters, notB); }, "ac"},
           {"nothing", kAll, [&](List& l) { l.fill(Records(), bind); }, ""},
           {"a first row of its own, two sources, empty seats", kAll,
            [&](List& l) {
              // One fill joins several sources: "+" makes 1 row, a, c and d make 4, x and y make
              // 6, and `upTo(8)` adds the two empty seats that are missing.
              l.fill([&](List::Filling& rows) {
                rows.add([](Row& row) { row.bind("+"); });
                rows.each(letters, notB);
                rows.each(others, bind);
                rows.upTo(8, [](Row& row) { row.bind("_"); });
              });
            },
            "+acdxy__"},
       }) {
    SCOPED_TRACE(what);
    // It is set before each fill, which also lifts the limit of 2 that an earlier case left.
    list.most = most;
    fill(list);
    EXPECT_EQ(read(list), rows);
    EXPECT_EQ(list.whenEmpty.shown(), rows.empty());
    // Counts the children themselves, hidden ones included in the search, because `count()` alone
    // would not tell of a row left visible from a longer case.
    auto shown = std::ranges::count_if(list.content.children(), [](Node* row) { return row->shown(); });
    EXPECT_EQ(shown, list.count());
  }
}

TEST(RowList, ShownAnewItBeginsAtItsStart) {
  TestPlatform p;
  auto& list = p.game.make<List>(Box{0, 0, 300, 400});
  list.fill(50, [](Row&, int) {});
  // Position 1 is the start of the list and 0 its end.
  list.setPosition(0.5f);
  list.fill(50, [](Row&, int) {});
  // Filling a list that is on show leaves the reader where he was.
  EXPECT_NEAR(list.position(), 0.5f, 0.01f);
  list.hide();
  list.fill(60, [](Row&, int) {});  // also while nobody sees it
  list.show();
  EXPECT_EQ(list.position(), 1);
  EXPECT_EQ(list.count(), 60);

  list.keepsPlace = true;
  list.setPosition(0.5f);
  list.hide();
  list.show();
  EXPECT_NEAR(list.position(), 0.5f, 0.01f);
}

TEST(RowList, StartsWithAWholeRowBelowItsFadingEdge) {
  TestPlatform p;
  auto& list = p.game.make<List>(Box{0, 100, 300, 400});
  list.fill(50, [](Row&, int) {});
  for (int number : {0, 1, 20}) {
    list.startAt(list.row(number));
    p.frame(0);
    // The list begins at 100. Row 0 has nothing above it and lies right there, while the others
    // start 22 lower, below the faded part.
    EXPECT_EQ(list.row(number).rect().y, number ? 122 : 100) << number;
  }
}

TEST(RowList, RevealsARowFreeOfItsFadingEdges) {
  TestPlatform p;
  auto& list = p.game.make<List>(Box{0, 100, 300, 400});
  list.fill(50, [](Row&, int) {});
  // The order makes the list move both ways: down to 20 and to the last row, then up to 9 and to
  // the first.
  for (int number : {20, 49, 9, 0}) {
    list.reveal(list.row(number));
    Box row = list.toLocal(list.row(number).rect());
    // What the row shares with the unfaded part equals the row, so no piece of it sticks out.
    EXPECT_EQ(list.unfaded().common(row), row) << number;
  }
  // The 22 of the upper edge and the 40 of a row need 62, and there are 50.
  list.place(0, 100, 300, 50);  // too low for that
  for (int n = 0; n < 2; ++n) {
    list.reveal(list.row(20));
    EXPECT_EQ(list.row(20).rect().y, 122) << "its start, and there it stays";
  }
}

TEST(RowList, FindsARowAlsoAfterItGotShorter) {
  TestPlatform p;
  auto& list = p.game.make<List>(Box{0, 0, 300, 400});
  list.fill(100, [](Row&, int) {});
  // The list stands at the end of 100 rows, far below the last of the 12 that follow.
  list.setPosition(0);
  list.fill(12, [](Row&, int) {});
  list.reveal(list.row(0));
  EXPECT_EQ(list.position(), 1);
}

TEST(RowList, RowsOutOfSightRestUntilTheyAreSeen) {
  TestPlatform p;
  for (bool inCells : {false, true}) {
    auto& list = inCells ? p.game.make<List>(Box{0, 0, 300, 400}, Size{100, 40})
                         : p.game.make<List>(Box{0, 0, 300, 400});
    list.fill(1000, [](Row& row, int i) { row.bind(std::to_string(i)); });
    p.frame(0);
    p.frame(0);
    int ran = 0;
    for (int i = 0; i < 1000; ++i) ran += list.row(i).frames > 0;
    // At 48 a row, 400 units touch 9 rows, as 8 of them take 384. In cells at least two stand side
    // by side, which makes 18.
    EXPECT_GE(ran, inCells ? 18 : 9);
    EXPECT_LT(ran, 60);
    EXPECT_EQ(list.row(999).frames, 0);
    EXPECT_EQ(list.row(0).frames, 2);

    list.setPosition(0);
    p.frame(0);
    EXPECT_EQ(list.row(999).frames, 1);
    EXPECT_EQ(list.row(0).frames, 2);
    // Resting is not hiding: row 0 has stopped counting frames and still says that it is shown.
    EXPECT_TRUE(list.row(0).shown());
    list.destroy();
  }
}

TEST(Text, FollowsItsKeyAndItsFunction) {
  TestPlatform p;
  std::string table = "Wall", name = "Ann";
  // The table is read at each call, so changing it later acts like a change of language.
  p.getText = [&](std::string_view key) { return table + "/" + std::string(key); };
  auto& key = p.game.make<Text>("Title"_t);
  auto& live = p.game.makeHidden<Text>([&] { return name; });
  EXPECT_EQ(key.words(), "Wall/Title");
  EXPECT_EQ(live.words(), "");  // nobody has seen it yet
  live.show();
  EXPECT_EQ(live.words(), "Ann");
  table = "Mauer";
  name = "Tom";
  p.frame(0);
  EXPECT_EQ(key.words(), "Mauer/Title");
  EXPECT_EQ(live.words(), "Tom");
  // Fixed words replace the function, so the next frame must not bring "Tom" back.
  live.set("fixed");
  p.frame(0);
  EXPECT_EQ(live.words(), "fixed");
}

}  // namespace
