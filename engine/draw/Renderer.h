#pragma once

#include <cstddef>
#include <memory>

#include "engine/draw/DrawList.h"

namespace Engine {

// Renders draw lists to a window or offscreen. Main thread only.
class Renderer {
 public:
  virtual ~Renderer() = default;

  // In pixels.
  virtual Vector2 Size() const = 0;
  // Draws and presents one frame.
  virtual void Draw(const DrawList& list, const Color& background = Colors::Black) = 0;
  // Renders the list into an image instead of the surface. Throws if rendering is unavailable.
  virtual Picture TakePicture(const DrawList& list, int width, int height, const Color& background = Colors::Clear) = 0;
  Picture TakePicture(const DrawList& list, const Color& background = Colors::Black) {
    return TakePicture(list, static_cast<int>(Size().X), static_cast<int>(Size().Y), background);
  }

  struct Counts {
    std::size_t Frames = 0;
    std::size_t Batches = 0;    // in the last frame
    std::size_t Triangles = 0;  // in the last frame
  };
  const Counts& DrawCounts() const { return _drawCounts; }

 protected:
  void Count(const DrawList& list) {
    _drawCounts = {_drawCounts.Frames + 1, list.Batches().size(), list.Indices().size() / 3};
  }

 private:
  Counts _drawCounts;
};

}  // namespace Engine
