/*
 * Shows a localized text at a given point or at the pointer, and switches it off again through
 * state 0 of _activeSwitch.
 */
#include "game/shell/items/TextTooltip.h"

#include "engine/base/Type.h"
#include "engine/controls/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "parts/core/controller/GameBridges.h"

namespace Zemlo {

TYPE(TextTooltip, Component) {
  Field("_activeSwitch", &TextTooltip::_activeSwitch);
  Field("_tooltipObject", &TextTooltip::_tooltipObject);
  Field("_trophyPlaceText", &TextTooltip::_trophyPlaceText);
  Field("_positionOffset", &TextTooltip::_positionOffset);
  // Scene events named "Show" reach ShowAtPointer, since they bring only a tag and no position.
  Handler("Show", &TextTooltip::ShowAtPointer);
  Handler("Hide", &TextTooltip::Hide);
}

void TextTooltip::Show(std::string_view nameTag, Vector2 position) {
  _activeSwitch->SetState(1);
  // With the default offset of (0, 100), a position of (300, 200) puts the tooltip at (300, 300).
  _tooltipObject->Rect().SetWorldPosition(position + _positionOffset);
  _trophyPlaceText->SetText(Localize(nameTag));
}
void TextTooltip::ShowAtPointer(const std::string& nameTag) {
  Show(nameTag, Input::Position());
}

void TextTooltip::Hide() {
  _activeSwitch->SetState(0);
}

}  // namespace Zemlo
