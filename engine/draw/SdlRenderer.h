#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/draw/Renderer.h"

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;

namespace Engine {

// Initialises SDL video for the rest of the process, because drivers leak when unloaded. Uses an offscreen driver
// unless `needsDisplay`. Only the first successful call has an effect; throws on failure.
void StartSdlVideo(bool needsDisplay);

// Renders draw lists with SDL, to a window or to an image.
class SdlRenderer : public Renderer {
 public:
  explicit SdlRenderer(SDL_Window* window);
  ~SdlRenderer() override;
  SdlRenderer(const SdlRenderer&) = delete;
  SdlRenderer& operator=(const SdlRenderer&) = delete;

  Vector2 Size() const override;
  void Draw(const DrawList& list, const Color& background) override;
  Picture TakePicture(const DrawList& list, int width, int height, const Color& background) override;

 private:
  struct Copy {
    Life Original;
    SDL_Texture* Texture = nullptr;
    unsigned Version = 0;
  };
  using Copies = std::unordered_map<const Texture*, Copy>;

  void Paint(const DrawList& list, float height, const Color& background);
  SDL_Texture* CopyOf(const Texture& texture, bool isGrey);
  void ForgetUnused(Copies& copies);

  SDL_Renderer* _renderer;
  Copies _copies;
  Copies _greyCopies;
  std::vector<Vector2> _positions;      // scratch: the current list's positions with Y down, as SDL expects
  std::vector<std::uint32_t> _indices;  // scratch: the current batch's indices
};

}  // namespace Engine
