#pragma once

#include <string_view>

#include "engine/base/Promise.h"
#include "framework/core/ICustomService.h"

namespace Halvik {

// Keeps the game's configuration. The connection hands it what the server sends, whole messages in their order.
class IStaticDataStorage : public ICustomService {
 public:
  virtual Promise<> Initialize() = 0;
  virtual void Save(std::string_view data) = 0;
  virtual void ApplyAbTest(std::string_view data) = 0;
};

}  // namespace Halvik
