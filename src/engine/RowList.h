// A scroll view with one row for each record of some data. Rows draw themselves when they are bound; what is
// scrolled out of sight costs nothing.
//
//   RowList<MemberRow> members{this, {20, 80, 500, 400}};
//   members.whenEmpty.set("NoMembers"_t);
//   members.fill(data["members"], [](MemberRow& row, FieldView member) { row.bind(member); });
//
// Lists of several parts name them in order:
//
//   members.fill([&](auto& rows) {
//     rows.add([&](MemberRow& row) { row.bindInvitation(); });
//     rows.each(newestFirst(data["members"]), [](MemberRow& row, FieldView one) { return row.bind(one); });
//     rows.upTo(20, [](MemberRow& row) { row.bindFreeSeat(); });
//   });
#pragma once

#include "engine/ScrollView.h"
#include "engine/Text.h"

template <class Row>
class RowList : public ScrollView {
 public:
  explicit RowList(Parent parent, Place place = {}, Stack::Way way = Stack::down)
      : ScrollView(parent, place, way) {}
  // Cells of this size side by side, in as many columns as there is room for.
  RowList(Parent parent, Place place, Size cell)
      : ScrollView(parent, place), rowsIn_(&content.make<Grid>(cell)) {}

  Text whenEmpty{this, {}, {}, look::centred(look::in(look::inkFaint))};
  int most = std::numeric_limits<int>::max();  // rows; further records are left out
  bool keepsPlace = false;                     // also when it is shown anew; a new filling never moves it

  // For rows that need more than their parent.
  std::function<Row&(Node& list)> make = [](Node& list) -> Row& {
    if constexpr (std::is_constructible_v<Row, Node*>) {
      return list.makeHidden<Row>();
    } else {
      throw std::logic_error("This list has to be told how its rows are made");
    }
  };

  // The rows of one filling. A record is left out, without a gap, if its bind gives false or fails.
  class Filling {
   public:
    template <std::invocable<Row&> Bind>
    void add(Bind bind) {
      if (list_.count_ >= list_.most) return;
      Row& row = list_.next();
      bool taken = false;
      row.guarded("bind", [&] {
        if constexpr (std::same_as<std::invoke_result_t<Bind, Row&>, bool>) {
          taken = bind(row);
        } else {
          bind(row);
          taken = true;
        }
      });
      if (!taken) return;
      if constexpr (requires { row.odd; }) row.odd = list_.isOneBelowTheOther() && list_.count_ % 2;
      row.show();
      ++list_.count_;
    }
    template <class Records, class Bind>
    void each(Records&& records, Bind bind) {
      for (auto&& record : records) add([&](Row& row) { return bind(row, record); });
    }
    // Rows without a record, until there are so many.
    template <class Bind>
    void upTo(int count, Bind bind) {
      for (int missing = count - list_.count_; missing > 0; --missing) add(bind);
    }

   private:
    friend class RowList;
    explicit Filling(RowList& list) : list_(list) {}
    RowList& list_;
  };

  template <std::invocable<Filling&> Fill>
  void fill(Fill fill) {
    count_ = 0;
    Filling filling(*this);
    fill(filling);
    for (size_t i = static_cast<size_t>(count_); i < rows_.size(); ++i) rows_[i]->hide();
    whenEmpty.show(count_ == 0);
  }
  template <class Records, class Bind>
  void fill(Records&& records, Bind bind) {
    fill([&](Filling& rows) { rows.each(records, bind); });
  }
  // For data that are found by their position.
  template <class Bind>
  void fill(int count, Bind bind) {
    fill([&](Filling& rows) {
      for (int i = 0; i < count; ++i) rows.add([&](Row& row) { return bind(row, i); });
    });
  }

  int count() const { return count_; }
  Row& row(int i) const { return *rows_.at(static_cast<size_t>(i)); }

 protected:
  void onShown() override {
    if (!keepsPlace) toStart();
  }
  void arrange() override {
    ScrollView::arrange();
    giveBox(whenEmpty, wordsWhenEmpty());
  }
  void draw(Canvas& canvas) override {
    if (!whenEmpty.on() || !hasPicture()) return;
    constexpr Size picture = look::asleepSize;
    canvas.picture(look::asleep, {(box().w - picture.w) / 2, wordsWhenEmpty().y - picture.h - look::gap,
                                  picture.w, picture.h});
  }

 private:
  bool isOneBelowTheOther() const { return rowsIn_ == &content; }
  bool hasPicture() const {
    return !whenEmpty.words().empty() && boxNow().h > look::asleepSize.h + 3 * whenEmpty.style().size;
  }
  // With the picture above them they stand in the middle.
  Box wordsWhenEmpty() const {
    Size size = boxNow().size();
    const float edge = std::max(0.f, size.w - 600) / 4, width = size.w - 2 * edge;  // long lines read badly
    if (!hasPicture()) return {edge, 0, width, size.h};
    constexpr float above = look::asleepSize.h + look::gap;
    float height = std::min(size.h - above, whenEmpty.wish(width).h);
    return {edge, (size.h - above - height) / 2 + above, width, height};
  }
  Row& next() {
    if (static_cast<int>(rows_.size()) == count_) rows_.push_back(&make(*rowsIn_));
    return *rows_[static_cast<size_t>(count_)];
  }

  Node* rowsIn_ = &content;
  std::vector<Row*> rows_;
  int count_ = 0;
};

// The records of a list to which new ones are appended.
template <class Records>
auto newestFirst(const Records& records) {
  std::vector<std::decay_t<decltype(*records.begin())>> all;
  for (auto&& record : records) all.push_back(record);
  std::ranges::reverse(all);
  return all;
}
