/*
 * Drives a window on a real display through SDL: opening one readies SDL video, then creates the
 * native window and the renderer that draws into it. Collecting events drains SDL's queue and
 * translates what the engine knows into pointer, wheel, key, text and window events, which are
 * handed on through Post. SDL reports mouse positions in window coordinates with Y down, while the
 * engine works in pixels with Y up, so they are scaled by Density() and flipped by the renderer's
 * height. The table of touching fingers and the modifiers of the last key are kept from one event
 * to the next.
 */
#include <cstdlib>
#include <filesystem>
#include <sstream>

#include <SDL.h>

#include "engine/app/SystemLinks.h"
#include "engine/draw/SdlRenderer.h"
#include "engine/draw/Window.h"

namespace Engine {

namespace {

// PostFinger numbers fingers from 1, so they never share this pointer number.
constexpr int MousePointer = 0;
// Marks a free place in _fingers.
constexpr SDL_FingerID NoFinger = -1;
constexpr float CentimetresPerInch = 2.54f;

struct KeyName {
  SDL_Keycode From;
  Key To;
};
// A key that is missing here posts no KeyEvent, but what it types still arrives as SDL_TEXTINPUT.
constexpr KeyName KeyMappings[] = {
    {SDLK_RETURN, Key::Enter},
    {SDLK_KP_ENTER, Key::Enter},
    {SDLK_ESCAPE, Key::Escape},
    {SDLK_AC_BACK, Key::Back},
    {SDLK_TAB, Key::Tab},
    {SDLK_BACKSPACE, Key::Backspace},
    {SDLK_DELETE, Key::Delete},
    {SDLK_LEFT, Key::Left},
    {SDLK_RIGHT, Key::Right},
    {SDLK_UP, Key::Up},
    {SDLK_DOWN, Key::Down},
    {SDLK_HOME, Key::Home},
    {SDLK_END, Key::End},
    {SDLK_PAGEUP, Key::PageUp},
    {SDLK_PAGEDOWN, Key::PageDown},
    {SDLK_a, Key::A},
    {SDLK_c, Key::C},
    {SDLK_v, Key::V},
    {SDLK_x, Key::X},
    {SDLK_z, Key::Z},
    {SDLK_F1, Key::F1},
    {SDLK_F2, Key::F2},
    {SDLK_F3, Key::F3},
    {SDLK_F4, Key::F4},
    {SDLK_F5, Key::F5},
    {SDLK_F6, Key::F6},
    {SDLK_F7, Key::F7},
    {SDLK_F8, Key::F8},
    {SDLK_F9, Key::F9},
    {SDLK_F10, Key::F10},
    {SDLK_F11, Key::F11},
    {SDLK_F12, Key::F12},
};

// A key whose letter in the current layout is not Latin counts as the one in the same place of the US layout.
SDL_Keycode KeyForShortcut(const SDL_Keysym& key) {
  // Keys without a character, such as F1, carry SDLK_SCANCODE_MASK and keep their code. On a
  // Russian layout the key in the place of the US A gives a Cyrillic letter above 127 and becomes
  // SDLK_a, so Ctrl+A works there too.
  const bool isLatin = key.sym < 128 || (key.sym & SDLK_SCANCODE_MASK) != 0;
  if (isLatin || key.scancode < SDL_SCANCODE_A || key.scancode > SDL_SCANCODE_Z) return key.sym;
  return SDLK_a + (key.scancode - SDL_SCANCODE_A);
}

// AltGr writes letters, although some systems report it as Ctrl and Alt.
bool HoldsControl(Uint16 modifiers) {
  // KMOD_GUI makes the Command key of a Mac count as Ctrl.
  return (modifiers & (KMOD_CTRL | KMOD_GUI)) != 0 && (modifiers & (KMOD_RALT | KMOD_MODE)) == 0;
}

struct NoticeName {
  SDL_WindowEventID From;
  WindowEvent To;
};
constexpr NoticeName WindowEventMappings[] = {
    {SDL_WINDOWEVENT_SIZE_CHANGED, WindowEvent::Resized},     {SDL_WINDOWEVENT_EXPOSED, WindowEvent::Uncovered},
    {SDL_WINDOWEVENT_MINIMIZED, WindowEvent::Paused},         {SDL_WINDOWEVENT_RESTORED, WindowEvent::Resumed},
    {SDL_WINDOWEVENT_FOCUS_GAINED, WindowEvent::FocusGained}, {SDL_WINDOWEVENT_FOCUS_LOST, WindowEvent::FocusLost},
    {SDL_WINDOWEVENT_MAXIMIZED, WindowEvent::Resumed},  // some systems send only this when restoring a maximised window
    {SDL_WINDOWEVENT_CLOSE, WindowEvent::CloseRequested},
};

// Opens the window, scaled down proportionally if needed so that all of it fits on the desktop.
SDL_Window* OpenFitting(const WindowSettings& settings) {
  constexpr int TitleBarHeight = 48;
  const Vector2 wanted{static_cast<float>(settings.Width), static_cast<float>(settings.Height)};
  float share = 1;
  // If the bounds cannot be read, or the title bar would take up the whole height, the wanted size
  // is used as it is.
  if (SDL_Rect room; SDL_GetDisplayUsableBounds(0, &room) == 0 && room.h > TitleBarHeight) {
    // The 1 in the list prevents enlarging. For example, 1600 x 1000 on a desktop of 1200 x 548
    // gives 0.75 for the width and (548 - 48) / 1000 = 0.5 for the height, so the window becomes
    // 800 x 500.
    share = std::min(
        {share, static_cast<float>(room.w) / wanted.X, static_cast<float>(room.h - TitleBarHeight) / wanted.Y});
  }
  return SDL_CreateWindow(settings.Title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                          static_cast<int>(wanted.X * share), static_cast<int>(wanted.Y * share),
                          SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
}

// SDL starts this program to open a link, and reports success even if it is missing.
bool HasBrowser() {
  const char* path = std::getenv("PATH");
  std::istringstream folders(path == nullptr ? "" : path);
  std::error_code ignored;
  for (std::string folder; std::getline(folders, folder, ':');) {
    // With an error code, a folder that cannot be examined counts as not having the program
    // instead of throwing.
    if (std::filesystem::exists(std::filesystem::path(folder) / "xdg-open", ignored)) return true;
  }
  return false;
}

class SdlWindow : public Window {
 public:
  explicit SdlWindow(const WindowSettings& settings)
      : Window(settings.UnsafeEdges), _window(OpenFitting(settings), SDL_DestroyWindow), _renderer(_window.get()) {
    // SDL may switch text input on together with video, but here it has to wait for
    // StartTextInput.
    SDL_StopTextInput();
    if (HasBrowser()) SystemLinks::SetOpener([](const std::string& url) { SDL_OpenURL(url.c_str()); });
  }

  Engine::Renderer& Renderer() override { return _renderer; }
  float PixelsPerCentimetre() const override {
    // The display index is negative on failure, hence the fallback to display 0. Without a known
    // DPI, 96 gives about 37.8 pixels per centimetre.
    float dots = 0;
    if (SDL_GetDisplayDPI(std::max(SDL_GetWindowDisplayIndex(_window.get()), 0), &dots, nullptr, nullptr) != 0)
      dots = 96;
    return dots / CentimetresPerInch;
  }
  void Resize(int width, int height) override {
    // The size is given in pixels, but SDL wants window coordinates: at a density of 2, a width of
    // 1600 becomes 800.
    const float density = Density();
    SDL_SetWindowSize(_window.get(), static_cast<int>(static_cast<float>(width) / density),
                      static_cast<int>(static_cast<float>(height) / density));
  }
  void SetKeptAwake(bool isKeptAwake) override { isKeptAwake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }

  std::string Clipboard() const override {
    // SDL allocates the text, and the caller must release it with SDL_free. The result is copied
    // into a string before that happens.
    const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    return text == nullptr ? "" : text.get();
  }
  void SetClipboard(const std::string& text) override { SDL_SetClipboardText(text.c_str()); }
  void StartTextInput(const Rect& area) override {
    const float density = Density();
    const auto whole = [&](float length) { return static_cast<int>(length / density); };
    // SDL wants the upper edge measured from the top. With a picture 600 pixels high, a density of
    // 2 and an area whose top is at 500, that is (600 - 500) / 2 = 50.
    const SDL_Rect place{whole(area.X), whole(_renderer.Size().Y - area.Top()), whole(area.Width), whole(area.Height)};
    SDL_SetTextInputRect(&place);
    SDL_StartTextInput();
  }
  void StopTextInput() override { SDL_StopTextInput(); }

 private:
  // Pixels per window coordinate, the unit of mouse events.
  float Density() const {
    // Measured anew on each call, because the density can change when the window moves to another
    // display. A width of 0 would divide by zero, so it counts as a density of 1.
    int width = 0;
    SDL_GetWindowSize(_window.get(), &width, nullptr);
    return width > 0 ? _renderer.Size().X / static_cast<float>(width) : 1;
  }
  // At a density of 2 and a height of 1200 pixels, a mouse Y of 100 becomes 1200 - 200 = 1000.
  Vector2 PointAt(float x, float y) const { return {x * Density(), _renderer.Size().Y - y * Density()}; }

  void CollectEvents() override {
    SDL_Event event;
    while (SDL_PollEvent(&event) != 0) Translate(event);
  }

  void Translate(const SDL_Event& event) {
    switch (event.type) {
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP: {
        const auto kind = event.type == SDL_MOUSEBUTTONDOWN ? PointerEvent::Kind::Down : PointerEvent::Kind::Up;
        // SDL counts buttons from 1 (left, middle, right), the engine from 0.
        Post(PointerEvent{kind, MousePointer, event.button.button - 1,
                          PointAt(static_cast<float>(event.button.x), static_cast<float>(event.button.y))});
        return;
      }
      case SDL_MOUSEMOTION: {
        Post(PointerEvent{PointerEvent::Kind::Move, MousePointer, 0,
                          PointAt(static_cast<float>(event.motion.x), static_cast<float>(event.motion.y))});
        return;
      }
      case SDL_FINGERDOWN: {
        PostFinger(event.tfinger, PointerEvent::Kind::Down);
        return;
      }
      case SDL_FINGERMOTION: {
        PostFinger(event.tfinger, PointerEvent::Kind::Move);
        return;
      }
      case SDL_FINGERUP: {
        PostFinger(event.tfinger, PointerEvent::Kind::Up);
        return;
      }
      case SDL_MOUSEWHEEL: {
        Post(WheelEvent{PointAt(static_cast<float>(event.wheel.mouseX), static_cast<float>(event.wheel.mouseY)),
                        {event.wheel.preciseX, event.wheel.preciseY}});
        return;
      }
      case SDL_KEYDOWN:
      case SDL_KEYUP: {
        PostKey(event.key);
        return;
      }
      case SDL_TEXTINPUT: {
        // Keeps shortcuts from typing: some systems also send text for a key that is pressed
        // together with Ctrl.
        if (!HoldsControl(_modifiers)) Post(TextEvent{event.text.text, false});
        return;
      }
      case SDL_TEXTEDITING: {
        // This is text that an input method is still composing, which the flag tells apart from
        // finished text.
        Post(TextEvent{event.edit.text, true});
        return;
      }
      case SDL_APP_WILLENTERBACKGROUND: {
        Post(WindowEvent::Paused);
        return;
      }
      case SDL_APP_DIDENTERFOREGROUND: {
        Post(WindowEvent::Resumed);
        return;
      }
      case SDL_WINDOWEVENT:
        for (const NoticeName& notice : WindowEventMappings) {
          if (notice.From == event.window.event) Post(notice.To);
        }
    }
  }

  void PostKey(const SDL_KeyboardEvent& event) {
    // Stored before the lookup, because keys that are not in the table also type text, and
    // SDL_TEXTINPUT carries no modifiers of its own.
    _modifiers = event.keysym.mod;
    const auto* found = std::ranges::find(KeyMappings, KeyForShortcut(event.keysym), &KeyName::From);
    if (found == std::end(KeyMappings)) return;
    Post(KeyEvent{.Code = found->To,
                  .IsDown = event.state == SDL_PRESSED,
                  .IsRepeated = event.repeat != 0,
                  .HasShift = (event.keysym.mod & KMOD_SHIFT) != 0,
                  .HasControl = HoldsControl(event.keysym.mod),
                  .HasAlt = (event.keysym.mod & KMOD_ALT) != 0});
  }

  // Maps arbitrary system touch ids to the lowest free finger number.
  void PostFinger(const SDL_TouchFingerEvent& event, PointerEvent::Kind kind) {
    auto finger = std::ranges::find(_fingers, event.fingerId);
    if (finger == _fingers.end()) {
      // Touches 7001 and 7002 become fingers 1 and 2. After 7001 is lifted, its place is free and
      // the next new touch becomes finger 1, while 7002 stays finger 2. The table grows only when
      // no place is free.
      finger = std::ranges::find(_fingers, NoFinger);
      if (finger == _fingers.end()) finger = _fingers.insert(_fingers.end(), NoFinger);
      *finger = event.fingerId;
    }
    // SDL gives touches as shares of the window from 0 to 1, so they need the size in pixels but
    // not the density.
    const Vector2 position{event.x * _renderer.Size().X, (1 - event.y) * _renderer.Size().Y};
    Post(PointerEvent{kind, static_cast<int>(finger - _fingers.begin()) + 1, 0, position});
    // Freed after posting, so that the Up event still carries the finger's number.
    if (kind == PointerEvent::Kind::Up) *finger = NoFinger;
  }

  // Must stay declared before _renderer: the renderer is built from this window and has to be
  // destroyed before it.
  std::unique_ptr<SDL_Window, void (*)(SDL_Window*)> _window;
  SdlRenderer _renderer;
  std::vector<SDL_FingerID> _fingers;
  Uint16 _modifiers = KMOD_NONE;  // of the last key, whose text follows it
};

}  // namespace

std::unique_ptr<Window> Window::Open(const WindowSettings& settings) {
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // do not duplicate touches as mouse events
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // the click that activates the window counts
  // Must come before the constructor of SdlWindow, which asks for the display's bounds and creates
  // the window.
  StartSdlVideo(true);
  return std::make_unique<SdlWindow>(settings);
}

}  // namespace Engine
