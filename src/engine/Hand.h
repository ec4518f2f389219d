// Plays a game as a person does: sees what is shown, presses, drags and types on
// the pointer's road. Time goes on only when it says so, on a clock of its own.
#pragma once

#include "engine/Input.h"
#include "engine/Node.h"

class Hand {
 public:
  explicit Hand(Platform& platform);

  // --- Looking. Words are what a person reads on the widget, or the name of its
  // class; "Panel/words" and "Row/words" look only below what reads so. The topmost counts.
  Node* seek(std::string_view words) const;  // nothing if it is not shown
  template <class T>
  T* seek(std::string_view words = {}) const {
    T* found = nullptr;
    eachShown([&](Node& node) {
      if (auto* one = dynamic_cast<T*>(&node); one && (words.empty() || reads(node, words))) found = one;
    });
    return found;
  }
  template <class T>
  T& find(std::string_view words = {}) const {
    if (T* found = seek<T>(words)) return *found;
    throw std::runtime_error("Not shown: " + std::string(words.empty() ? typeid(T).name() : words));
  }
  bool sees(std::string_view words) const { return seek(words) != nullptr; }
  std::string screen() const;  // everything that is shown, as indented text

  // Why it can't be pressed; nothing if it can.
  std::string whyNot(const Node& node) const;

  // --- Doing. Each of these throws what `whyNot` says if it can't. What was scrolled out of view is scrolled
  // back, and what has just opened or closed is waited for.
  void press(std::string_view words);
  void press(Node& node) { hold(node, 0); }
  void hold(Node& node, float seconds);
  void drag(Node& node, Point by);  // in some steps, as a finger does
  void drag(Point from, Point to);
  void wheel(Node& node, float steps);  // up is positive
  void type(std::string_view text);     // into the field that was pressed
  void key(Key key, bool shift = false);
  void send(const InputEvent& event);  // and one frame

  // --- Time, in frames of 1/30 s. The clock stands still while a job runs or something waits for an answer.
  void advance(double seconds);
  void pass(double seconds);  // it goes on all the same: for time-outs
  void frame(double dt);      // one of any length
  void settle();              // until nothing runs
  bool waitFor(std::string_view words, double seconds = 30);
  bool waitUntil(const std::function<bool()>& condition, double seconds = 30);

  std::function<void(double dt)> onFrame;  // hears of each frame before it begins

 private:
  void eachShown(const std::function<void(Node&)>& look) const;
  static bool reads(const Node& node, std::string_view words);
  void bringIntoView(const Node& node);
  void touch(Point at);  // as soon as it can be meant
  Point pointOf(const Node& node) const;

  Platform& platform_;
};
