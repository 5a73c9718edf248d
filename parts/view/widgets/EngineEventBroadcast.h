#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Parts {

// Forwards one template or animation event to several handlers.
class EngineEventBroadcast : public Component {
 public:
  void InvokeEvent() { _engineEvent.Invoke(); }

 private:
  friend struct EngineEventBroadcastType;
  Event<> _engineEvent;
};

}  // namespace Parts
