// A picture that fills from below, fades and begins again.
#pragma once

#include "engine/Image.h"

class ImageVeticalAnim : public Image {
 public:
  explicit ImageVeticalAnim(Parent parent, std::string_view name, Place place = {})
      : Image(parent, name, place) {
    way = Fill::up;
  }

  float fillSpeed = 0.03f, transSpeed = 0.03f;  // of the whole, in each step

 protected:
  void onShown() override { restart(); }
  void onStep() override {
    if (filled_ < 1) {
      setFill(filled_ += fillSpeed);
    } else if (tint.a > 0) {
      tint.a = std::max(0.f, tint.a - transSpeed);
    } else {
      restart();
    }
  }

 private:
  void restart() {
    tint.a = 1;
    setFill(filled_ = 0);
  }

  float filled_ = 0;
};
