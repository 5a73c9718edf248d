/*
 * Checks what a window reports as input events, first with a hidden window that takes posted
 * events and then with a real SDL window. For the latter, After pushes a raw SDL event and returns
 * whatever the window translates it into. The translation keeps state between events, such as the
 * numbers of fingers and whether the last key was a shortcut, so the order of pushes matters.
 */
#include <SDL2/SDL.h>
#include <dlfcn.h>
#include <gtest/gtest.h>

#include "engine/base/Enum.h"
#include "engine/draw/Window.h"
#include "engine/ui/Screen.h"

namespace Engine {
namespace {

TEST(HiddenWindow, DeliversPostedEvents) {
  const auto window = Window::OpenHidden({.Width = 400, .Height = 800, .UnsafeEdges = {0, 0.1f, 0, 0.05f}});
  // The edges are fractions of the window: 0.1 * 800 = 80 at the top and 0.05 * 800 = 40 at the
  // bottom. This leaves a height of 680 that starts at y = 40.
  EXPECT_EQ(window->SafeArea(), (Rect{0, 40, 400, 680}));
  window->Post(PointerEvent{PointerEvent::Kind::Down, 0, 0, {10, 20}});
  window->Resize(200, 200);
  const std::vector<InputEvent> events = window->TakeEvents();
  ASSERT_EQ(events.size(), 2u);
  EXPECT_EQ(std::get<PointerEvent>(events[0]).Position, (Vector2{10, 20}));
  EXPECT_EQ(std::get<WindowEvent>(events[1]), WindowEvent::Resized);
  EXPECT_EQ(window->Size(), (Vector2{200, 200}));
  EXPECT_TRUE(window->TakeEvents().empty());
  window->SetClipboard("copied");
  EXPECT_EQ(window->Clipboard(), "copied");
  EXPECT_EQ(NameOf(Key::PageUp), "PageUp");
}

// A real SDL window on the offscreen driver. Events are pushed into SDL's queue.
class SystemWindowTest : public testing::Test {
 protected:
  SystemWindowTest() {
    // Has to be set before the window is opened, because SDL chooses its video driver when it
    // starts.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    _window = Window::Open({.Title = "test", .Width = 300, .Height = 600});
    // Drops the events caused by opening, so that the tests count only their own.
    _window->TakeEvents();
  }

  template <class F>
  std::vector<InputEvent> After(SDL_EventType type, F&& fill) {
    // The tests do not link against SDL, but the engine has loaded it.
    static const auto push = reinterpret_cast<int (*)(SDL_Event*)>(dlsym(RTLD_DEFAULT, "SDL_PushEvent"));
    SDL_Event event{};
    event.type = type;
    fill(event);
    // SDL copies the event into its queue, so a local one is enough.
    push(&event);
    return _window->TakeEvents();
  }

