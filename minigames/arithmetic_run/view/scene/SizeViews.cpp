/*
 * Small components that set the scale, place or state of an object from something else, such as
 * its height on the screen, the lane's width, its parent's scale or the state of a switch. They
 * work independently and share no state. Two of them recompute in every update, while the others
 * act on enabling or on a change of state.
 */
#include "minigames/arithmetic_run/view/scene/SizeViews.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/space/SpaceTransform.h"
#include "engine/ui/Screen.h"
#include "engine/ui/graphic/Trail.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/LevelController.h"
#include "minigames/arithmetic_run/controller/LevelProceduralGrid.h"

namespace Zemlo::ArithmeticRun {

using LevelWidthMode = ChangeSizeLevelWidth::Mode;
ENUM(LevelWidthMode, StretchX, Proportionally);

TYPE(ChangeSizeDistanceFromCamera, Component) {
  Field("_transform", &ChangeSizeDistanceFromCamera::_transform);
  Field("_minSize", &ChangeSizeDistanceFromCamera::_minSize);
  Field("_maxSize", &ChangeSizeDistanceFromCamera::_maxSize);
  Field("_curve", &ChangeSizeDistanceFromCamera::_curve);
}
TYPE(ChangeSizeLevelWidth, Component) {
  Field("_mode", &ChangeSizeLevelWidth::_mode);
  Field("_transform", &ChangeSizeLevelWidth::_transform);
  Field("_widthMultiplier", &ChangeSizeLevelWidth::_widthMultiplier);
}
TYPE(GroundPatch, Component) {
  Field("_size", &GroundPatch::_size);
  Requires<LevelProceduralGrid>();
}
TYPE(KeepWorldScale, Component) {
  Field("_cachedWorldScale", &KeepWorldScale::_cachedWorldScale);
  Field("_scaleToKeep", &KeepWorldScale::_scaleToKeep);
  Requires<SpaceTransform>();
}
TYPE(TrailRendererEmittingMultiSwitch, BasicMultiSwitch) {
  Field("_emitting", &TrailRendererEmittingMultiSwitch::_emitting);
  Field("_trail", &TrailRendererEmittingMultiSwitch::_trail);
}
TYPE(TransformLocalPositionMultiSwitch, BasicMultiSwitch) {
  Field("_target", &TransformLocalPositionMultiSwitch::_target);
  Field("_positions", &TransformLocalPositionMultiSwitch::_positions);
}

// The bottom of the screen gives _maxSize and the top _minSize. At a height of 1000 and a Y of 250
// the share is 0.75, so sizes from 0.5 to 1 give 0.875 on a linear curve. The height is at least
// 1, which avoids a division by zero.
void ChangeSizeDistanceFromCamera::Update() {
  const float height = std::max(Screen::Size().Y, 1.f);
  const float share = 1 - std::clamp(_transform->Rect().WorldPosition().Y, 0.f, height) / height;
  const float size = _minSize + (_maxSize - _minSize) * Easing(_curve.value_or(Ease::Linear))(share);
  _transform->Rect().SetScale({size, size});
}

// Proportionally multiplies Y and Z by the same factor as X: a scale of (2, 1, 2) on a width of 6
// becomes (6, 3, 6). Enabling again at the same width changes nothing, as X then equals the width.
// An X of 0 has no ratio, so Y and Z stay.
void ChangeSizeLevelWidth::OnEnable() {
  const auto* level = FindInGame(&Controller::Game::Level);
  if (level == nullptr) return;
  const float width = _widthMultiplier * static_cast<float>(level->LevelWidth());
  const Vector3 scale = _transform->Scale();
  const float ratio = _mode == Mode::StretchX || scale.X == 0 ? 1 : width / scale.X;
  _transform->SetScale({width, scale.Y * ratio, scale.Z * ratio});
}

void GroundPatch::OnEnable() {
  if (auto* grid = Host().GetComponent<LevelProceduralGrid>()) grid->GenerateOrReuse(_size, _size);
}

// The parent's scale is divided out of the wanted one: a wanted 1 under a parent of 2 gives a
// local 0.5. This is impossible when an axis of the parent is 0, and the old scale then stays.
void KeepWorldScale::LateUpdate() {
  SpaceTransform& place = *SpaceTransform::Of(Host());
  const SpaceTransform* parent = place.Parent();
  const Vector3 above = parent == nullptr ? Vector3(1, 1, 1) : parent->WorldScale();
  if (above.X == 0 || above.Y == 0 || above.Z == 0) return;
  const Vector3 wanted = _scaleToKeep * _cachedWorldScale;
  place.SetScale({wanted.X / above.X, wanted.Y / above.Y, wanted.Z / above.Z});
}

// A state without an entry in the list leaves the trail as it was.
void TrailRendererEmittingMultiSwitch::SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode) {
  if (oldValue == newValue || !_trail || newValue < 0 || newValue >= static_cast<int>(_emitting.size())) return;
  _trail->SetEmitting(_emitting[static_cast<std::size_t>(newValue)]);
}

void TransformLocalPositionMultiSwitch::SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode) {
  if (oldValue == newValue || !_target || newValue < 0 || newValue >= static_cast<int>(_positions.size())) return;
  _target->SetPosition(_positions[static_cast<std::size_t>(newValue)]);
}

}  // namespace Zemlo::ArithmeticRun
