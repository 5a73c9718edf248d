#include "engine/base/Type.h"
#include "game/shell/payments/StoreInitializer.h"
#include "services/platform/analytics/Analytics.h"

namespace Wavecrest {

// Starts analytics and the store, in a scene that has no start-up sequence for the platform's services.
class LiveStoreSetup : public Component {
  void Start() override {
    ServiceLocator& services = *Services::Core();
    Analytics::Create(services);
    Host().GetComponent<StoreInitializer>()->Setup();
    services.GetService<Analytics>()->Initialize();
  }
};

TYPE(LiveStoreSetup, Component) {
  Requires<StoreInitializer>();
}

}  // namespace Wavecrest
