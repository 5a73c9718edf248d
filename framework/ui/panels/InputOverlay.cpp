/*
 * Counts the enabled overlays of the whole program in one static number, raised in OnEnable and
 * lowered in OnDisable.
 */
#include "framework/ui/panels/InputOverlay.h"

#include "engine/base/Type.h"

namespace Halvik {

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

}  // namespace Halvik
