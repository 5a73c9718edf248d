#pragma once

#include <string>

#include "services/platform/Money.h"

namespace Halvik {

class IAnalyticsEvent {
 public:
  virtual ~IAnalyticsEvent() = default;
};

class IAnalyticsPurchaseEvent {
 public:
  virtual ~IAnalyticsPurchaseEvent() = default;
  virtual Money Amount() const = 0;
  virtual const std::string& Currency() const = 0;  // ISO code
};

// An analytics back end. Register it with Analytics.
class IAnalyticsService {
 public:
  virtual ~IAnalyticsService() = default;
  virtual void Initialize() = 0;
  // The event may be null and is valid only during the call.
  virtual void SendPurchaseEvent(const IAnalyticsPurchaseEvent* event) = 0;
};

}  // namespace Halvik
