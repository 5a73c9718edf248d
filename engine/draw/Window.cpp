/*
 * Holds what windows have in common, and a hidden window that draws offscreen and keeps its
 * clipboard in memory. TakeEvents lets the concrete window collect its events first, then hands
 * over the queue.
 */
#include "engine/draw/Window.h"

#include "engine/base/Enum.h"
#include "engine/draw/OffscreenRenderer.h"

namespace Engine {

ENUM(Key, None, Enter, Escape, Back, Tab, Backspace, Delete, Left, Right, Up, Down, Home, End, PageUp, PageDown, A, C,
     V, X, Z, F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12);

namespace {

class HiddenWindow : public Window {
 public:
  explicit HiddenWindow(const WindowSettings& settings)
      : Window(settings.UnsafeEdges), _renderer(settings.Width, settings.Height) {}

  Engine::Renderer& Renderer() override { return _renderer; }
  float PixelsPerCentimetre() const override { return 38; }
  void Resize(int width, int height) override {
    _renderer.Resize(width, height);
    // No system reports the new size here, so the window posts the event itself.
    Post(WindowEvent::Resized);
  }

  std::string Clipboard() const override { return _clipboard; }
  void SetClipboard(const std::string& text) override { _clipboard = text; }
  void StartTextInput(const Rect&) override { _takesText = true; }
  void StopTextInput() override { _takesText = false; }

 private:
  void CollectEvents() override {
    // Text that was queued while text input is off must not reach the app.
    if (!_takesText) DropTextEvents();
  }

  OffscreenRenderer _renderer;
  std::string _clipboard;
  bool _takesText = false;
};

}  // namespace

std::unique_ptr<Window> Window::OpenHidden(const WindowSettings& settings) {
  return std::make_unique<HiddenWindow>(settings);
}

Rect Window::SafeArea() {
  // The edges are shares of the size, and Y points up: with a height of 2000 and a top edge of
  // 0.05, the area ends at 1900.
  const Vector2 size = Size();
  return Rect::FromCorners({size.X * _unsafeEdges.Left, size.Y * _unsafeEdges.Bottom},
                           {size.X * (1 - _unsafeEdges.Right), size.Y * (1 - _unsafeEdges.Top)});
}

std::vector<InputEvent> Window::TakeEvents() {
  CollectEvents();
  // Leaves the queue empty, so no event is handed out twice.
  return std::exchange(_events, {});
}

}  // namespace Engine
