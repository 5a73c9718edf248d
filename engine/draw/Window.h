#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/draw/InputEvent.h"
#include "engine/draw/Renderer.h"

namespace Engine {

struct WindowSettings {
  std::string Title;
  int Width = 540;
  int Height = 960;
  // Safe-area insets as fractions of the window, for simulating a notch or rounded corners on a desktop.
  Border UnsafeEdges;
};

// The game's window: a render target and a source of input events. Main thread only.
class Window {
 public:
  // Throws if there is no display.
  static std::unique_ptr<Window> Open(const WindowSettings& settings);
  // Opens an invisible window whose only input comes from Post. Like a system's, it has text events only between
  // StartTextInput and StopTextInput.
  static std::unique_ptr<Window> OpenHidden(const WindowSettings& settings);

  virtual ~Window() = default;

  virtual Engine::Renderer& Renderer() = 0;
  // In pixels; the origin is the lower left corner.
  Vector2 Size() { return Renderer().Size(); }
  Rect SafeArea();
  // The display density reported by the system.
  virtual float PixelsPerCentimetre() const = 0;
  virtual void Resize(int width, int height) = 0;
  // Prevents the display from sleeping while set.
  virtual void SetKeptAwake(bool) {}

  // Returns the events since the last call, in order.
  std::vector<InputEvent> TakeEvents();
  // Queues a synthetic event.
  template <class T>
  void Post(const T& event) {
    _events.emplace_back(event);
  }

  virtual std::string Clipboard() const = 0;
  virtual void SetClipboard(const std::string& text) = 0;
  // Enables text events and any on-screen keyboard until StopTextInput. `area` is the region to keep visible.
  virtual void StartTextInput(const Rect& area) = 0;
  virtual void StopTextInput() = 0;

 protected:
  explicit Window(const Border& unsafeEdges) : _unsafeEdges(unsafeEdges) {}
  void DropTextEvents() {
    std::erase_if(_events, [](const InputEvent& event) { return std::holds_alternative<TextEvent>(event); });
  }

 private:
  virtual void CollectEvents() {}

  Border _unsafeEdges;
  std::vector<InputEvent> _events;
};

}  // namespace Engine
