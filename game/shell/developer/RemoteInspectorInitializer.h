#pragma once

#include "engine/scene/Component.h"

namespace Zemlo {

// Instantiates the remote inspector on demand.
class RemoteInspectorInitializer : public Component {
 public:
  void Initialize();

 private:
  friend struct RemoteInspectorInitializerType;

  Ref<SceneObject> _template;
  Ref<SceneObject> _initialized;
};

}  // namespace Zemlo
