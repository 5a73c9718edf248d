/*
 * Loads one scene on behalf of several views and shows or hides it with them. Create() queues the
 * callback and starts a load unless one is running or the scene is there; the coroutine adds the
 * scene if a view still wants it, then answers the whole queue. Visibility is switched by
 * deactivating the scene's root objects, so hiding a zone keeps it loaded. Removing the last view
 * unloads it.
 */
#include "framework/realm/Zone.h"

#include <algorithm>
#include <utility>

#include "engine/scene/Scenes.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/camera/SceneCamera.h"

namespace Halvik {
namespace {

constexpr std::string_view ZoneCameraTag = "main_zone_camera";

// Looks only at the direct children of the scene's root, and the camera needs the tag as well as
// the component.
SceneCamera* FindZoneCamera(const SceneObject& scene) {
  for (const auto& root : scene.Children()) {
    auto* camera = root->GetComponent<SceneCamera>();
    if (camera != nullptr && root->Tag() == ZoneCameraTag) return camera;
  }
  return nullptr;
}

}  // namespace

void Zone::Add(ZoneUI& zoneUI) {
  if (std::ranges::find(_zoneUIs, Ref(&zoneUI)) != _zoneUIs.end()) return;
  _zoneUIs.emplace_back(&zoneUI);
  UpdateVisibility();
}

void Zone::Remove(ZoneUI& zoneUI) {
  if (!IsShownBy(zoneUI)) return;
  // Also drops references to views that no longer exist, so that they cannot keep the scene
  // loaded.
  std::erase_if(_zoneUIs, [&](const Ref<ZoneUI>& view) { return !view || view.Get() == &zoneUI; });
  if (!_zoneUIs.empty()) {
    UpdateVisibility();
    return;
  }
  if (_instance) Scenes::Unload(_scene.ScenePath);
  _instance = nullptr;
  _camera = nullptr;
  _enabled = false;
  _waiting.clear();
}

void Zone::Create(OnZoneLoaded onFinished) {
  if (onFinished) _waiting.push_back(std::move(onFinished));
  if (_instance) {
    NotifyWaiting();
    return;
  }
  // The callback is already queued, so the running load will answer it.
  if (_isLoading) return;
  ICoroutineRunner* runner = Services::Core()->CoroutineRunner();
  if (runner == nullptr) {
    Services::Log()->Error("ZONE: Cannot load scene. Operation failed.");
    NotifyWaiting();
    return;
  }
  _isLoading = true;
  // The coroutine receives a shared pointer, which keeps the zone alive while it waits, even if
  // its owner drops it.
  runner->Run(Load(shared_from_this()));
}

// Waits for a frame, so that the scene is not built in the same frame as the screen that shows it.
Sequence Zone::Load(std::shared_ptr<Zone> self) {
  co_await NextFrame();
  if (!self->_zoneUIs.empty()) self->LoadScene();
  // Reset before the callbacks run, so that one of them can start a new load after a failure.
  self->_isLoading = false;
  self->NotifyWaiting();
}

void Zone::LoadScene() {
  try {
    _instance = &Scenes::Add(_scene.ScenePath);
  } catch (const std::exception& error) {
    Services::Log()->Error(std::string("ZONE: Exception occurred while starting scene load: ") + error.what());
    return;
  }
  _enabled = true;
  _camera = FindZoneCamera(*_instance);
}

void Zone::NotifyWaiting() {
  // The queue is emptied first, because a callback may call Create() and add to it during the
  // loop. An exception is logged for its own callback and does not keep the others from being
  // called.
  for (const OnZoneLoaded& onFinished : std::exchange(_waiting, {})) {
    try {
      onFinished(_instance.Get());
    } catch (const std::exception& error) {
      Services::Log()->Error(std::string("ZONE: Exception during scene processing: ") + error.what());
    }
  }
}

void Zone::UpdateVisibility() {
  if (!_instance) return;
  const bool isVisible =
      std::ranges::any_of(_zoneUIs, [](const Ref<ZoneUI>& view) { return view && view->Host().IsActiveInHierarchy(); });
  // Stops if nothing has changed. Hiding a hidden zone again would find no active roots and so
  // lose the list of those to restore.
  if (std::exchange(_enabled, isVisible) == isVisible) return;
  if (isVisible) {
    for (const Ref<SceneObject>& root : std::exchange(_disabledObjects, {})) ChangeActive(root, true);
    return;
  }
  _disabledObjects.clear();
  for (const auto& root : _instance->Children()) {
    // Roots that are already inactive are left out, so that showing the zone again does not
    // activate them.
    if (root->IsActive()) _disabledObjects.emplace_back(root.get());
  }
  for (const Ref<SceneObject>& root : _disabledObjects) ChangeActive(root, false);
}

SceneCamera* Zone::ActiveCamera() const {
  return _enabled ? _camera.Get() : nullptr;
}

}  // namespace Halvik
