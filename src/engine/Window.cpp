/*
 * Opens an SDL window, shows the canvas's frame in it and turns SDL's events into InputEvents on
 * the stage. If no window is wanted or opening fails, screen stays null and visible() is false:
 * the frame still has a size and picture() still draws it, events() returns nothing, and the
 * clipboard is a plain string. Positions of the mouse go from the window's points through
 * density() to pixels and then to the stage; typeHere() goes the opposite way. A new size of the
 * window reaches the frame through events(), so that has to be called regularly.
 */
#include "engine/Window.h"

#include <SDL.h>

#include "engine/Owned.h"
#include "engine/Pictures.h"
#include "engine/Raster.h"
#include "engine/Renderer.h"

struct Window::Impl {
  Impl(const Options& options, Canvas& theCanvas) : canvas(theCanvas) {
    if (!options.hidden && hasDisplay()) open(options);
    // With a screen the frame takes the size in real pixels, which can differ from the one in the
    // options.
    if (screen)
      fit();
    else
      canvas.frame().fit(options.width, options.height);
  }
  ~Impl() { close(); }

  // Without one SDL would take over the console of the machine.
  static bool hasDisplay() { return std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY"); }

  // Can fail at each step. Whatever was begun is then undone by close(), and the null screen tells
  // the rest of the class.
  void open(const Options& options) {
    SDL_SetMainReady();
    // If the display can't be reached, SDL would go on to drivers that nobody sees.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11,wayland");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");      // letters are seen while they are composed
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // who comes back by pressing a button presses it
    // started is still false here, so close() won't quit a subsystem that never came up.
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return;
    started = true;
    // On a small screen the whole window is to be seen, with its title bar.
    SDL_Rect room{0, 0, options.width, options.height};
    // Stays 1 if the bounds can't be read. For 1600 x 900 on a usable 1366 x 728 the parts are
    // 0.854 and 0.92 * 728 / 900 = 0.744; the smaller one wins and the window becomes 1190 x 669.
    // The 8% kept back in height leaves room for the title bar.
    float part = 1;
    if (options.fitted && SDL_GetDisplayUsableBounds(0, &room) == 0)
      part = std::min({1.f, static_cast<float>(room.w) / static_cast<float>(options.width),
                       0.92f * static_cast<float>(room.h) / static_cast<float>(options.height)});
    auto fitting = [part](int length) { return static_cast<int>(static_cast<float>(length) * part); };
    window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                              fitting(options.width), fitting(options.height),
                              SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (window) try {
        screen = std::make_unique<Renderer>(window);
      } catch (const std::exception&) {
      }
    // A window without a renderer is of no use, so it goes again and the game runs as if there
    // were no display.
    if (!screen) return close();
    SDL_SetWindowMinimumSize(window, 480, 320);
    setIcon(options.icon);
    // SDL can turn text input on together with its video; it stays off until typeHere() names a
    // field.
    SDL_StopTextInput();
  }

  void setIcon(const std::string& name) {
    Pictures& pictures = canvas.frame().pictures;
    auto* picture = pictures.find(name);
    if (!picture) return;
    auto& icon = pictures.variant(picture->number, 2, false);  // not all desktops read a large one
    // The surface borrows the pixels of the icon instead of copying them, so they have to outlive
    // it. SDL copies them for the window in SDL_SetWindowIcon, after which the surface can go. The
    // cast is needed because SDL takes a pointer that isn't const.
    Owned<SDL_Surface, SDL_FreeSurface> surface(
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(icon.rgba.data()), icon.width, icon.height,
                                           32, 4 * icon.width, SDL_PIXELFORMAT_RGBA32));
    SDL_SetWindowIcon(window, surface.get());
  }

  // The renderer goes before the window it draws to, and the window before the video subsystem. A
  // second call does nothing, which matters because open() may have closed already when the
  // destructor does. SDL counts the users of a subsystem, so other windows in the program keep
  // theirs.
  void close() {
    screen.reset();
    if (window) SDL_DestroyWindow(std::exchange(window, nullptr));
    if (std::exchange(started, false)) SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }

