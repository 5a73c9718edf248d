#pragma once

#include <memory>

#include "engine/draw/Renderer.h"

namespace Engine {

// A renderer that needs no display. It only counts frames, and initialises SDL when the first picture is taken.
class OffscreenRenderer : public Renderer {
 public:
  OffscreenRenderer(int width, int height);
  ~OffscreenRenderer() override;

  Vector2 Size() const override { return _size; }
  void Resize(int width, int height) { _size = {static_cast<float>(width), static_cast<float>(height)}; }
  void Draw(const DrawList& list, const Color&) override { Count(list); }

  using Renderer::TakePicture;
  Picture TakePicture(const DrawList& list, int width, int height, const Color& background) override;

 private:
  struct Surface;

  Vector2 _size;
  std::unique_ptr<Surface> _surface;
};

}  // namespace Engine
