#pragma once

#include "services/platform/firebase/IFirebaseSdk.h"

namespace Halvik {

// Always available, also offline. The push token is fixed for an installation, and dynamic links come from the console
// command "device.dynamic_link".
class LocalFirebase : public IFirebaseSdk {
 public:
  Promise<DependencyStatus> CheckAndFixDependencies() override;
  Promise<> RequestMessagingPermission() override;
  Promise<std::string> GetMessagingToken() override;
};

}  // namespace Halvik
