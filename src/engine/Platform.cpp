/*
 * Makes and ends the game object and gives it time, input and posted work, one frame after the
 * other. A restart asked for during a frame waits in again_ until that frame is over; then begin
 * ends the old game and makes the next. Nodes to be destroyed are collected in going_ and deleted
 * together by freeGone, once a frame and at the end of a game. Work from other threads comes in
 * through posted_, under its mutex, and runs on the thread that calls frame.
 */
#include "engine/Platform.h"

#include <cxxabi.h>

#include <typeindex>

#include "engine/Owned.h"

namespace {
// Some desktops give a hidden window one picture a second. After a longer halt the rest is dropped.
constexpr int kMostSteps = 40;
constexpr int kUnseenFrames = 30;  // a second, while no picture waits for the screen
}  // namespace

// Members are made in the order the header declares them, not in the order of this list. Later
// ones take earlier ones, such as files the log and the window the canvas, so moving a declaration
// can break this.
Platform::Platform(Options given)
    : options(std::move(given)),
      log(options.printLog),
      files(options.data, options.assets, log),
      preferences(files, log),
      device(options.language),
      sound(files, jobs, clock, log, !options.hidden),
      pictures(options.assets, log),
      canvas(fonts, pictures),
      window(std::make_unique<Window>(
          Window::Options{
              .title = options.title, .icon = options.icon, .fitted = true, .hidden = options.hidden},
          canvas)),
      pointer(*this),
      routines(*this) {}

Platform::~Platform() {
  end();
  // The list and the mutex that post uses are declared after jobs and so are destroyed before it.
  // That is why the destructor can't leave the stopping to jobs itself.
  jobs.stop();  // they may still post
}

void Platform::begin() {
  end();
  // Cleared before the game is made, so that a startOver from its constructor or from show still
  // counts.
  again_ = false;
  // Until this returns game_ is empty, so the game's constructor must not call game().
  game_ = make_();
  game_->show();
}

void Platform::end() {
  if (!game_) return;
  // The edit ends first, while its field still exists.
  pointer.endEdit();
  game_->hide();
  game_->end();
  freeGone();
  game_->clear();
  game_.reset();
  pointer.touches.clear();
}

int Platform::run() {
  using Time = std::chrono::steady_clock;
  auto last = Time::now();
  while (!device.quitting()) {
    auto now = Time::now();
    frame(std::chrono::duration<double>(now - last).count());
    last = now;
    const int frames = device.paused() ? kUnseenFrames : options.frameRate;
    // Counted from the start of the frame: at 30 a second, one that took 10 ms sleeps about 23.
    // One that took too long doesn't sleep.
    if (frames > 0)
      std::this_thread::sleep_until(
          now + std::chrono::duration_cast<Time::duration>(std::chrono::duration<double>(1. / frames)));
  }
  return 0;
}

void Platform::frame(double dt) {
  clock.advance(dt);
  sound.keepDevice();
  routines.beginFrame();
  runPosted();

  pointer.beginFrame(static_cast<float>(dt));
  auto events = window->events();
  game_->fit();
  events.insert(events.end(), input_.begin(), input_.end());
  // Emptied before the events are handled, so what a handler passes to input() waits for the next
  // frame.
  input_.clear();
  for (const InputEvent& event : events) guard("input", [&] { take(event); });

  due_ += dt;
  // The small addition keeps rounding from losing a step that is due. With 0.05 s due one step
  // runs and about 0.0167 s stay for later. After 2 s, 60 are due, 40 run, and fmod drops the
  // other 20.
  auto steps = static_cast<int>(std::min<double>(kMostSteps, due_ / step + 1e-6));
  due_ = std::max(0., std::fmod(due_ + 1e-6, step) - 1e-6);

  game_->runFrame(static_cast<float>(dt), steps);
  routines.frame();
  freeGone();
  if (!device.paused()) {
    paint();
    window->show();
  }
  if (again_) begin();
}

void Platform::take(const InputEvent& event) {
  switch (event.kind) {
    case InputEvent::quit:
      // The game decides: the loop in run ends only when the device says so.
      return game_->quitWanted();
    case InputEvent::focus:
      return device.setFocused(event.on);
    case InputEvent::pause:
      if (event.on) pointer.letGo();
      return device.setPaused(event.on);
    default:
      return pointer.take(event);
  }
}

void Platform::paint() {
  canvas.clear();
  game_->fit();
  game_->settle();
  game_->paint(canvas);
}

Bitmap Platform::picture() {
  paint();
  return window->picture();
}

void Platform::post(std::function<void()> work) {
  std::lock_guard lock(postedMutex_);
  posted_.push_back(std::move(work));
}

void Platform::runPosted() {
  std::vector<std::function<void()>> work;
  {
    std::lock_guard lock(postedMutex_);
    // Taken out under the lock but run without it, since a posted function may post again and
    // would otherwise lock the mutex twice. What it posts runs in the next frame.
    work.swap(posted_);
  }
  for (auto& one : work) guard("posted function", one);
}

bool Platform::idle() const {
  std::lock_guard lock(postedMutex_);
  return busy_ == 0 && posted_.empty() && !sound.busy();
}

void Platform::freeGone() {
  // Freeing one may free others of the list, or add to it.
  for (size_t i = 0; i < going_.size(); ++i) {
    Node* node = going_[i];
    // Struck out by forget.
    if (!node) continue;
    node->clear();
    delete node;
  }
  going_.clear();
}

void Platform::forget(Node& node) {
  // Entries are nulled, not erased: freeGone may be in the middle of the list, and its index would
  // then skip one.
  std::replace(going_.begin(), going_.end(), &node, static_cast<Node*>(nullptr));
}

void Platform::failed(const char* what, const Node* node, const char* error) noexcept {
  try {
    log.fail((node ? className(*node) + " " : "") + what + ": " + error);
  } catch (...) {
    // Putting the longer text together can itself throw, and an exception that left this function
    // would end the program.
    log.fail(error);
  }
}

// Finding one out is slow, and tests ask for the names of all that is on the screen.
std::string className(const Node& node) {
  thread_local std::map<std::type_index, std::string> known;
  // The raw name goes in first and remains the answer if it can't be made readable. As each thread
  // has its own map, no lock is needed.
  auto [at, isNew] = known.try_emplace(typeid(node), typeid(node).name());
  std::string& name = at->second;
  if (!isNew) return name;
  int status = 0;
  Owned<char, std::free> found(abi::__cxa_demangle(name.c_str(), nullptr, nullptr, &status));
  if (status != 0) return name;
  name = found.get();
  constexpr std::string_view kUnnamed = "(anonymous namespace)::";
  for (size_t unnamed; (unnamed = name.find(kUnnamed)) != std::string::npos;)
    name.erase(unnamed, kUnnamed.size());
  return name;
}
