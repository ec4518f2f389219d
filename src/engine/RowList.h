// A scroll view with one row for each entry of some data. Rows draw themselves when they are bound.
//
//   RowList<MemberRow> members{this, {20, 80, 500, 400}};
//   members.fill(data.Count(), [&](MemberRow& row, int i) { row.bind(data[i]); });
#pragma once

#include "engine/ScrollView.h"

template <class Row>
class RowList : public ScrollView {
 public:
  explicit RowList(Parent parent, Box place = {}, Stack::Way way = Stack::down) : ScrollView(parent, place, way) {}
  // Cells of this size side by side, in as many columns as there is room for.
  RowList(Parent parent, Box place, Size cell) : ScrollView(parent, place), rowsIn_(&content.make<Grid>(cell)) {}

  // For rows that need more than their parent.
  std::function<Row&(Node& list)> make = [](Node& list) -> Row& {
    if constexpr (std::is_constructible_v<Row, Node*>) {
      return list.makeHidden<Row>();
    } else {
      throw std::logic_error("This list has to be told how its rows are made");
    }
  };

  // Binds as many rows as there are data, then shows them and hides the rest. The position stays.
  template <class Bind>
  void fill(int count, Bind bind) {
    while (static_cast<int>(rows_.size()) < count) {
      rows_.push_back(&make(*rowsIn_));
    }
    for (int i = 0; i < static_cast<int>(rows_.size()); ++i) {
      Row& row = *rows_[static_cast<size_t>(i)];
      if (i < count) {
        row.guarded("bind", [&] { bind(row, i); });
        row.show();
      } else {
        row.hide();
      }
    }
    count_ = count;
  }

  int count() const { return count_; }
  Row& row(int i) const { return *rows_.at(static_cast<size_t>(i)); }

 private:
  Node* rowsIn_ = &content;
  std::vector<Row*> rows_;
  int count_ = 0;
};
