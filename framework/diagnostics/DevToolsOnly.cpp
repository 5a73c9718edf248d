#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/IDevTools.h"
#include "framework/core/ServiceLocator.h"

namespace Halvik {

// Removes its object from the scene unless developer tools are enabled.
class DevToolsOnly : public Component {
 protected:
  void Awake() override {
    if (Services::Initialized() && Services::Core()->DevTools && Services::Core()->DevTools->Enabled()) return;
    Host().SetActive(false);
    Host().Destroy();
  }
};

TYPE(DevToolsOnly, Component) {}

}  // namespace Halvik
