// Acts when the finger is lifted over it, and not after a drag that scrolled.
#pragma once

#include "engine/Image.h"
#include "engine/Text.h"

class Button : public Node {
 public:
  using Action = std::function<void()>;
  explicit Button(Parent parent, std::string caption = {}, Action action = {}, Box place = {});

  // Works also while it is hidden or covered, not while it is not interactable.
  void press();

  void setCaption(std::string caption) { label.set(std::move(caption)); }
  void setInteractable(bool interactable) { interactable_ = interactable; }
  bool interactable() const override { return interactable_; }

  Action action;
  std::string picture;          // fills the button, or stands before the caption
  Colour tint;                  // multiplies its face, not the caption
  Colour face = look::plain;    // `clear` draws none
  Text label{this};

  bool solid() const override { return true; }
  std::string caption() const override { return label.caption(); }
  Size wish(float width) const override;
  void onPress(Touch&) override { down_ = true; }
  void onRelease(Touch& touch) override;
  void onCancel(Touch&) override { down_ = false; }

 protected:
  void onHidden() override { down_ = false; }
  void arrange() override;
  void draw(Canvas& canvas) override;

 private:
  bool interactable_ = true, down_ = false;
};
