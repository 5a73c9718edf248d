#pragma once

#include "services/platform/tracking/AppTracking.h"

namespace Halvik {

// Asks once per installation: `tap TestDialog/allow` or `tap TestDialog/deny`. Cancelling denies.
class LocalTrackingPrompt : public ITrackingPrompt {
 public:
  void RequestAuthorization(AppTrackingListener& listener) override;
};

}  // namespace Halvik
