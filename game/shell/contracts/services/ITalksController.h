#pragma once

#include <cstdint>

#include "engine/base/Promise.h"
#include "framework/core/ICustomService.h"

namespace Zemlo {

// Plays scripted conversations between characters.
class ITalksController : public ICustomService {
 public:
  // Settles when the conversation has ended. Rejected if it is unknown or cannot be shown.
  virtual Promise<> StartConversation(std::int32_t id, bool closeOnFinish) = 0;
};

}  // namespace Zemlo
