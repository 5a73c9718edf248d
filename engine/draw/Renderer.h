#pragma once

#include <cstddef>
#include <memory>

#include "engine/draw/DrawList.h"

namespace Engine {

// Puts draw lists on a surface: a window's, or OffscreenRenderer. Main thread only.
class Renderer {
 public:
  virtual ~Renderer() = default;

  // In pixels.
  virtual Vector2 Size() const = 0;
  // One whole frame, shown at once.
  virtual void Draw(const DrawList& list, const Color& background = Colors::Black) = 0;
  // The same as a picture, beside the surface. Throws when nothing here can draw.
  virtual Picture TakePicture(const DrawList& list, int width, int height, const Color& background = Colors::Clear) = 0;
  Picture TakePicture(const DrawList& list, const Color& background = Colors::Black) {
    return TakePicture(list, static_cast<int>(Size().X), static_cast<int>(Size().Y), background);
  }

  struct Counts {
    std::size_t Frames = 0;
    std::size_t Batches = 0;    // of the last frame
    std::size_t Triangles = 0;  // of the last frame
  };
  const Counts& Drawn() const { return _drawn; }

 protected:
  void Count(const DrawList& list) { _drawn = {_drawn.Frames + 1, list.Batches().size(), list.Indices().size() / 3}; }

 private:
  Counts _drawn;
};

}  // namespace Engine
