#pragma once

#include <functional>

#include "engine/scene/Component.h"

namespace Zemlo {

// The start-up step that asks for tracking consent and then starts the platform's services, which depend on the answer.
class AppTracking : public Component {
 public:
  // Runs `action` after both, whatever the player answers.
  void ExecuteAfterUserResponse(std::function<void()> action);
};

}  // namespace Zemlo
