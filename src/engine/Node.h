// A node of the picture: everything a person sees is one tree of these. A panel is a class whose widgets are
// its members; rows, buildings and marches that come and go are made with `make`.
#pragma once

#include "engine/Canvas.h"
#include "engine/Room.h"
#include "engine/Routine.h"

class Node;
class Platform;
struct Touch;

// The node that a new one hangs below; `this` and references both do.
class Parent {
 public:
  template <std::derived_from<Node> N>
  Parent(N* node) : node_(*node) {}
  template <std::derived_from<Node> N>
  Parent(N& node) : node_(node) {}
  operator Node&() const { return node_; }

 private:
  Node& node_;
};

class Node {
 public:
  explicit Node(Parent parent, Place place = {});
  virtual ~Node();
  Node(const Node&) = delete;
  Node& operator=(const Node&) = delete;

  // --- Showing. A node is shown when it and all above it are on.
  void show();
  void hide();
  void show(bool on) { on ? show() : hide(); }
  bool on() const { return on_; }
  bool shown() const { return shown_; }

  // --- Coming and going.
  // Makes a node that comes and goes; it gets this one as its first argument where it takes a parent. Its
  // `onShown` runs once it is complete.
  template <class T, class... Args>
  T& make(Args&&... args) {
    T& made = build<T>(std::forward<Args>(args)...);
    made.finishMaking();
    return made;
  }
  // The same, but it is off until somebody shows it.
  template <class T, class... Args>
  T& makeHidden(Args&&... args) {
    T& made = build<T>(std::forward<Args>(args)...);
    made.on_ = false;
    made.finishMaking();
    return made;
  }
  // Hides it at once and ends all its calls and routines; what
  // was made with `make` is freed at the end of the frame.
  void destroy();
  bool gone() const { return gone_; }
  // Hangs it below another node, either where it is on the screen or at the same place in its new parent.
  void moveTo(Node& parent, bool keepOnScreen = true);
  void toFront();

  // --- Place, in units of the parent's picture.
  void place(const Place& place);
  void place(float x, float y, float w = 0, float h = 0) { place(Box{x, y, w, h}); }
  Box place() const;  // as it was given, for the parent's present size
  Box box() const;    // where it is in its parent
  Box rect() const;   // where it is on the screen
  Point toLocal(Point onScreen) const;
  Box toLocal(Box onScreen) const;
  Point toScreen(Point local) const;
  Pose pose;
  // On a wide screen all that lies on it is laid out wider, by `look::widening`: so are the panels.
  bool widens = false;
  float widening() const;
  bool grey = false;  // drawn without colours, with all that lies on it: it can't be used

  // Where people read from the right, everything is laid out and drawn from there: x grows to the left in each
  // node, and none has to know. Only what has `upright_` set keeps its left side.
  bool mirrored() const { return mirrored_; }

  // --- Routines. They end with the node, not when it is hidden.
  void start(Routine routine) const;
  template <std::invocable F>
  void start(F body) const {
    auto keep = std::make_shared<F>(std::move(body));
    startKept((*keep)(), keep);
  }

  Platform& platform() const { return platform_; }
  // An error in the call is logged and ends only it.
  void guarded(const char* what, const std::function<void()>& call) const;
  Node* parent() const { return parent_; }
  // The nearest of this class that it lies in.
  template <class T>
  T& above() const {
    for (Node* node = parent_; node; node = node->parent_)
      if (auto* found = dynamic_cast<T*>(node)) return *found;
    throw std::logic_error("A node lies outside of what it needs");
  }
  const std::vector<Node*>& children() const { return children_; }

  // --- What pointer and layout ask.
  virtual bool solid() const { return false; }  // takes the press at its place
  virtual bool interactable() const { return true; }
  virtual bool clips() const { return false; }        // children are seen and pressed only inside
  virtual std::string caption() const { return {}; }  // the words a person reads on it
  // The size it needs when `width` is there for it; 0 where it has no wish.
  virtual Size wish(float width) const;
  bool hit(Point onScreen) const;

