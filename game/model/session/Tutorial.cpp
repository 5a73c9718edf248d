#include "game/model/session/Tutorial.h"

#include "framework/core/ServiceLocator.h"

namespace Zemlo {

bool IsAnyTutorialActive() {
  auto* state = Services::Initialized() ? Services::Core()->TryGetService<ITutorialState>() : nullptr;
  return state != nullptr && state->IsAnyTutorialActive();
}

}  // namespace Zemlo
