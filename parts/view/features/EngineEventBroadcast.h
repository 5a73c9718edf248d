#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Parts {

// Lets one event of a template or a clip stand for several calls.
class EngineEventBroadcast : public Component {
 public:
  void InvokeEvent() { _engineEvent.Invoke(); }

 private:
  friend struct EngineEventBroadcastType;
  Event<> _engineEvent;
};

}  // namespace Parts
