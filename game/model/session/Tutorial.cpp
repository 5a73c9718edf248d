/*
 * Asks the registered tutorial service, and answers false when none is registered.
 */
#include "game/model/session/Tutorial.h"

#include "framework/core/FindService.h"

namespace Zemlo {

bool IsAnyTutorialActive() {
  auto* state = FindService<ITutorialState>();
  return state != nullptr && state->IsAnyTutorialActive();
}

}  // namespace Zemlo
