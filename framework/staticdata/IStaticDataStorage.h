#pragma once

#include <string_view>

#include "engine/base/Promise.h"
#include "framework/core/ICustomService.h"

namespace Halvik {

// Stores the game's configuration on the device: the shipped data plus the server's changes.
class IStaticDataStorage : public ICustomService {
 public:
  // Installs the shipped data unless this version is already installed.
  virtual Promise<> Initialize() = 0;

  // The server's messages that begin with "###STATICDATA###" and "###STATICDATA_AB###". Main thread only.
  virtual void Save(std::string_view data) = 0;
  virtual void ApplyAbTest(std::string_view data) = 0;
};

}  // namespace Halvik
