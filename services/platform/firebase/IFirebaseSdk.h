#pragma once

#include <string>

#include "engine/base/Promise.h"
#include "framework/core/ICustomService.h"
#include "framework/core/WeakEvent.h"

namespace Halvik {

enum class DependencyStatus { Available, UnavailableDisabled, UnavailableUpdateRequired, UnavailableOther };

// The mobile app platform's package: start-up, push messaging and dynamic links. Promises and events are delivered on
// the main thread.
class IFirebaseSdk : public ICustomService {
 public:
  virtual Promise<DependencyStatus> CheckAndFixDependencies() = 0;
  virtual Promise<> RequestMessagingPermission() = 0;
  virtual Promise<std::string> GetMessagingToken() = 0;

  WeakEvent<std::string> DynamicLinkReceived;
};

}  // namespace Halvik
