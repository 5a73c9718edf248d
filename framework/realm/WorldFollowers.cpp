/*
 * Ties UI objects and zones together in both directions: one component places a UI object over a
 * target in a zone, and the other shifts a zone's camera as a UI marker moves. The first looks up
 * the current camera when it has none. The second records the starting positions of marker and
 * camera and then applies the offset from them in each update.
 */
#include "framework/realm/WorldFollowers.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneTree.h"
#include "engine/ui/Canvas.h"
#include "framework/core/FindService.h"
#include "framework/realm/RealmManager.h"
#include "framework/ui/camera/SceneCamera.h"

namespace Halvik {

TYPE(UIFollowWorldTarget, Component) {
  Field("_target", &UIFollowWorldTarget::_target).Optional();
}
TYPE(ZoneLocationUITarget, Component) {}
TYPE(ZoneCameraFollowUI, Component) {
  Field("_ratio", &ZoneCameraFollowUI::_ratio);
  Field("_targetReference", &ZoneCameraFollowUI::_targetReference).Optional();
  Requires<SceneCamera>();
}

void UIFollowWorldTarget::OnEnable() {
  _targetCamera = nullptr;
}

// A camera projects its scene by transforming it, so the target's world position is already its point on the screen.
void UIFollowWorldTarget::LateUpdate() {
  if (!_target) return;
  if (!_targetCamera) {
    const auto* realm = FindService<RealmManager>();
    if (realm != nullptr) _targetCamera = realm->GetCameraForCurrentZone();
  }
  // The camera only tells whether a zone is visible; its position is not used. Dropping an
  // inactive one makes the next LateUpdate() ask the realm again, and until then the object stays
  // where it is.
  if (!_targetCamera || !_targetCamera->Host().IsActiveInHierarchy()) {
    _targetCamera = nullptr;
    return;
  }
  Host().Rect().SetWorldPosition(_target->Rect().WorldPosition());
}

void ZoneCameraFollowUI::SetTarget(Ref<ZoneLocationUITarget> target) {
  _targetReference = std::move(target);
  if (_targetReference) Initialize();
}

void ZoneCameraFollowUI::Initialize() {
  if (!_targetReference) _targetReference = SceneTree::Find<ZoneLocationUITarget>();
  _camera = Host().GetComponent<SceneCamera>();
  if (!_targetReference || !_camera) return;
  // Both starting positions are taken together, so following a new marker continues from where the
  // camera is now, without a jump.
  _initial = MarkerPosition();
  _camInitial = _camera->Position();
  _initialized = true;
}

void ZoneCameraFollowUI::Start() {
  // A second attempt, for a marker that did not exist yet in Awake().
  if (!_initialized) Initialize();
}

void ZoneCameraFollowUI::Update() {
  if (!_initialized) return;
  if (!_targetReference) Initialize();
  // With a ratio of 0.5, a marker that has moved 40 units to the right puts a camera that started
  // at x = 10 at x = 30.
  if (_targetReference && _camera) _camera->SetPosition(_camInitial + (MarkerPosition() - _initial) * _ratio);
}

// In canvas units, so that the movement does not depend on the size of the window.
Vector3 ZoneCameraFollowUI::MarkerPosition() const {
  const SceneObject& marker = _targetReference->Host();
  const Canvas* canvas = Canvas::RootOf(marker);
  const Vector2 onScreen = marker.Rect().WorldPosition();
  const Vector2 point = canvas != nullptr ? canvas->ToCanvas(onScreen) : onScreen;
  return {point.X, point.Y, marker.Rect().WorldDepth()};
}

}  // namespace Halvik
