/*
 * Registers the event and its trigger by name, so templates can connect both.
 */
#include "parts/view/widgets/EngineEventBroadcast.h"

#include "engine/base/Type.h"

namespace Parts {

TYPE(EngineEventBroadcast, Component) {
  Event("_engineEvent", &EngineEventBroadcast::_engineEvent);
  Handler("InvokeEvent", &EngineEventBroadcast::InvokeEvent);
}

}  // namespace Parts
