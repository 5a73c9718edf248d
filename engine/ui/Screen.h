#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Window.h"
#include "engine/math/Rect.h"
#include "engine/scene/Event.h"

namespace Engine {

class SceneObject;

// The render surface shared by all canvases: a window or an offscreen target. Unchanged frames are not redrawn.
class Screen {
 public:
  // Renders to this window and handles its resize, pause and close events. Without a window, layout and screenshots
  // work on a virtual 1080 x 1920 screen.
  static void Show(std::unique_ptr<Window> window);
  static Window* CurrentWindow();
  // Returns the input events since the last call.
  static std::vector<InputEvent> TakeInput();

  // In pixels. Setting it refits all canvases immediately.
  static Vector2 Size();
  static void SetSize(Vector2 size);
  // The area not covered by a notch, rounded corners or system bars, measured from the lower left corner.
  static Rect SafeArea();
  static void SetSafeArea(const Rect& area);
  static Event<>& Resized();

  // Prevents the display from sleeping while set.
  static void SetKeptAwake(bool isKeptAwake);
  static bool IsKeptAwake();

  static void SetBackground(const Color& color);
  static const Renderer::Counts& DrawCounts();
  // When off, frames are laid out but only pictures are drawn.
  static void SetDrawsEveryFrame(bool drawsEveryFrame);

  // Updates the layout and takes a screenshot. Works without a display; throws if rendering is unavailable.
  static Picture TakePicture();
  static void TakePicture(const std::string& path);  // as a PNG file
  // Renders an active object's subtree into an image of the given pixel size, e.g. to cache expensive UI.
  static Picture TakePictureOf(const SceneObject& object, Vector2 size);
};

}  // namespace Engine
