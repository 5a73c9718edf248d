#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Zemlo {

// Turns a call from an animation clip into an event that the template wires.
class AnimatorEventHelper : public Component {
 public:
  void InvokeEvent() { _event.Invoke(); }

 private:
  friend struct AnimatorEventHelperType;

  Event<> _event;
};

// One keyed event of an AnimatorMultiEventsHelper.
class AnimatorEventConfig : public Component {
 public:
  std::string Key;
  Event<> Invoked;
};

// Lets a clip choose among several events by key:
//
//   <AnimatorMultiEventsHelper _events="#bounce #stop"/>
//   <object name="bounce">
//     <AnimatorEventConfig Key="bounce" Event="#sound.Play"/>
//   </object>
class AnimatorMultiEventsHelper : public Component {
 public:
  using EventConfig = AnimatorEventConfig;

  // Raises every event with this key in order, and then OnEventCalled.
  void InvokeEvent(const std::string& key);
  // The action stays until it is removed or its owner is destroyed.
  EventConfig& AddEvent(std::string key, const Tracked* owner, std::function<void()> action);
  void RemoveEvent(EventConfig& config);

  Event<std::string> OnEventCalled;

 private:
  friend struct AnimatorMultiEventsHelperType;

  std::vector<Ref<EventConfig>> _events;
  std::vector<Ref<EventConfig>> _added;  // the entries that AddEvent created
};

}  // namespace Zemlo
