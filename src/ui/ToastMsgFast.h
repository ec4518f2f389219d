// Short lines that pile up in a column and fade, each by itself: what was just gained. Those for which the column
// has no room wait.
#pragma once

#include "engine/Stack.h"
#include "engine/Text.h"
#include "ui/ToBeRead.h"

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
  // Where they cover nothing else that is to be read, or, if there is no such place, only what has opened.
  std::optional<float> topFor(std::ptrdiff_t lines) const;
  std::optional<float> topFor(std::ptrdiff_t lines, ToBeRead::Order order) const;

  std::deque<std::string> waiting_;
};
