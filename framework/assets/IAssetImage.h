#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "engine/base/Namespaces.h"

namespace Engine {
class Sprite;
}

namespace Halvik {

// An image that loads a graphic file by id and shows it once it is available.
class IAssetImage {
 public:
  using OnLoaded = std::function<void(const std::shared_ptr<Sprite>& sprite)>;

  // `onLoaded` is called once the sprite shows.
  virtual void LoadAssetAsync(std::uint64_t fileId, OnLoaded onLoaded) = 0;

 protected:
  ~IAssetImage() = default;
};

}  // namespace Halvik
