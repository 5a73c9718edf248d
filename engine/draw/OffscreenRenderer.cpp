#include <stdexcept>

#include <SDL.h>

#include "engine/draw/Renderer.h"
#include "engine/draw/SdlPainter.h"

namespace Engine {

namespace {

class OffscreenRenderer : public Renderer {
 public:
  OffscreenRenderer(int width, int height) : _size{static_cast<float>(width), static_cast<float>(height)} {}

  Vector2 Size() const override { return _size; }
  void Draw(const DrawList& list, const Color&) override { Count(list); }
  Picture TakePicture(const DrawList& list, int width, int height, const Color& background) override {
    if (_surface == nullptr) _surface = std::make_unique<Surface>();
    return _surface->Painter.TakePicture(list, width, height, background);
  }

 private:
  // SDL draws only where there is a window, be it a hidden one of a single pixel.
  struct Surface {
    SdlVideo Video{false};
    std::unique_ptr<SDL_Window, void (*)(SDL_Window*)> Window{SDL_CreateWindow("", 0, 0, 1, 1, SDL_WINDOW_HIDDEN),
                                                              SDL_DestroyWindow};
    SdlPainter Painter{Window.get()};
  };

  Vector2 _size;
  std::unique_ptr<Surface> _surface;
};

}  // namespace

std::unique_ptr<Renderer> Renderer::CreateOffscreen(int width, int height) {
  return std::make_unique<OffscreenRenderer>(width, height);
}

}  // namespace Engine
