#pragma once

#include <memory>
#include <string>

#include "engine/base/Promise.h"
#include "framework/core/ICustomService.h"

namespace Engine {
class Texture;
}

namespace Halvik {

enum class GalleryPermission { Denied, Granted, ShouldAsk };

struct PickedPicture {
  GalleryPermission Permission = GalleryPermission::Denied;
  std::string Path;  // empty if the player has chosen none
};

// The device's picture gallery and cropper. Main thread only.
class IPictureGallery : public ICustomService {
 public:
  virtual Promise<PickedPicture> PickPicture() = 0;
  // Lets the player choose a square part of a picture. Resolves with null if the player cancels.
  virtual Promise<std::shared_ptr<Texture>> CropToSquare(std::shared_ptr<Texture> picture) = 0;
};

}  // namespace Halvik