  void fit() {
    auto [width, height] = screen->size();
    canvas.frame().fit(width, height);
  }

  // Pixels to a point of the system's window.
  float density() const {
    // A screen of 2560 pixels in a window 1280 points wide gives 2. A width of 0 gives 1, as
    // callers divide by the result.
    int points = 0;
    SDL_GetWindowSize(window, &points, nullptr);
    return points > 0 ? static_cast<float>(screen->size().first) / static_cast<float>(points) : 1;
  }
  // SDL gives the mouse in points, while the frame reckons in pixels.
  Point toStage(float x, float y) const { return canvas.frame().toStage(Point{x, y} * density()); }

  void translate(const SDL_Event& event, std::vector<InputEvent>& events);
  void translateWindow(const SDL_WindowEvent& event, std::vector<InputEvent>& events);
  int touchNumber(SDL_FingerID finger);

  Canvas& canvas;
  SDL_Window* window = nullptr;
  std::unique_ptr<Renderer> screen;
  bool started = false;
  bool isCommand = false;  // the last key: no letter comes of it
  std::string clipboard;   // of the stand-in
  // The index is the touch number; an empty place is free for the next finger.
  std::vector<std::optional<SDL_FingerID>> fingers;
};

namespace {

// With AltGr, which some systems report as both, letters are typed.
bool isWithControl(const SDL_Keysym& pressed) {
  return (pressed.mod & (KMOD_CTRL | KMOD_GUI)) && !(pressed.mod & (KMOD_ALT | KMOD_MODE));
}

// Where a key's letter isn't Latin, commands go by its place.
SDL_Keycode commandOf(const SDL_Keysym& pressed) {
  constexpr SDL_Keycode kLatinEnds = 0x250;
  // Scancodes of letters follow each other from A to Z. On a Russian layout the key at C gives
  // U+0441, so the result is SDLK_a + 2, which is SDLK_c, and copying works.
  return pressed.sym < kLatinEnds ? pressed.sym
                                  : SDLK_a + static_cast<SDL_Keycode>(pressed.scancode) - SDL_SCANCODE_A;
}

std::optional<Key> keyOf(const SDL_Keysym& pressed) {
  static const std::unordered_map<SDL_Keycode, Key> keys{
      {SDLK_RETURN, Key::enter},       {SDLK_KP_ENTER, Key::enter}, {SDLK_ESCAPE, Key::escape},
      {SDLK_AC_BACK, Key::escape},     {SDLK_TAB, Key::tab},        {SDLK_DELETE, Key::del},
      {SDLK_LEFT, Key::left},          {SDLK_RIGHT, Key::right},    {SDLK_UP, Key::up},
      {SDLK_DOWN, Key::down},          {SDLK_HOME, Key::home},      {SDLK_END, Key::end},
      {SDLK_BACKSPACE, Key::backspace}};
  static const std::unordered_map<SDL_Keycode, Key> withControl{
      {SDLK_a, Key::selectAll}, {SDLK_c, Key::copy}, {SDLK_x, Key::cut}, {SDLK_v, Key::paste}};
  const bool isCommand = isWithControl(pressed);
  // With control held only the commands of the second table count: control with an arrow gives no
  // key at all.
  auto& table = isCommand ? withControl : keys;
  auto found = table.find(isCommand ? commandOf(pressed) : pressed.sym);
  return found == table.end() ? std::nullopt : std::optional(found->second);
}

// The window that an event belongs to; 0 if it is for all.
Uint32 windowOf(const SDL_Event& event) {
  // Types that aren't listed, such as SDL_QUIT, end up as 0 and are translated by each window that
  // polls them.
  switch (event.type) {
    case SDL_WINDOWEVENT:
      return event.window.windowID;
    case SDL_MOUSEMOTION:
      return event.motion.windowID;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      return event.button.windowID;
    case SDL_MOUSEWHEEL:
      return event.wheel.windowID;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
      return event.tfinger.windowID;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      return event.key.windowID;
    case SDL_TEXTINPUT:
      return event.text.windowID;
    default:
      return 0;
  }
}

}  // namespace

