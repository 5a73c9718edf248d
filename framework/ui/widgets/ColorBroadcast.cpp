/*
 * Passes one tint to the listed graphics; empty entries are skipped, so a missing reference does
 * not stop the rest.
 */
#include "framework/ui/widgets/ColorBroadcast.h"

#include "engine/base/Type.h"
#include "engine/ui/graphic/Graphic.h"

namespace Halvik {

TYPE(ColorBroadcast, Component) {
  Field("_graphics", &ColorBroadcast::_graphics);
  Field("_defaultColor", &ColorBroadcast::_defaultColor);
}

void ColorBroadcast::SetColor(const Color& color) {
  for (const Ref<Graphic>& graphic : _graphics) {
    if (graphic) graphic->SetTint(color);
  }
}

}  // namespace Halvik
