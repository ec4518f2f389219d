// How many stars something has.
#pragma once

#include "datatree/Value.h"
#include "engine/Node.h"

class StarRow : public Node {
 public:
  explicit StarRow(Parent parent, Place place = {}) : Node(parent, place) {}

  // Of `most`, the missing ones are shown too, in grey. From six on, a large star counts for five.
  void set(Value count, Value most = 0) {
    count_ = std::max<Value>(0, count);
    most_ = most;
  }
  Value count() const { return count_; }

 protected:
  void draw(Canvas& canvas) override;

 private:
  Value count_ = 0, most_ = 0;
};
