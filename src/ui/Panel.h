// The light sheet that most of the game's panels are drawn on. Hidden until it is opened; its × closes it.
#pragma once

#include "engine/Button.h"
#include "ui/UIEngine.h"

class Panel : public Node {
 public:
  // `title` is a text key; without one there is no bar at the top.
  Panel(UIEngine& u, std::string title, Size size);

  bool solid() const override { return true; }

 protected:
  static constexpr float kTitleHeight = 56;

  UIEngine& u;
  DataEngine& i;

  std::string text(std::string_view key) const;
  void onShown() override;
  void draw(Canvas& canvas) override;

 private:
  std::string titleKey_;
  Text title_{this};
  Button close_{this, "×", [this] { u.unsetPopupUI(); }};
};