  std::unique_ptr<Window> _window;
};

TEST_F(SystemWindowTest, DisablesTheScreenSaverOnlyOnRequest) {
  const auto maySleep = reinterpret_cast<SDL_bool (*)()>(dlsym(RTLD_DEFAULT, "SDL_IsScreenSaverEnabled"));
  Screen::Show(std::move(_window));
  EXPECT_TRUE(maySleep());
  Screen::SetKeptAwake(true);
  EXPECT_FALSE(maySleep());
  Screen::SetKeptAwake(false);
  EXPECT_TRUE(maySleep());
  // The screen is shared by all tests, so the window is removed and the size set again.
  Screen::Show(nullptr);
  Screen::SetSize({1080, 1920});
}

TEST_F(SystemWindowTest, FitsOnTheDesktop) {
  // The size asked for has a ratio of 1 to 2, which must survive the shrinking except for
  // rounding.
  const Vector2 size = Window::Open({.Width = 5000, .Height = 10000})->Size();
  EXPECT_LT(size.Y, 2000);
  EXPECT_NEAR(size.X, size.Y / 2, 1);
}

TEST_F(SystemWindowTest, ReportsPointersFromTheLowerLeftCorner) {
  ASSERT_EQ(_window->Size(), (Vector2{300, 600}));
  // SDL counts from the top, so y = 10 in a window 600 high becomes 590, and its button 1 becomes
  // button 0.
  auto events =
      After(SDL_MOUSEBUTTONDOWN, [](SDL_Event& e) { e.button = {.type = e.type, .button = 1, .x = 30, .y = 10}; });
  ASSERT_EQ(events.size(), 1u);
  const auto mouse = std::get<PointerEvent>(events[0]);
  EXPECT_EQ(mouse.Position, (Vector2{30, 590}));
  EXPECT_EQ(std::tuple(mouse.What, mouse.Pointer, mouse.Button), std::tuple(PointerEvent::Kind::Down, 0, 0));

  const auto touch = [&](SDL_EventType type, SDL_FingerID finger) {
    return std::get<PointerEvent>(After(type, [&](SDL_Event& e) {
                                    e.tfinger.fingerId = finger;
                                    // SDL gives finger positions as fractions of the window: x is
                                    // 0.5 * 300 = 150 and y is 600 - 0.25 * 600 = 450.
                                    e.tfinger.x = 0.5f;
                                    e.tfinger.y = 0.25f;
                                  }).at(0));
  };
  // The mouse is pointer 0, so fingers count from 1. Once 7001 is lifted, 7003 takes over its 1
  // while 7002 still holds 2.
  EXPECT_EQ(touch(SDL_FINGERDOWN, 7001).Pointer, 1);
  EXPECT_EQ(touch(SDL_FINGERDOWN, 7002).Pointer, 2);
  EXPECT_EQ(touch(SDL_FINGERMOTION, 7001).Position, (Vector2{150, 450}));
  EXPECT_EQ(touch(SDL_FINGERUP, 7001).Pointer, 1);
  EXPECT_EQ(touch(SDL_FINGERDOWN, 7003).Pointer, 1) << "the lowest free number";
}

TEST_F(SystemWindowTest, KeysAreShortcutsOrWriteText) {
  constexpr SDL_Keycode RussianV = 0x43C;  // where the US layout has the V
  struct Case {
    SDL_Keysym Pressed;
    bool IsShortcut;
  };
  // Every case must yield V, found by its position or by its symbol. Control makes it a shortcut,
  // but not together with the right Alt key, since that pair is how AltGr arrives on some systems.
  for (const Case& each : {Case{{.scancode = SDL_SCANCODE_V, .sym = SDLK_v, .mod = KMOD_LCTRL}, true},
                           Case{{.scancode = SDL_SCANCODE_V, .sym = RussianV, .mod = KMOD_RCTRL}, true},
                           Case{{.scancode = SDL_SCANCODE_PERIOD, .sym = SDLK_v, .mod = KMOD_LCTRL}, true},  // Dvorak
                           Case{{.scancode = SDL_SCANCODE_V, .sym = RussianV, .mod = KMOD_LSHIFT}, false},
                           Case{{.scancode = SDL_SCANCODE_V, .sym = SDLK_v, .mod = KMOD_RALT}, false},
                           Case{{.scancode = SDL_SCANCODE_V, .sym = SDLK_v, .mod = KMOD_LCTRL | KMOD_RALT}, false}}) {
    SCOPED_TRACE(each.Pressed.mod);
    const auto key = After(SDL_KEYDOWN, [&](SDL_Event& e) {
      e.key.state = SDL_PRESSED;
      e.key.keysym = each.Pressed;
    });
    ASSERT_EQ(key.size(), 1u);
    EXPECT_EQ(std::get<KeyEvent>(key[0]).Code, Key::V);
    EXPECT_EQ(std::get<KeyEvent>(key[0]).HasControl, each.IsShortcut);
    // The letter takes two bytes in UTF-8, and the third is the terminating zero. This text must
    // follow its key press, because the press decides whether the text is dropped.
    const auto text = After(SDL_TEXTINPUT, [](SDL_Event& e) { std::memcpy(e.text.text, "ż", 3); });
    ASSERT_EQ(text.size(), each.IsShortcut ? 0u : 1u);
    if (!text.empty()) EXPECT_EQ(std::get<TextEvent>(text[0]).Text, "ż");
  }
}

TEST_F(SystemWindowTest, TranslatesWindowEvents) {
  const auto notice = After(SDL_WINDOWEVENT, [](SDL_Event& e) { e.window.event = SDL_WINDOWEVENT_MINIMIZED; });
  EXPECT_EQ(std::get<WindowEvent>(notice.at(0)), WindowEvent::Paused);
}

}  // namespace
}  // namespace Engine
