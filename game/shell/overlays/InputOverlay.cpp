/*
 * Counts the enabled overlays in one shared number. Each OnEnable must be matched by one
 * OnDisable, or IsAnyShown gives a wrong answer.
 */
#include "game/shell/overlays/InputOverlay.h"

#include "engine/base/Type.h"

namespace Zemlo {

static int shownOverlaysCount = 0;

bool InputOverlay::IsAnyShown() {
  return shownOverlaysCount > 0;
}
void InputOverlay::OnEnable() {
  ++shownOverlaysCount;
}
void InputOverlay::OnDisable() {
  --shownOverlaysCount;
}

TYPE(InputOverlay, Component) {}

}  // namespace Zemlo
