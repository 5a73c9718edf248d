#pragma once

#include <memory>

#include "engine/ui/graphic/RawImage.h"

namespace Zemlo {

// Shows the part of an image inside a circle. Distances are fractions of the image's longer side.
struct CircleWipeMaterial {
  float Radius = 0;
  float Smoothness = 0.2f;  // the width of the transparent edge
  Vector2 Center{0.5f, 0.5f};
};

// A video's picture.
class VideoImage : public RawImage {
 public:
  const std::shared_ptr<CircleWipeMaterial>& Material() const { return _material; }
  // Null shows the whole picture. Set it again after changing its values.
  void SetMaterial(std::shared_ptr<CircleWipeMaterial> material) {
    _material = std::move(material);
    MarkChanged();
  }

 protected:
  void Draw(DrawList& list, const Paint& paint) override;

 private:
  std::shared_ptr<CircleWipeMaterial> _material;
};

}  // namespace Zemlo
