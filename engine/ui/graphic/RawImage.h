#pragma once

#include "engine/ui/graphic/Graphic.h"

namespace Engine {

// Any piece of a texture: pictures from the network, drawn ones, moving patterns.
class RawImage : public Graphic {
 public:
  const std::shared_ptr<Texture>& CurrentTexture() const { return _texture; }
  void SetTexture(std::shared_ptr<Texture> texture);
  // In shares of the texture, from its lower left corner. Without a texture there is a box of its colour.
  const Rect& Piece() const { return _piece; }
  void SetPiece(const Rect& piece);

  void SetNativeSize() override;

 protected:
  void Draw(DrawList& list, const Paint& paint) override;

 private:
  friend struct RawImageType;

  std::shared_ptr<Texture> _texture;
  Rect _piece{0, 0, 1, 1};
};

}  // namespace Engine
