/*
 * Turns the marker's place between two scene objects, measured in world space along one axis, into
 * the alpha of a canvas group, and stops the group blocking raycasts once the alpha falls under a
 * threshold. Nothing is polled: the result changes when Refresh is called, directly or through the
 * scroll handler.
 */
#include "framework/ui/lists/scroll/ElementFader.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"

namespace Halvik {

using Axis = ElementFader::Axis;
ENUM(Axis, Horizontal, Vertical);

TYPE(ElementFader, Component) {
  Field("_fadeStartPosition", &ElementFader::_fadeStartPosition);
  Field("_fadeEndPosition", &ElementFader::_fadeEndPosition);
  Field("_currentPositionMarker", &ElementFader::_currentPositionMarker);
  Field("_canvasGroup", &ElementFader::_canvasGroup);
  Field("_axis", &ElementFader::_axis);
  Field("_blocksRaycastsThreshold", &ElementFader::_blocksRaycastsThreshold);
  Handler("Refresh", &ElementFader::Refresh);
  Handler("OnScrollValueChanged", &ElementFader::OnScrollValueChanged);
}

void ElementFader::Refresh() {
  if (!_fadeStartPosition || !_fadeEndPosition || !_currentPositionMarker || !_canvasGroup) return;
  const auto placeOf = [this](const Ref<SceneObject>& object) {
    const Vector2 place = object->Rect().WorldPosition();
    return _axis == Axis::Horizontal ? place.X : place.Y;
  };
  const float start = placeOf(_fadeStartPosition);
  const float zone = placeOf(_fadeEndPosition) - start;
  const float way = placeOf(_currentPositionMarker) - start;
  // Both differences carry a sign, so the fade works in either direction: start 100, end 50 and
  // marker 75 give -25 / -50 = 0.5. Start and end at the same place give full alpha instead of a
  // division by zero.
  const float alpha = zone == 0 ? 1 : 1 - std::clamp(way / zone, 0.f, 1.f);
  _canvasGroup->SetAlpha(alpha);
  _canvasGroup->SetBlocksRaycasts(alpha >= _blocksRaycastsThreshold);
}

}  // namespace Halvik
