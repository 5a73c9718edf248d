/*
 * Chains two asynchronous steps: the tracking request, then the platform's initialization, which
 * is handed the caller's action. Without a platform service the action runs right after the
 * answer.
 */
#include "game/shell/startup/AppTracking.h"

#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "game/shell/contracts/services/IPlatformStartup.h"
#include "services/platform/tracking/AppTracking.h"

namespace Zemlo {

TYPE(AppTracking, Component) {}

void AppTracking::ExecuteAfterUserResponse(std::function<void()> action) {
  const auto startServices = [action = std::move(action)] {
    if (auto* platform = FindService<IPlatformStartup>()) {
      platform->Initialize(action);
    } else {
      action();
    }
  };
  // Create() has to register the service, because the next line looks it up again.
  if (!FindService<IAppTracking>()) AppTrackingFactory::Create();
  FindService<IAppTracking>()->RequestTracking([startServices](AuthorizationStatus) { startServices(); });
}

}  // namespace Zemlo
