// How many frames a second there are, in a corner of the screen.
#pragma once

#include "engine/Text.h"

class CtlFPS : public Text {
 public:
  explicit CtlFPS(Parent parent)
      : Text(parent, "", Room(Room(Place::inside({0, 0, 6, 2})).bottom(18)).right(84),
             {.size = 13, .colour = look::inkOnDark}) {}

 protected:
  void onFrame(float dt) override {
    ++frames_;
    if ((passed_ += dt) < 0.5f) return;
    std::array<char, 32> text{};
    std::snprintf(text.data(), text.size(), "FPS %.2f",
                  static_cast<double>(static_cast<float>(frames_) / passed_));
    set(text.data());
    frames_ = 0;
    passed_ = 0;
  }

 private:
  int frames_ = 0;
  float passed_ = 0;
};
