/*
 * Passes analytics calls on to a list of back ends. They can be registered before or after
 * Initialize, and the flag set there decides whether RegisterService must initialize a newcomer
 * itself. Every use of the logger is guarded, since it may be null.
 */
#include "services/platform/analytics/Analytics.h"

#include "engine/base/Format.h"
#include "engine/base/TypeName.h"
#include "framework/core/ServiceLocator.h"

namespace Halvik {

void Analytics::Create(ServiceLocator& services) {
  services.AddService(std::make_shared<Analytics>(services.Logger));
}

Analytics::Analytics(const std::shared_ptr<ILogger>& logger)
    : _logger(logger ? logger->GetWrapper("ANALYTICS") : nullptr) {}

void Analytics::RegisterService(std::shared_ptr<IAnalyticsService> service) {
  IAnalyticsService* added = service.get();
  if (_logger) _logger->Info(Format("registering service: {0}", added ? ShortTypeName(typeid(*added)) : ""));
  if (added == nullptr) return;
  _services.push_back(std::move(service));
  if (_initialized) added->Initialize();
}

void Analytics::Initialize() {
  // The flag is set before the loop. A back end registered during the loop is thus initialized by
  // RegisterService, and only there, as the copy below does not contain it.
  if (std::exchange(_initialized, true)) {
    if (_logger) _logger->Warning("already initialized, skipping");
    return;
  }
  // A copy, because a back end may register another one.
  for (const auto& service : std::vector(_services)) service->Initialize();
}

void Analytics::SendPurchaseEvent(const IAnalyticsPurchaseEvent* event) {
  if (event == nullptr) {
    if (_logger) _logger->Warning("null purchase event");
    return;
  }
  for (const auto& service : _services) service->SendPurchaseEvent(event);
}

}  // namespace Halvik