  // --- Calls of the pointer. Who got the press gets its drag and release wherever they happen.
  virtual void onPress(Touch&) {}
  virtual void onDrag(Touch&) {}
  virtual void onRelease(Touch&) {}
  virtual void onCancel(Touch&) {}  // a scroll view took the press over, or nobody sees it any more
  virtual bool wantsDrag(Point) const { return false; }  // such a drag is its own, not the pressed child's
  virtual bool onWheel(Point) { return false; }          // true: used
  virtual bool onBack() { return false; }                // the back key; true: used

 protected:
  virtual void onShown() {}  // each time it becomes visible
  virtual void onHidden() {}
  virtual void onFrame(float) {}     // only while shown; seconds since the last frame
  virtual void update() {}           // follows both: what it shows is fetched here
  virtual void onStep() {}           // every 1/30 s, only while shown
  virtual void draw(Canvas&) {}      // below its children
  virtual void drawOver(Canvas&) {}  // above them
  virtual void arrange();            // gives each child its box
  // For long lists: the children of which something can be seen in this part of the node. The others get no
  // frames and are not drawn while it scrolls.
  struct Span {
    size_t from = 0, to = std::numeric_limits<size_t>::max();
  };
  virtual Span within(Box) const { return {}; }
  bool skips_ = false;  // it knows its span
  virtual Box boxNow() const { return box_; }

  void startHidden() { on_ = false; }  // for constructors: the first show() finds the node complete
  bool upright_ = false;               // the city, the map, letters: not mirrored, with all that lies in it
  // A panel, a question, a bar: what is seen in its place when it comes or goes takes no press for a moment.
  bool opens_ = false;
  void relayout();  // its wish or its children's places have changed
  void giveBox(Node& child, Box box);
  Size sizeFor(const Node& child, Size room) const;
  // Puts the children that belong above others behind them in the list; equals keep their order.
  template <class Less>
  void sortChildren(Less less) {
    if (!std::is_sorted(children_.begin(), children_.end(), less))
      std::stable_sort(children_.begin(), children_.end(), less);
  }

 private:
  friend class Platform;
  friend class Root;
  template <class T>
  friend class Ref;

  explicit Node(Platform& platform);  // the root

  template <class T, class... Args>
  T& build(Args&&... args) {
    if constexpr (std::is_constructible_v<T, Node*, Args...>) {
      return *new T(this, std::forward<Args>(args)...);
    } else {
      return *new T(std::forward<Args>(args)...);
    }
  }
  void finishMaking();
  void becomeShown();
  void becomeHidden();
  void end();    // no call or routine from now on
  void clear();  // before it is freed: its routines and what was made below go while all members still stand
  void freeMade();
  // With the steps of 1/30 s that are due. `seen` is the part of it that can be seen, where somebody asks for that.
  void runFrame(float dt, int steps, const Box* seen = nullptr);
  void paint(Canvas& canvas, const Box* seen = nullptr);
  template <class Call>
  void eachInSight(const Box* seen, Call call);
  void settle();    // lays out what changed
  void unsettle();  // it and all that lies on it: letters have another size
  void settleAll() const;
  void leaveParent();
  void startKept(Routine routine, std::shared_ptr<void> keep) const;
  std::shared_ptr<Node*> anchor();

  Platform& platform_;
  Node* parent_ = nullptr;
  std::vector<Node*> children_;
  std::shared_ptr<Node*> anchor_;
  Place place_;
  Box box_;
  bool on_ = true, shown_ = false, gone_ = false, made_ = false, unsettled_ = true, mirrored_ = false;
  mutable bool hasRoutines_ = false;
};

// Remembers a node without keeping it: reads as none once the node was destroyed.
template <class T = Node>
class Ref {
 public:
  Ref() = default;
  Ref(T* node) : anchor_(node ? node->anchor() : nullptr) {}
  Ref(T& node) : Ref(&node) {}

  T* get() const { return anchor_ ? static_cast<T*>(*anchor_) : nullptr; }
  T* operator->() const { return get(); }
  T& operator*() const { return *get(); }
  explicit operator bool() const { return get(); }
  friend bool operator==(const Ref& a, const T* b) { return a.get() == b; }

 private:
  std::shared_ptr<Node*> anchor_;
};

// The node at the top: the game object. It is shown when
// the platform has made it, and everything ends with it.
class Root : public Node {
 public:
  explicit Root(Platform& platform);
  void fit();                 // it is as large as the stage, and read from the same side as the texts
  virtual void quitWanted();  // somebody closes the window
};
