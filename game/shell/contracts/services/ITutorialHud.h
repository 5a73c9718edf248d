#pragma once

#include "engine/base/Namespaces.h"

namespace Engine {
class SceneObject;
}

namespace Zemlo {

// Replaces parts of the HUD while a tutorial runs. Implemented by the panel manager (IPanelsManager).
class ITutorialHud {
 public:
  // Null templates are skipped.
  virtual void LoadCustomTutorialPrefabs(const SceneObject* topMenu, const SceneObject* bottomMenu,
                                         const SceneObject* chatNotifier) = 0;
  virtual void ClearCustomTutorialPrefabs() = 0;

 protected:
  ~ITutorialHud() = default;
};

}  // namespace Zemlo
