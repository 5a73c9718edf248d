#pragma once

#include <memory>
#include <string>

#include "engine/draw/Renderer.h"
#include "engine/math/Rect.h"
#include "engine/scene/Event.h"

namespace Engine {

// The surface that all canvases share, be it a window or nothing that anybody sees. A frame that looks like the last
// one is not drawn again.
class Screen {
 public:
  // What to draw on from now on. Without one the screen measures 1080 x 1920, and pictures can be taken all the same.
  static void SetRenderer(std::unique_ptr<Renderer> renderer);
  static Renderer& Target();

  // In pixels. Told by the window; canvases fit themselves to it at once.
  static Vector2 Size();
  static void SetSize(Vector2 size);
  // What no notch, rounded corner or system bar covers, from the lower left corner.
  static Rect SafeArea();
  static void SetSafeArea(const Rect& area);
  static Event<>& Resized();

  static void SetBackground(const Color& color);
  // The next frame is drawn in any case: a window was uncovered.
  static void MarkLost();

  // What is on the screen now, laid out anew; works without any display. Throws when nothing here can draw.
  static Picture TakePicture();
  // As a PNG file.
  static void TakePicture(const std::string& path);
};

}  // namespace Engine
