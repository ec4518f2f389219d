// Shows a part of its content, which is dragged, rolls on, and follows the wheel.
#pragma once

#include "engine/Look.h"
#include "engine/Stack.h"

class ScrollView : public Node {
 public:
  explicit ScrollView(Parent parent, Place place = {}, Stack::Way way = Stack::down);

  // What is put here scrolls, one below (or beside) the other.
  Stack content;
  Colour ground = look::paper;  // behind it: where a list goes on, it fades into this
  Box unfaded() const;          // all of it but that, now

  // 0 to 1: 1 is the top, 0 the left end.
  float position() const;
  void setPosition(float position);
  void toStart();  // holds even if the content is laid out later
  // Called when the position has changed, once a frame.
  std::function<void(float)> moved;

  void reveal(const Node& inside);  // scrolls until it can be seen
  void startAt(Node& inside);       // also if it is laid out, or shown, later

  bool solid() const override { return true; }
  bool clips() const override { return true; }
  bool wantsDrag(Point way) const override;
  void onPress(Touch& touch) override;
  void onDrag(Touch& touch) override;
  void onRelease(Touch&) override { held_ = false; }
  void onCancel(Touch&) override { held_ = false; }
  bool onWheel(Point steps) override;

 protected:
  void onHidden() override;
  void onFrame(float dt) override;
  void arrange() override;
  void drawOver(Canvas& canvas) override;

 private:
  bool down() const { return content.way == Stack::down; }
  float range() const;  // how far it can scroll
  void fadeAcross(Canvas& canvas, float edge, float width, bool isStart) const;
  void scrollTo(float offset);
  void scrollBy(float way);  // from what is seen, and no further than there is something

  float offset_ = 0;  // from the start; the content may be too short for it until it is filled again
  float speed_ = 0, before_ = 0;  // units a second; the offset a frame ago
  bool held_ = false;
  Point finger_;
  float told_ = -1;
  Ref<Node> first_;  // where it is to start
};
