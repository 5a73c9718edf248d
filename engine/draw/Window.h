#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Renderer.h"
#include "engine/draw/WindowEvent.h"

namespace Engine {

struct WindowSettings {
  std::string Title;
  int Width = 540;
  int Height = 960;
  // Kept free for a camera or a rounded corner, as shares of the window: phones have such, desktops can try them out.
  Border UnsafeEdges;
};

// Where the game shows itself and hears of its player. Main thread only.
class Window {
 public:
  // Throws when there is no display.
  static std::unique_ptr<Window> Open(const WindowSettings& settings);
  // Nobody sees it and only Post reaches it; all else is the same.
  static std::unique_ptr<Window> OpenHidden(const WindowSettings& settings);

  virtual ~Window() = default;

  virtual Engine::Renderer& Renderer() = 0;
  // In pixels, from the lower left corner.
  Vector2 Size() { return Renderer().Size(); }
  Rect SafeArea();
  // Pixels for a centimetre of glass, as far as the system knows.
  virtual float PixelsPerCentimetre() const = 0;
  virtual void Resize(int width, int height) = 0;
  // Whether the display stays lit while nobody touches it; else the system decides.
  virtual void SetKeptAwake(bool) {}

  // What has happened since the last call, in order.
  std::vector<InputEvent> TakeEvents();
  // As if it had happened.
  template <class T>
  void Post(const T& event) {
    _events.emplace_back(event);
  }

  virtual std::string Clipboard() const = 0;
  virtual void SetClipboard(const std::string& text) = 0;
  // Text events, and a keyboard on the glass where there is one, come between these two. `area` must stay in sight.
  virtual void StartTextInput(const Rect& area) = 0;
  virtual void StopTextInput() = 0;

 protected:
  explicit Window(const Border& unsafeEdges) : _unsafeEdges(unsafeEdges) {}

 private:
  virtual void CollectEvents() {}

  Border _unsafeEdges;
  std::vector<InputEvent> _events;
};

}  // namespace Engine
