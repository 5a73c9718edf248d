#pragma once

#include <cstdint>
#include <optional>

#include "engine/scene/Component.h"

namespace Halvik {
class AssetImage;
class MultiSwitch;
}  // namespace Halvik

namespace Parts {

// Shows a graphic file in an image, or a default image for id 0.
class AssetImageLoader : public Component {
 public:
  // The promise resolves when the image is shown or a different one is requested.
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
  Ref<AssetImage> _image;
  Ref<MultiSwitch> _defaultImage;  // 1: default image, 0: loaded image; if unset, id 0 is loaded like any other

  std::optional<Promise<>> _promise;
};

}  // namespace Parts
