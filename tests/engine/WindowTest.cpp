/*
 * Puts events into SDL's queue and checks what a window makes of them: places in units of the
 * stage, numbers for fingers, commands and typed letters. A test opens its window, calls
 * `events()` once to clear away what the opening caused, pushes its own events and then reads what
 * comes out. The queue belongs to the whole process, so two windows have to share it. The helpers
 * fill in the fields that matter and leave the others zero.
 */
#include "engine/Window.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include "engine/Log.h"
#include "engine/Pictures.h"

// SDL keeps a few bytes of the system's message bus to the end.
extern "C" const char* __lsan_default_suppressions() { return "leak:libdbus"; }

namespace {

// A window that SDL believes to be real, though no display is needed for it.
class WindowTest : public testing::Test {
 protected:
  // This must come before a test opens its window, because SDL chooses its driver when video
  // starts.
  WindowTest() {
    setenv("DISPLAY", ":none", 1);
    setenv("SDL_VIDEODRIVER", "dummy", 1);
  }

  Log log{false};
  Fonts fonts;
  Pictures pictures{"", log};
  Canvas canvas{fonts, pictures}, otherCanvas{fonts, pictures};
};

SDL_Event mouse(Uint32 type, SDL_Window* window, int x, int y) {
  SDL_Event event{};
  event.type = type;
  event.button.windowID = SDL_GetWindowID(window);
  event.button.button = SDL_BUTTON_LEFT;
  event.button.x = x;
  event.button.y = y;
  return event;
}

// SDL gives the place of a finger as a fraction of the window, from 0 to 1, and not in pixels as
// for the mouse.
SDL_Event finger(Uint32 type, SDL_FingerID id, float x, float y) {
  SDL_Event event{};
  event.type = type;
  event.tfinger.fingerId = id;
  event.tfinger.x = x;
  event.tfinger.y = y;
  return event;
}

// The code is the letter that the layout gives, the place is where the key lies. The two differ on
// many keyboards, and a test that names no place relies on the letter.
SDL_Event key(SDL_Keycode code, int modifiers, SDL_Scancode place = SDL_SCANCODE_UNKNOWN) {
  SDL_Event event{};
  event.type = SDL_KEYDOWN;
  event.key.keysym.sym = code;
  event.key.keysym.scancode = place;
  event.key.keysym.mod = static_cast<Uint16>(modifiers);
  return event;
}

SDL_Event letters(const char* text) {
  SDL_Event event{};
  event.type = SDL_TEXTINPUT;
  // The field holds 32 bytes with the closing zero, so the text has to be shorter than that.
  std::strcpy(event.text.text, text);
  return event;
}

}  // namespace

TEST_F(WindowTest, InputComesInUnitsOfTheStageToItsOwnWindow) {
  Window window({.title = "one", .width = 1160, .height = 640}, canvas);
  // This window is twice as high as the stage of 640, so its pixel (100, 200) is the point (50,
  // 100). In the first one a pixel is a unit.
  Window other({.title = "other", .width = 1920, .height = 1280}, otherCanvas);
  ASSERT_TRUE(window.visible() && other.visible());
  window.events();
  other.events();
  canvas.box({0, 0, 100, 100}, colours::white);
  window.show();

  SDL_Window *first = nullptr, *second = nullptr;
  // The events need SDL's own windows, which are looked up by number and told apart by title.
  for (Uint32 id = 1; id < 100; ++id)
    if (auto found = SDL_GetWindowFromID(id))
      (SDL_GetWindowTitle(found) == std::string("one") ? first : second) = found;
  for (SDL_Event event :
       {mouse(SDL_MOUSEBUTTONDOWN, first, 110, 20), mouse(SDL_MOUSEBUTTONDOWN, second, 100, 200),
        mouse(SDL_MOUSEBUTTONUP, first, 580, 320)})
    SDL_PushEvent(&event);
  // The press for the second window lies between these two. It must not turn up here, nor get lost
  // before that window asks for it.
  auto events = window.events();
  ASSERT_EQ(events.size(), 2u);
  EXPECT_EQ(events[0].kind, InputEvent::press);
  EXPECT_EQ(events[0].at, (Point{110, 20}));
  EXPECT_EQ(events[1].kind, InputEvent::release);
  EXPECT_EQ(events[1].at, (Point{580, 320}));
  events = other.events();
  ASSERT_EQ(events.size(), 1u);
  EXPECT_EQ(events[0].at, (Point{50, 100}));
}

