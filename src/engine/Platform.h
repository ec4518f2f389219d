// Owns everything of one run of the program: the window, the clock, the
// files, the services of the device, and the game object, which can be ended
// and made anew. Nothing here is process-wide: two games live side by side.
#pragma once

#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Pictures.h"
#include "engine/Pointer.h"
#include "engine/Preferences.h"
#include "engine/Random.h"
#include "engine/Sound.h"
#include "engine/Window.h"

class Platform {
 public:
  Size stage() const { return canvas.stage(); }
  static constexpr double step = 1 / 30.;

  struct Options {
    std::filesystem::path data, assets;
    std::string title = "Palisade";
    std::string icon;      // a picture; empty: the system's own
    std::string language;  // empty: the device's
    int frameRate = 30;    // 0: as fast as it can
    bool hidden = false;   // no window even where there is a display
    bool printLog = true;
  };

  explicit Platform(Options options);
  ~Platform();

  const Options options;
  Log log;
  Clock clock;
  Random random;
  Files files;
  Preferences preferences;
  Device device;
  Jobs jobs;
  Sound sound;
  Fonts fonts;
  Pictures pictures;
  Canvas canvas;
  std::unique_ptr<Window> window;
  Pointer pointer;
  Routines routines;

  std::function<std::string(std::string_view key)> getText;  // the game's texts, once it has some
  std::function<bool()> readsFromRight;                      // as Arabic is

  // Makes the game object. `startOver` ends it after this frame and makes a new one in the same window.
  template <std::derived_from<Root> Game, class... Args>
  Game& play(const Args&... args) {
    make_ = [this, args...]() -> std::unique_ptr<Root> { return std::make_unique<Game>(*this, args...); };
    begin();
    return static_cast<Game&>(*game_);
  }
  void startOver() { again_ = true; }
  Root& game() const { return *game_; }

  int run();  // frames until somebody quits; the program's exit status
  // One frame: posted functions, input, due fixed steps, frames from the root down, routines, what was destroyed
  // goes, drawing: without a window too, so that a script or a test meets all that a player does.
  void frame(double dt);
  void input(const InputEvent& event) { input_.push_back(event); }  // for the next frame, as from the window
  void paint();      // draws the game as it is now, for nobody to see
  Bitmap picture();  // the same, seen
  bool savePng(const std::filesystem::path& file) { return writePng(file, picture()); }

  // Runs it on the main thread, at the start of a frame. From any thread.
  void post(std::function<void()> work);
  // While somebody holds one, the game waits for something outside its clock.
  Busy busy() { return Busy(busy_); }
  bool idle() const;

  // An exception ends only the call it left.
  template <class F>
  void guard(const char* what, F&& call, const Node* node = nullptr) noexcept {
    try {
      call();
    } catch (const std::exception& error) {
      failed(what, node, error.what());
    } catch (...) {
      failed(what, node, "unknown error");
    }
  }
  template <class F>
  void guard(const Node& node, const char* what, F&& call) noexcept {
    guard(what, call, &node);
  }

 private:
  friend class Node;

  void begin();
  void end();
  void failed(const char* what, const Node* node, const char* error) noexcept;
  void runPosted();
  void take(const InputEvent& event);
  void free(Node& node) { going_.push_back(&node); }
  void forget(Node& node);
  void freeGone();

  std::function<std::unique_ptr<Root>()> make_;
  std::unique_ptr<Root> game_;
  bool again_ = false;
  std::vector<InputEvent> input_;
  std::vector<Node*> going_;
  double due_ = 0;  // time that no fixed step has covered yet
  int busy_ = 0;

  mutable std::mutex postedMutex_;
  std::vector<std::function<void()>> posted_;
};

// The name of a node's class, as people say it.
std::string className(const Node& node);
