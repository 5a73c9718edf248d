/*
 * Swaps a costly UI element for a picture of it. Start collects the parts of the element that load
 * asynchronously, and OnEnable subscribes to their completion and may call Refresh. Refresh
 * requests a sprite from CanvasElementRenderer; when it arrives, the image shows it and the switch
 * goes to state 1. If parts were still loading at the time of the request, OnSetupComplete repeats
 * the refresh after the last of them finishes.
 */
#include "framework/ui/snapshots/ReplaceObjectWithCanvasRender.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Image.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/snapshots/CanvasElementRenderer.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Halvik {

TYPE(ReplaceObjectWithCanvasRender, Component) {
  Field("_image", &ReplaceObjectWithCanvasRender::_image);
  Field("_objectToRender", &ReplaceObjectWithCanvasRender::_objectToRender);
  Field("_isRenderReady", &ReplaceObjectWithCanvasRender::_isRenderReady).Optional();
  Field("_replaceOnEnable", &ReplaceObjectWithCanvasRender::_replaceOnEnable);
  Handler("Refresh", &ReplaceObjectWithCanvasRender::Refresh);
}

std::vector<IDelayedSetup*> ReplaceObjectWithCanvasRender::DelayedParts() const {
  std::vector<IDelayedSetup*> parts;
  for (const Ref<Component>& script : _scriptsWithDelayedSetup) {
    // IDelayedSetup is not derived from Component, so the cast goes through the object's real
    // type. Empty references are left out.
    if (script) parts.push_back(dynamic_cast<IDelayedSetup*>(script.Get()));
  }
  return parts;
}
bool ReplaceObjectWithCanvasRender::IsLoading() const {
  // With no delayed parts this is false, so a single refresh is enough.
  return std::ranges::any_of(DelayedParts(), [](const IDelayedSetup* part) { return part->IsLoading(); });
}

void ReplaceObjectWithCanvasRender::Start() {
  if (_isRenderReady) _isRenderReady->SetState(0, MultiSwitchAnimationMode::ForceInstant);
  if (_objectToRender) {
    // Skip inactive parts: they are not rendered and may never load.
    for (IDelayedSetup* part : _objectToRender->GetComponentsInChildren<IDelayedSetup>()) {
      _scriptsWithDelayedSetup.emplace_back(dynamic_cast<Component*>(part));
    }
  }
  _initialized = true;
  // An OnEnable that came before Start returned early because the list of parts was not filled
  // yet, so its work is done now.
  OnEnable();
}
void ReplaceObjectWithCanvasRender::OnEnable() {
  if (!_initialized) return;
  for (IDelayedSetup* part : DelayedParts()) {
    part->SetupComplete().Subscribe(this, &ReplaceObjectWithCanvasRender::OnSetupComplete);
  }
  // Comes after the subscriptions, so that a part finishing after the request is noticed.
  if (_replaceOnEnable) Refresh();
}
void ReplaceObjectWithCanvasRender::OnDisable() {
  for (IDelayedSetup* part : DelayedParts()) {
    part->SetupComplete().Unsubscribe(this, &ReplaceObjectWithCanvasRender::OnSetupComplete);
  }
}
// The element was reparented to the renderer, so it must be destroyed explicitly.
void ReplaceObjectWithCanvasRender::OnDestroy() {
  if (_objectReplaced && _objectToRender) _objectToRender->Destroy();
}

void ReplaceObjectWithCanvasRender::Refresh() {
  auto* renderer = FindService<CanvasElementRenderer>();
  if (renderer == nullptr || !_objectToRender) return;
  // The request goes ahead even while parts load, which gives an early picture. The flag records
  // that it has to be taken again.
  _refreshPending = IsLoading();
  _objectReplaced = true;
  renderer->RequestCanvasElementRender(*_objectToRender)
      .Then(WhileAlive(this, [this](const std::shared_ptr<Sprite>& sprite) {
        if (_isRenderReady) _isRenderReady->SetState(1);
        if (_image) _image->SetSprite(sprite);
      }));
}

void ReplaceObjectWithCanvasRender::OnSetupComplete() {
  // With two parts loading, the first completion still finds IsLoading() true and does nothing.
  // The second calls Refresh, which clears the flag, so later completions are ignored.
  if (_refreshPending && !IsLoading()) Refresh();
}

}  // namespace Halvik
