// Short lines that pile up in a column and fade, each by itself: what was just gained.
#pragma once

#include "engine/Stack.h"
#include "engine/Text.h"

class ToastMsgFast : public Stack {
 public:
  explicit ToastMsgFast(Parent parent, Place place) : Stack(parent, Stack::down, place, 6) {
    stretch = false;
  }

  void toast(std::string msg);

 private:
  class Line;
};