// The lowest number that no other finger has.
int Window::Impl::touchNumber(SDL_FingerID finger) {
  // A finger that is known keeps its number. Otherwise it takes the first free one, and the list
  // grows only if there is none: with 0 and 1 down, lifting 0 makes the next finger 0 again.
  auto place = std::find(fingers.begin(), fingers.end(), finger);
  if (place == fingers.end()) place = std::find(fingers.begin(), fingers.end(), std::nullopt);
  // Inserting can move the list, so the place is taken from what insert returns.
  if (place == fingers.end()) place = fingers.insert(place, finger);
  *place = finger;
  return static_cast<int>(place - fingers.begin());
}

void Window::Impl::translateWindow(const SDL_WindowEvent& event, std::vector<InputEvent>& events) {
  auto add = [&](InputEvent::Kind kind, bool on = false) { events.push_back({.kind = kind, .on = on}); };
  switch (event.event) {
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      return add(InputEvent::focus, true);
    case SDL_WINDOWEVENT_FOCUS_LOST:
      return add(InputEvent::focus, false);
    // What comes back can come back maximised.
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_MAXIMIZED:
    case SDL_WINDOWEVENT_RESTORED:
      // The flags of the window decide, not the kind of event, so each of the three reports the
      // state as it is now.
      return add(InputEvent::pause, (SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED) != 0);
    // SDL sends this for changes by the user and by SDL_SetWindowSize alike, so resize() doesn't
    // have to fit the frame itself.
    case SDL_WINDOWEVENT_SIZE_CHANGED:
      return fit();
    // SDL_QUIT comes only when the last window closes; with several in one program, this is what
    // ends a single one.
    case SDL_WINDOWEVENT_CLOSE:
      return add(InputEvent::quit);
    default:
      return;
  }
}

void Window::Impl::translate(const SDL_Event& event, std::vector<InputEvent>& events) {
  auto add = [&](InputEvent input) { events.push_back(std::move(input)); };
  switch (event.type) {
    case SDL_WINDOWEVENT:
      return translateWindow(event.window, events);
    case SDL_QUIT:
      return add({.kind = InputEvent::quit});
    case SDL_APP_DIDENTERBACKGROUND:
      return add({.kind = InputEvent::pause, .on = true});
    case SDL_APP_DIDENTERFOREGROUND:
      return add({.kind = InputEvent::pause, .on = false});

    case SDL_MOUSEMOTION:
      if (event.motion.which == SDL_TOUCH_MOUSEID) return;  // comes as a finger, too
      return add({.kind = InputEvent::move,
                  .at = toStage(static_cast<float>(event.motion.x), static_cast<float>(event.motion.y))});
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) return;
      return add({.kind = event.type == SDL_MOUSEBUTTONDOWN ? InputEvent::press : InputEvent::release,
                  .at = toStage(static_cast<float>(event.button.x), static_cast<float>(event.button.y))});
    case SDL_MOUSEWHEEL:
      return add(
          {.kind = InputEvent::wheel,
           .at = toStage(static_cast<float>(event.wheel.mouseX), static_cast<float>(event.wheel.mouseY)),
           .amount = {event.wheel.preciseX, event.wheel.preciseY}});

    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
      auto [width, height] = screen->size();
      // Fingers come as parts of the window from 0 to 1, so they are scaled by its pixels
      // directly, without density().
      Point pixel{event.tfinger.x * static_cast<float>(width), event.tfinger.y * static_cast<float>(height)};
      int touch = touchNumber(event.tfinger.fingerId);
      auto kind = event.type == SDL_FINGERDOWN ? InputEvent::press
                  : event.type == SDL_FINGERUP ? InputEvent::release
                                               : InputEvent::move;
      // The number is freed only after it was read, so the release still carries the one that its
      // press had.
      if (kind == InputEvent::release) fingers[static_cast<size_t>(touch)].reset();
      return add({.kind = kind, .at = canvas.frame().toStage(pixel), .touch = touch});
    }

    case SDL_TEXTINPUT:
      // The key event comes before its letters, so control and V paste without also typing a "v".
      if (isCommand) return;
      return add({.kind = InputEvent::text, .letters = event.text.text});
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      // Each key event sets this anew, releases too, so it doesn't stay on after a command.
      isCommand = isWithControl(event.key.keysym);
      if (auto key = keyOf(event.key.keysym))
        add({.kind = event.type == SDL_KEYDOWN ? InputEvent::keyDown : InputEvent::keyUp,
             .key = *key,
             .shift = (event.key.keysym.mod & KMOD_SHIFT) != 0});
      return;
    default:
      return;
  }
}

