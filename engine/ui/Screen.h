#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Window.h"
#include "engine/math/Rect.h"
#include "engine/scene/Event.h"

namespace Engine {

class SceneObject;

// The surface that all canvases share, be it a window or nothing that anybody sees. A frame that looks like the last
// one is not drawn again.
class Screen {
 public:
  // Shows everything in this window from now on and does what it asks for: new sizes, pauses, the end. Without one, all
  // is laid out and counted, and pictures can be taken, as if there were one of 1080 x 1920.
  static void Show(std::unique_ptr<Window> window);
  static Window* ShownIn();
  // What the player did in the window since the last call.
  static std::vector<InputEvent> TakeInput();

  // In pixels. Canvases fit themselves to it at once.
  static Vector2 Size();
  static void SetSize(Vector2 size);
  // What no notch, rounded corner or system bar covers, from the lower left corner.
  static Rect SafeArea();
  static void SetSafeArea(const Rect& area);
  static Event<>& Resized();

  // Keeps the display from going to sleep, or leaves that to the system again.
  static void SetKeptAwake(bool isKeptAwake);
  static bool IsKeptAwake();

  static void SetBackground(const Color& color);
  static const Renderer::Counts& Drawn();

  // What is on the screen now, laid out anew; works without any display. Throws when nothing here can draw.
  static Picture TakePicture();
  static void TakePicture(const std::string& path);  // as a PNG file
  // One object alone with what is below it, its rectangle drawn in this many pixels: for costly things that an image
  // can stand for. It must be active.
  static Picture TakePictureOf(const SceneObject& object, Vector2 size);
};

}  // namespace Engine
