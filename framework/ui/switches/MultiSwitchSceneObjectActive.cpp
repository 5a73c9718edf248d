/*
 * Activates and deactivates scene objects according to a switch state. An object without a
 * MultiSwitchResolver is changed directly. With one, the switch only files a request, and the
 * resolver combines the latest requests of all switches that share the object.
 */
#include "framework/ui/switches/MultiSwitchSceneObjectActive.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "framework/core/engine/SceneObjectExtensions.h"

namespace Halvik {

TYPE(MultiSwitchResolver, Component) {
  Field("_valueOnConflict", &MultiSwitchResolver::_valueOnConflict);
}
TYPE(MultiSwitchSceneObjectActive, BasicMultiSwitch) {
  Field("_objects", &MultiSwitchSceneObjectActive::_objects);
  Field("_skipSetWhenSwitchingToSameObject", &MultiSwitchSceneObjectActive::_skipSetWhenSwitchingToSameObject);
}

void MultiSwitchResolver::SafeSetState(MultiSwitch& setter, bool value) {
  // Each switch keeps one request, its latest. An object listed for two states is first turned off
  // and then on, and only the second request remains.
  std::erase_if(_requests, [&](const Request& request) { return !request.Switch || request.Switch == &setter; });
  _requests.push_back({&setter, value});
  const auto isWanted = [this](const Request& request) { return request.Value == _valueOnConflict; };
  // With requests true and false, a conflict value of false finds a match and deactivates the
  // object, while true finds a match and activates it. If no request matches, all hold the
  // opposite value, and that is applied.
  ChangeActive(&Host(), std::ranges::any_of(_requests, isWanted) == _valueOnConflict);
}

void MultiSwitchResolver::RemoveSwitch(MultiSwitch& multiSwitch) {
  // Only the request is removed. The object is evaluated again at the next SafeSetState.
  std::erase_if(_requests, [&](const Request& request) { return request.Switch == &multiSwitch; });
}

void MultiSwitchSceneObjectActive::SetObject(const Ref<SceneObject>& object, bool value, MultiSwitchAnimationMode) {
  // `object` is not null here, as the base class skips empty entries.
  if (auto* resolver = object->GetComponent<MultiSwitchResolver>()) {
    resolver->SafeSetState(*this, value);
    return;
  }
  ChangeActive(object, value);
}

void MultiSwitchSceneObjectActive::OnDestroy() {
  for (const Ref<SceneObject>& object : _objects) {
    auto* resolver = object ? object->GetComponent<MultiSwitchResolver>() : nullptr;
    // Withdraws the request so that a destroyed switch no longer influences the object.
    if (resolver != nullptr) resolver->RemoveSwitch(*this);
  }
}

}  // namespace Halvik
