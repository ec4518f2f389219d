// Acts when the finger is lifted over it, and not after a drag that scrolled.
#pragma once

#include "engine/Image.h"
#include "engine/Text.h"

class Button : public Node {
 public:
  using Action = std::function<void()>;
  explicit Button(Parent parent, Words caption = {}, Action action = {}, Place place = {},
                  Colour face = look::plain);

  // Works also while it is hidden or covered, not while it is not interactable.
  void press();

  void setCaption(Words caption) { label.set(std::move(caption)); }
  void setInteractable(bool interactable);
  bool interactable() const override { return interactable_; }
  // Grey, but it answers: this is what a press does instead. An empty one makes it usable again.
  void setRefusal(Action refusal);

  Action action;
  std::string picture;  // fills the button, or stands before the caption
  Colour tint;          // multiplies its face, not the caption
  Colour face;          // `clear` draws none
  float margin = 0;     // of its place that takes presses but is not drawn: fingers need more room than eyes
  Text label{this, {}, {}, look::caption};

  bool solid() const override { return true; }
  std::string caption() const override { return label.words().empty() ? picture : label.caption(); }
  Size wish(float width) const override;
  void onPress(Touch&) override { down_ = true; }
  void onRelease(Touch& touch) override;
  void onCancel(Touch&) override { down_ = false; }

 protected:
  bool isDown() const { return down_; }
  Box labelBox() const;
  void onHidden() override { down_ = false; }
  void arrange() override;
  void draw(Canvas& canvas) override;

 private:
  Box drawn() const;       // the part of its place that is seen
  Box pictureBox() const;  // the picture keeps its proportions

  Action refusal_;
  bool interactable_ = true, down_ = false, wasGrey_ = false;
};
