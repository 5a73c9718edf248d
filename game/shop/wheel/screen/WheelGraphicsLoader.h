#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/ui/graphic/Image.h"
#include "framework/assets/views/ObjectLoader.h"
#include "game/shop/wheel/model/WheelData.h"

namespace Zemlo {

// The root of a bundle with a wheel's own art.
class WheelGraphics : public Component {};

// Gives the screen the art of the shown wheel. The objects below the bundle's root are matched by name with those of
// the loader's parent: an image replaces the other one's look, an inactive object hides the other one, and an object
// without a counterpart is added.
class WheelGraphicsLoader : public BundleLoader<IStaticChest, WheelGraphics> {
 public:
  void RefreshData(const WheelData& wheel);

 protected:
  std::uint64_t GetFileId(const IStaticChest& chest) const override { return chest.WheelAssetsBundleId(); }
  void SetupBundle(const std::shared_ptr<IStaticChest>&, WheelGraphics&) override {}
  Ref<WheelGraphics> InstantiateInstance(SceneObject* asset) override;

 private:
  struct Look {
    Ref<Image> Target;
    std::shared_ptr<Sprite> Sprite;
    Color Tint;
  };

  void SetupTransforms(SceneObject& target, SceneObject& source);
  void SetupAssets(SceneObject& target, const SceneObject& source);
  void ResetItems();

  std::vector<Look> _originalItems;
  std::vector<Ref<SceneObject>> _additionalObjects;
  std::vector<Ref<SceneObject>> _disabledObjects;
};

}  // namespace Zemlo