Window::Window(const Options& options, Canvas& canvas) : impl_(std::make_unique<Impl>(options, canvas)) {}
Window::~Window() = default;

bool Window::visible() const { return impl_->screen != nullptr; }

// Empties SDL's queue, which all windows of the program share. Events for this window or for all
// are translated at once; those of another window that still exists are kept for it, and those of
// a window that is gone are dropped.
std::vector<InputEvent> Window::events() {
  std::vector<InputEvent> events;
  if (!visible()) return events;
  auto own = SDL_GetWindowID(impl_->window);
  std::vector<SDL_Event> others;
  for (SDL_Event event; SDL_PollEvent(&event);) {
    auto window = windowOf(event);
    if (window == 0 || window == own)
      impl_->translate(event, events);
    else if (SDL_GetWindowFromID(window))
      others.push_back(event);  // another game in this program
  }
  // Put back only after the loop, in their old order: inside it they would be polled again and
  // again, and the loop would not end.
  for (auto& event : others) SDL_PushEvent(&event);
  return events;
}

void Window::show() {
  if (visible()) impl_->screen->show(impl_->canvas.frame());
}

// Drawn from the frame, not read from the screen, so it works without a window, too.
Bitmap Window::picture() const { return rasterise(impl_->canvas.frame()); }

Size Window::size() const {
  auto& frame = impl_->canvas.frame();
  return {static_cast<float>(frame.width), static_cast<float>(frame.height)};
}

// The size is in pixels, but SDL wants points: at a density of 2, a width of 1280 asks for 640.
// Without a window the frame is changed at once; with one it follows when events() sees the new
// size.
void Window::resize(int width, int height) {
  if (!visible()) return impl_->canvas.frame().fit(width, height);
  auto points = [this](int pixels) {
    return static_cast<int>(std::lround(static_cast<float>(pixels) / impl_->density()));
  };
  SDL_SetWindowSize(impl_->window, points(width), points(height));
}

void Window::setResolution(float part) {
  if (!visible()) return;
  // A part outside 0.25 to 1 is brought to the nearer end. The frame is then fitted to the size
  // that the screen reports.
  impl_->screen->resolution = std::clamp(part, 0.25f, 1.f);
  impl_->fit();
}

std::string Window::clipboard() const {
  if (!visible()) return impl_->clipboard;
  // SDL hands over a copy that has to be released with SDL_free, which Owned does on the way out.
  // A null result becomes an empty text.
  Owned<char, SDL_free> text(SDL_GetClipboardText());
  return text ? text.get() : "";
}

void Window::setClipboard(const std::string& text) {
  if (visible())
    SDL_SetClipboardText(text.c_str());
  else
    impl_->clipboard = text;
}

// Without a field, text input stops and no more letters arrive. With one, SDL learns where it is,
// so that an input method can show its suggestions beside it.
void Window::typeHere(std::optional<Box> field) {
  if (!visible()) return;
  if (!field) return SDL_StopTextInput();
  auto& frame = impl_->canvas.frame();
  // From units of the stage to pixels by the frame's scale, then to points: 100 units at a scale
  // of 1.5 and a density of 2 are 75.
  auto points = [&](float units) { return static_cast<int>(units * frame.scale / impl_->density()); };
  SDL_Rect where{points(field->x), points(field->y), points(field->w), points(field->h)};
  SDL_SetTextInputRect(&where);
  SDL_StartTextInput();
}
