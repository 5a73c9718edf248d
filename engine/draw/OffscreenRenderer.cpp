/*
 * Renders a draw list into a picture without showing a window. The SDL window and its renderer are
 * created by the first TakePicture and kept for later calls.
 */
#include "engine/draw/OffscreenRenderer.h"

#include <SDL.h>

#include "engine/draw/SdlRenderer.h"

namespace Engine {

// An SDL renderer needs a window, so create a hidden 1x1 one.
struct OffscreenRenderer::Surface {
  std::unique_ptr<SDL_Window, void (*)(SDL_Window*)> Window{SDL_CreateWindow("", 0, 0, 1, 1, SDL_WINDOW_HIDDEN),
                                                            SDL_DestroyWindow};
  // Declared after Window, so that it is built once the window exists and destroyed before it.
  SdlRenderer Renderer{Window.get()};
};

OffscreenRenderer::OffscreenRenderer(int width, int height) {
  Resize(width, height);
}
OffscreenRenderer::~OffscreenRenderer() = default;

Picture OffscreenRenderer::TakePicture(const DrawList& list, int width, int height, const Color& background) {
  if (_surface == nullptr) {
    StartSdlVideo(false);
    _surface = std::make_unique<Surface>();
  }
  return _surface->Renderer.TakePicture(list, width, height, background);
}

}  // namespace Engine
