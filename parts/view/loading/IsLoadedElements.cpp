/*
 * Loads the parts of a view and keeps its loading state on until all are there. IsLoadedElements
 * starts each assigned element and counts them down; the zone element is done some frames after
 * its zone was created.
 */
#include "parts/view/loading/IsLoadedElements.h"

#include <memory>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/realm/ZoneUI.h"
#include "framework/ui/base/WhileAlive.h"

namespace Parts {

TYPE(IsLoadedElementZoneUI, Component) {
  Field("_zoneUI", &IsLoadedElementZoneUI::_zoneUI);
}
TYPE(IsLoadedElements, void) {
  Field("_isLoading", &IsLoadedElements::_isLoading);
  Field("_elements", &IsLoadedElements::_elements);
}

Promise<> IsLoadedElementZoneUI::InternalLoad() {
  if (_promise) return *_promise;
  if (!_zoneUI) return Promise<>::Rejected("no zone is assigned");
  _promise.emplace();
  _zoneUI->Created.Subscribe(this, &IsLoadedElementZoneUI::OnZoneCreated);
  _zoneUI->CreationFailed.Subscribe(this, &IsLoadedElementZoneUI::OnZoneFailed);
  // The zone may have been created before the subscription.
  if (_zoneUI->IsCreated()) OnZoneCreated();
  return *_promise;
}

void IsLoadedElementZoneUI::OnZoneFailed() {
  // Cleared first, so that a later Load does not get the rejected promise again.
  if (const auto promise = std::exchange(_promise, std::nullopt)) promise->Reject("the zone cannot be loaded");
}

void IsLoadedElementZoneUI::OnZoneCreated() {
  constexpr int FramesToShow = 2;
  const auto finish = WhileAlive(this, [this] {
    MarkLoaded();
    if (_promise) _promise->Resolve();
  });
  if (ICoroutineRunner* runner = Services::Core()->CoroutineRunner()) runner->ScheduleWithFrames(FramesToShow, finish);
}

Promise<> IsLoadedElements::Load() {
  _isLoading = true;
  const Promise<> allLoaded;
  // Without it, a first element that finishes inside the loop would bring the count from 1 to 0
  // and resolve too early. It also lets an empty list resolve.
  const auto waiting = std::make_shared<int>(1);  // the initial count is released after the loop
  const auto countDown = [allLoaded, waiting] {
    if (--*waiting == 0) allLoaded.Resolve();
  };
  for (const Ref<IsLoadedElementBase>& element : _elements) {
    if (!element) continue;
    ++*waiting;
    // A failed element does not count down, so the count cannot reach 0 after a rejection.
    element->Load().Then(countDown).Catch([allLoaded](std::exception_ptr error) { allLoaded.Reject(error); });
  }
  countDown();
  return allLoaded.Then(this, [this] { _isLoading = false; });
}

}  // namespace Parts
