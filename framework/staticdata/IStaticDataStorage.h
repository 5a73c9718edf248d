#pragma once

#include <string_view>

#include "engine/base/Promise.h"
#include "framework/core/ICustomService.h"

namespace Halvik {

// Keeps the game's configuration on this device: first what ships with the game, then what the server changes.
class IStaticDataStorage : public ICustomService {
 public:
  // Installs what ships with the game, unless this version's is there already.
  virtual Promise<> Initialize() = 0;

  // The server's messages that begin with "###STATICDATA###" and "###STATICDATA_AB###". Main thread only.
  virtual void Save(std::string_view data) = 0;
  virtual void ApplyAbTest(std::string_view data) = 0;
};

}  // namespace Halvik
