/*
 * Keeps the list of zones in step with the life of their views. Registration finds or adds the
 * zone for a view's scene, listens to the view's events and then asks the zone to load. Later,
 * enabling or disabling a view makes its zone work out its visibility again, and destroying a view
 * takes it out of the zone and drops zones that have no views left.
 */
#include "framework/realm/RealmManager.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/ServiceLocator.h"
#include "framework/realm/Zone.h"

namespace Halvik {

TYPE(RealmManager, Component) {}

void RealmManager::Awake() {
  if (Services::Initialized()) Services::Core()->AddSceneService<RealmManager>(this);
}

void RealmManager::RegisterZone(ZoneUI* zoneUI, OnZoneLoaded onFinished) {
  if (zoneUI == nullptr) {
    _logger->Warning("Attempting to register a null zone");
    return;
  }
  const SceneReference& scene = zoneUI->ZoneScene();
  if (!scene) {
    _logger->Warning("zone with empty asset: " + zoneUI->Host().Name());
    return;
  }
  std::shared_ptr<Zone> zone = FindZone(*zoneUI);
  _logger->Info((zone ? "adding same zone: " : "registering new zone: ") + scene.SubObjectName());
  if (!zone) zone = _zones.emplace_back(std::make_shared<Zone>(scene));
  zoneUI->Disabled.Subscribe(this, &RealmManager::OnViewDisabled);
  zoneUI->Enabled.Subscribe(this, &RealmManager::OnViewEnabled);
  zoneUI->Destroyed.Subscribe(this, &RealmManager::OnViewDestroyed);
  // The view must be in the zone before the load runs, because a load that finds no views does not
  // add the scene.
  zone->Add(*zoneUI);
  zone->Create(std::move(onFinished));
}

SceneCamera* RealmManager::GetCameraForCurrentZone() const {
  for (const auto& zone : _zones) {
    if (SceneCamera* camera = zone->ActiveCamera()) return camera;
  }
  return nullptr;
}

std::shared_ptr<Zone> RealmManager::FindZone(const ZoneUI& zoneUI) const {
  // Compares scenes, not views, so it also finds a zone that this view has not joined yet.
  const auto found = std::ranges::find_if(_zones, [&](const auto& zone) { return zone->IsShownBy(zoneUI); });
  return found == _zones.end() ? nullptr : *found;
}

void RealmManager::OnViewEnabled(ZoneUI& zoneUI) {
  _logger->Info("enabling zone: " + zoneUI.ZoneScene().SubObjectName());
  if (const auto zone = FindZone(zoneUI)) zone->UpdateVisibility();
}

void RealmManager::OnViewDisabled(ZoneUI& zoneUI) {
  _logger->Info("disabling zone: " + zoneUI.ZoneScene().SubObjectName());
  if (const auto zone = FindZone(zoneUI)) zone->UpdateVisibility();
}

void RealmManager::OnViewDestroyed(ZoneUI& zoneUI) {
  _logger->Info("destroying zone: " + zoneUI.ZoneScene().SubObjectName());
  if (const auto zone = FindZone(zoneUI)) zone->Remove(zoneUI);
  // Remove() has already unloaded the scene of a zone that lost its last view. A load still in
  // progress holds its own shared pointer, so erasing the zone here does not destroy it under the
  // coroutine.
  std::erase_if(_zones, [](const auto& zone) { return zone->ZoneUIsCount() == 0; });
}

}  // namespace Halvik
