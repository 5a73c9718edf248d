#pragma once

#include "framework/core/ICustomService.h"

namespace Zemlo {

// The pictures on the player's device.
class INativeGallery : public ICustomService {
 public:
  // Lets the player choose and crop a picture, and makes it the avatar.
  virtual void UploadImageFromGallery() = 0;
};

}  // namespace Zemlo
