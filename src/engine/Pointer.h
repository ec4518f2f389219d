// Fingers, mouse and keys: who gets a press, and what can be read of them in any frame.
#pragma once

#include "engine/Input.h"
#include "engine/Node.h"

class InputField;

// One finger that is down, or the mouse with its button held.
struct Touch {
  int id = 0;
  Point start, at;
  Point moved;      // since the last frame
  float held = 0;   // seconds
  Ref<Node> owner;  // who got the press
};

class Pointer {
 public:
  explicit Pointer(Platform& platform) : platform_(platform) {}

  // To be read in any frame.
  Point at;
  bool pressed = false, released = false;  // anywhere, in this frame
  Ref<Node> pressedOn;                     // who got the last press
  bool held() const { return !touches.empty(); }
  Point wheel;
  std::vector<Touch> touches;
  Point axes;  // the arrow keys: -1, 0 or 1 to the right and up

  std::function<void()> clicked;  // whenever a button is pressed, for its sound

  // The topmost widget at a point of the screen, or nothing.
  Node* under(Point onScreen) const;
  bool reaches(const Node& node) const;  // a press on its middle gets to it

  // It has opened or closed: what is seen in its place takes no press for a moment, because nobody can have meant
  // it yet. Who has closed it himself knows what lies below, so there it is only a second tap of that finger.
  void changed(Node& node);
  void isKnown(const Node& node);  // it has only come back
  bool justChanged(Point onScreen) const;

  void edit(InputField* field);  // the field that gets the letters; the edit before it ends
  void endEdit() { edit(nullptr); }
  InputField* editing() const;

  void beginFrame(float dt);
  void take(const InputEvent& event);
  void letGo();  // of all fingers: nobody will tell when they are lifted

 private:
  void press(const InputEvent& event);
  void drag(Touch& touch, Point to);
  void release(const InputEvent& event);
  void key(const InputEvent& event);
  bool back(Node& node);
  template <class Call>
  void tell(Touch& touch, const char* name, Call call);

  struct Change {
    Ref<Node> node;  // whose place it is, while that is shown
    Box where;
    float age = 0;
    bool isSeen = false;
  };
  // The last finger that was lifted, and how long ago: what it has pressed can close a little later.
  struct Lifted {
    Ref<Node> owner;
    Point at;
    float age = 0;
  };

  Platform& platform_;
  std::vector<Change> changes_;
  Lifted lifted_;
  Ref<InputField> editing_;
  std::array<bool, 4> arrows_{};  // left, right, up, down
};
