#pragma once

#include "services/platform/analytics/IAnalyticsService.h"

namespace Halvik {

// Stands in for an analytics back end: it writes the events to the log.
class LocalAnalytics : public IAnalyticsService {
 public:
  void Initialize() override;
  void SendPurchaseEvent(const IAnalyticsPurchaseEvent* event) override;
};

}  // namespace Halvik
