#pragma once

#include <memory>
#include <vector>

#include "framework/core/ICustomService.h"
#include "services/platform/analytics/IAnalyticsService.h"

namespace Halvik {

class ILogger;
class ServiceLocator;

// Forwards to all registered analytics back ends, in the order of registration.
class Analytics : public IAnalyticsService, public ICustomService {
 public:
  // Registers a new facade as the service Analytics.
  static void Create(ServiceLocator& services);
  explicit Analytics(const std::shared_ptr<ILogger>& logger);  // the logger may be null

  // A back end that is registered after Initialize is initialized at once.
  void RegisterService(std::shared_ptr<IAnalyticsService> service);

  void Initialize() override;
  void SendPurchaseEvent(const IAnalyticsPurchaseEvent* event) override;

 private:
  const std::shared_ptr<ILogger> _logger;
  std::vector<std::shared_ptr<IAnalyticsService>> _services;
  bool _initialized = false;
};

}  // namespace Halvik
