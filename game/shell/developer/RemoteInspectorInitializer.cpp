/*
 * Creates an instance of the template when the Initialize handler runs, passing this component's
 * host object to Instantiate.
 */
#include "game/shell/developer/RemoteInspectorInitializer.h"

#include "engine/base/Type.h"
#include "framework/core/Services.h"
#include "framework/ui/base/ResourceManager.h"

namespace Zemlo {

TYPE(RemoteInspectorInitializer, Component) {
  Field("_template", &RemoteInspectorInitializer::_template).Optional();
  Handler("Initialize", &RemoteInspectorInitializer::Initialize);
}

void RemoteInspectorInitializer::Initialize() {
  if (_initialized) Services::Log()->Warning("already initialized");
  // The template is an optional field, so its absence is logged and leaves _initialized as it was.
  if (!_template) {
    Services::Log()->Warning("the template to initialize is missing");
    return;
  }
  _initialized = &ResourceManager::Instantiate(*_template, &Host());
}

}  // namespace Zemlo
