#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/draw/Renderer.h"

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;

namespace Engine {

// Keeps SDL's video part running while somebody needs it.
class SdlVideo {
 public:
  // Without a display SDL draws on memory. The first one decides for the process. Throws when neither way works.
  explicit SdlVideo(bool needsDisplay);
  ~SdlVideo();
  SdlVideo(const SdlVideo&) = delete;
  SdlVideo& operator=(const SdlVideo&) = delete;
};

// Draws lists through SDL on one window, or beside it.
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
  std::vector<Vector2> _positions;  // of the list that is being drawn, downwards as SDL counts
};

}  // namespace Engine
