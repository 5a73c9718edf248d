#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/draw/Renderer.h"

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;

namespace Engine {

// Makes SDL able to draw, for as long as the process runs: drivers leak when they are unloaded. Without a display it
// draws on memory. The first call decides for all; throws when neither way works.
void StartSdlVideo(bool needsDisplay);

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
  std::vector<Vector2> _positions;      // of the list that is being drawn, downwards as SDL counts
  std::vector<std::uint32_t> _indices;  // of the batch that is being drawn
};

}  // namespace Engine
