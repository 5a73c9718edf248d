#pragma once

#include <cstdint>
#include <optional>

#include "engine/scene/Component.h"

namespace Halvik {
class MultiSwitch;
}

namespace Parts {

// Shows a graphic file in an image, or a default picture where there is none.
class AssetImageLoader : public Component {
 public:
  // Resolved when the picture shows, or when another one was asked for meanwhile.
  Promise<> Setup(std::uint64_t id);
  Promise<> SetupDefault() { return Setup(DEFAULT_IMAGE_ID); }

 protected:
  void OnEnable() override { UpdateImage(); }

 private:
  static constexpr std::uint64_t DEFAULT_IMAGE_ID = 0;
  friend struct AssetImageLoaderType;

  void UpdateImage();
  void Settle();

  std::uint64_t _id = DEFAULT_IMAGE_ID;
  Ref<SceneObject> _image;         // with an IAssetImage
  Ref<MultiSwitch> _defaultImage;  // 1 shows the default picture, 0 the loaded one; without it, 0 is an id like others

  std::optional<Promise<>> _promise;
};

}  // namespace Parts
