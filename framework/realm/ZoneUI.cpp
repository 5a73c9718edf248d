/*
 * Requests the zone for a view and reports the outcome first to the caller's callback, then
 * through Created or CreationFailed. A missing scene or realm is reported in the same order,
 * without registering anything.
 */
#include "framework/realm/ZoneUI.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/FindService.h"
#include "framework/realm/RealmManager.h"

namespace Halvik {

TYPE(ZoneUI, Component) {
  Field("_createOnEnable", &ZoneUI::_createOnEnable);
  Field("_zoneScene", &ZoneUI::_zoneScene);
}

void ZoneUI::Awake() {
  if (_createOnEnable && _zoneScene) Create();
}

void ZoneUI::Create(OnZoneLoaded onFinished) {
  auto* realm = FindService<RealmManager>();
  if (!_zoneScene || realm == nullptr) {
    Services::Log()->Warning(_zoneScene ? "RealmManager not found in Services.Core"
                                        : "ZoneUI " + Host().Name() + ": Cannot create zone with null scene reference");
    if (onFinished) onFinished(nullptr);
    CreationFailed.Raise(*this);
    return;
  }
  realm->RegisterZone(this, [view = Ref(this), onFinished = std::move(onFinished)](SceneObject* scene) {
    if (!view || view->Host().IsDestroyed()) return;  // another view has kept the zone alive
    if (onFinished) onFinished(scene);
    // Checked again, because the callback may have destroyed this view.
    if (!view || view->Host().IsDestroyed()) return;
    if (scene == nullptr) {
      view->CreationFailed.Raise(*view);
      return;
    }
    // Set before the event, so that listeners already see IsCreated() as true.
    view->_isCreated = true;
    view->Created.Raise(*view);
  });
}

}  // namespace Halvik
