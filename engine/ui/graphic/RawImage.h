#pragma once

#include "engine/ui/graphic/Graphic.h"

namespace Engine {

// Draws a region of a texture, for downloaded or generated images and scrolling patterns.
class RawImage : public Graphic {
 public:
  const std::shared_ptr<Texture>& CurrentTexture() const { return _texture; }
  void SetTexture(std::shared_ptr<Texture> texture);
  // The region, as fractions of the texture from its lower left corner. Without a texture, a solid rectangle is drawn.
  const Rect& Piece() const { return _piece; }
  void SetPiece(const Rect& piece);
  // Shows only the ellipse inside the rectangle, as for avatars. The piece is then ignored.
  void SetRound(bool isRound);

  void SetNativeSize() override;

 protected:
  void Draw(DrawList& list, const Paint& paint) override;

 private:
  friend struct RawImageType;

  std::shared_ptr<Texture> _texture;
  Rect _piece{0, 0, 1, 1};
  bool _isRound = false;
};

}  // namespace Engine
