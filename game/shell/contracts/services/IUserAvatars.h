#pragma once

#include "framework/core/ICustomService.h"

namespace Zemlo {

// The players' pictures.
class IUserAvatars : public ICustomService {
 public:
  // Makes the player's Facebook picture their avatar.
  virtual void UploadFacebookAvatar() = 0;
};

}  // namespace Zemlo
