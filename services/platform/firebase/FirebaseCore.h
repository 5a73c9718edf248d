#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "services/platform/firebase/IFirebaseSdk.h"

namespace Halvik {

class ILogger;
class ServiceLocator;

// Starts the mobile app platform and runs the actions that wait for it.
class FirebaseCore : public ICustomService, public Tracked {
 public:
  static void Create(ServiceLocator& services);
  explicit FirebaseCore(ServiceLocator& services);

  // May be called again after a missing dependency was reported. Does nothing on a platform without the package.
  void Initialize();
  bool IsInitialized() const { return _isInitialized; }
  void ExecuteWhenInitialized(std::function<void()> action);

 private:
  void OnDependenciesChecked(DependencyStatus status);
  void RunQueue();

  ServiceLocator& _services;
  const std::shared_ptr<ILogger> _logger;
  std::vector<std::function<void()>> _queue;
  bool _isInitializing = false;
  bool _isInitialized = false;
};

}  // namespace Halvik
