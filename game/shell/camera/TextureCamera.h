#pragma once

#include <memory>

#include "engine/draw/Texture.h"
#include "engine/scene/Component.h"

namespace Zemlo {

// Draws its object's subtree into a texture in every frame while it has a target. The object's rectangle is the field
// of view; place it outside the screen. This is slow, so show a figure directly unless it must become one picture.
class TextureCamera : public Component {
 public:
  const std::shared_ptr<Texture>& TargetTexture() const { return _target; }
  void SetTargetTexture(std::shared_ptr<Texture> target) { _target = std::move(target); }

 protected:
  void LateUpdate() override;

 private:
  std::shared_ptr<Texture> _target;
};

// Returns true if the object's bounding box overlaps the rectangle of the camera's object.
bool IsVisibleFrom(const SceneObject& renderer, const Component& camera);

}  // namespace Zemlo
