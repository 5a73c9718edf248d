#pragma once

#include <map>
#include <memory>
#include <utility>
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
    std::size_t Bytes = 0;
    unsigned Version = 0;  // 0 until it has been created
    std::size_t LastPaint = 0;
  };
  using Key = std::pair<const Texture*, bool>;  // the bool is true for a grey copy
  using Copies = std::map<Key, Copy>;

  void Paint(const DrawList& list, float height, const Color& background);
  void PaintDivided(SDL_Texture* texture, std::span<const Vertex> vertices,
                    std::span<const std::uint32_t> indices) const;
  // Copies the pictures of the list that are missing or have changed, and frees those that have not been drawn for
  // long.
  void UpdateCopies(const DrawList& list);
  void Create(const std::vector<Copies::value_type*>& copies);
  void FreeUnused(std::size_t neededBytes);
  void Free(Copies::iterator copy);

  SDL_Renderer* _renderer;
  bool _isSoftware = false;
  Copies _copies;
  std::size_t _copiedBytes = 0;
  std::size_t _paints = 0;
  std::vector<Vector2> _positions;      // scratch: the current list's positions with Y down, as SDL expects
  std::vector<std::uint32_t> _indices;  // scratch: the current batch's indices
};

}  // namespace Engine
