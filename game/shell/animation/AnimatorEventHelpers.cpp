/*
 * A clip calls InvokeEvent by its handler name, and the events wired in the template follow. The
 * component with several events keeps one list of entries for the lookup and a second one that
 * marks those AddEvent created, since RemoveEvent may destroy only these.
 */
#include "game/shell/animation/AnimatorEventHelpers.h"

#include "engine/scene/SceneObject.h"

namespace Zemlo {

TYPE(AnimatorEventHelper, Component) {
  Event("_event", &AnimatorEventHelper::_event);
  Handler("InvokeEvent", &AnimatorEventHelper::InvokeEvent);
}
TYPE(AnimatorEventConfig, Component) {
  Field("Key", &AnimatorEventConfig::Key);
  Event("Event", &AnimatorEventConfig::Invoked);
}
TYPE(AnimatorMultiEventsHelper, Component) {
  Field("_events", &AnimatorMultiEventsHelper::_events);
  Event("OnEventCalled", &AnimatorMultiEventsHelper::OnEventCalled);
  Handler("InvokeEvent", &AnimatorMultiEventsHelper::InvokeEvent);
}

void AnimatorMultiEventsHelper::InvokeEvent(const std::string& key) {
  for (const Ref<EventConfig>& config : std::vector(_events)) {  // a listener may change the list
    if (config && config->Key == key) config->Invoked.Invoke();
  }
  // Raised even if no entry has the key.
  OnEventCalled.Invoke(key);
}

AnimatorEventConfig& AnimatorMultiEventsHelper::AddEvent(std::string key, const Tracked* owner,
                                                         std::function<void()> action) {
  auto& config = Host().AddComponent<EventConfig>();
  config.Key = std::move(key);
  config.Invoked.Add(owner, std::move(action));
  _events.emplace_back(&config);
  _added.emplace_back(&config);
  return config;
}

void AnimatorMultiEventsHelper::RemoveEvent(EventConfig& config) {
  std::erase(_events, &config);
  // An entry from the template only leaves the list, while its component stays on its object.
  if (std::erase(_added, &config) > 0) Host().RemoveComponent(config);
}

}  // namespace Zemlo
