// Words that move through a strip, again and again or a number of times.
#pragma once

#include "engine/Text.h"

class TextAutoPlay : public Node {
 public:
  static constexpr int endless = std::numeric_limits<int>::max();
  explicit TextAutoPlay(Parent parent, Words words = {}, Place place = {},
                        const TextStyle& style = look::onDark);

  // From the start, so many times.
  void play(Words words, int passes = endless);
  void hurryAway();  // this pass is the last, and soon over
  bool scrollFinished() const { return scrollTimeLeft_ <= 0; }

  float speed = 30;  // units a second

  bool clips() const override { return true; }

 protected:
  void onShown() override { restart(); }
  void onFrame(float dt) override;
  void arrange() override;

 private:
  void restart() { way_ = 0; }

  Text text_;
  int scrollTimeLeft_ = endless;
  bool hurries_ = false;
  float way_ = 0;  // since the text stood outside
};
