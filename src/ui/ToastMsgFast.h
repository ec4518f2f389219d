// Short lines that pile up in a column and fade, each by itself: what was just gained. Those for which the column
// has no room wait.
#pragma once

#include "engine/Stack.h"
#include "engine/Text.h"

class ToastMsgFast : public Stack {
 public:
  explicit ToastMsgFast(Parent parent, Place place) : Stack(parent, Stack::down, place, 6) {
    stretch = false;
  }

  void toast(std::string msg);

 protected:
  void onFrame(float) override;

 private:
  class Line;
  void makeLines();
  std::optional<float> topFor(
      std::ptrdiff_t lines) const;  // where they cover nothing else that is to be read

  std::deque<std::string> waiting_;
};