TEST_F(WindowTest, EachFingerHasItsNumber) {
  Window window({.width = 960, .height = 640}, canvas);
  window.events();
  for (SDL_Event event :
       {finger(SDL_FINGERDOWN, 70, 0.5f, 0.5f), finger(SDL_FINGERDOWN, 71, 0, 0),
        finger(SDL_FINGERUP, 70, 0, 0), finger(SDL_FINGERMOTION, 71, 1, 1), finger(SDL_FINGERDOWN, 72, 0, 0)})
    SDL_PushEvent(&event);
  std::vector<int> touches;
  auto events = window.events();
  for (auto& event : events) touches.push_back(event.touch);
  // Finger 70 gets 0 and 71 gets 1. When 70 is lifted its number is free again, and 72 takes it.
  EXPECT_EQ(touches, (std::vector{0, 1, 0, 1, 0}));
  EXPECT_EQ(events.at(0).at, (Point{480, 320}));
}

TEST_F(WindowTest, KeysAndClipboard) {
  Window window({}, canvas);
  window.events();
  for (SDL_Event event :
       {key(SDLK_v, KMOD_LCTRL), key(SDLK_v, 0), key(SDLK_LEFT, KMOD_LSHIFT), key(SDLK_AC_BACK, 0)})
    SDL_PushEvent(&event);
  auto events = window.events();
  ASSERT_EQ(events.size(), 3u);  // a plain letter comes as text
  EXPECT_EQ(events[0].key, Key::paste);
  EXPECT_EQ(events[1].key, Key::left);
  EXPECT_TRUE(events[1].shift);
  // The back key of a phone does what Escape does on a keyboard.
  EXPECT_EQ(events[2].key, Key::escape);

  // Text outside ASCII has to survive the way there and back.
  window.setClipboard("城墙");
  EXPECT_EQ(window.clipboard(), "城墙");
}

// On a Russian keyboard the system sends the letter of a command, too. Commands go by a letter where it is Latin,
// wherever its key lies.
TEST_F(WindowTest, CommandsOnEveryKeyboardTypeNothing) {
  // SDL names a key by the Unicode number of its letter, here м, à and €.
  constexpr SDL_Keycode kCyrillicEm = 0x43c, kAGrave = 0xe0, kEuro = 0x20ac;
  Window window({}, canvas);
  window.events();
  // The first м is not Latin, so its place V decides: it pastes, and the letter sent with it is
  // dropped. Without Ctrl the same key types. The à is Latin and no command, so its place X cuts
  // nothing, while x cuts although it lies at C. Ctrl with the right Alt is how AltGr arrives, and
  // there € is typed and not pasted.
  for (SDL_Event event :
       {key(kCyrillicEm, KMOD_LCTRL, SDL_SCANCODE_V), letters("м"), key(kCyrillicEm, 0, SDL_SCANCODE_V),
        letters("м"), key(kAGrave, KMOD_LCTRL, SDL_SCANCODE_X), key(SDLK_x, KMOD_LCTRL, SDL_SCANCODE_C),
        key(kEuro, KMOD_LCTRL | KMOD_RALT, SDL_SCANCODE_V), letters("€")})
    SDL_PushEvent(&event);
  std::string all;
  for (const InputEvent& event : window.events())
    all += event.kind == InputEvent::text ? event.letters
           : event.key == Key::paste      ? "[paste]"
           : event.key == Key::cut        ? "[cut]"
                                          : "[other]";
  EXPECT_EQ(all, "[paste]м[cut]€");
}
