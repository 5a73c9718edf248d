/*
 * Logs one line at the start and one line with amount and currency for each purchase event; a null
 * event is skipped.
 */
#include "platform/store/LocalAnalytics.h"

#include "engine/base/Format.h"
#include "framework/core/ILogger.h"

namespace Halvik {

void LocalAnalytics::Initialize() {
  LoggerFor("LOCAL_ANALYTICS")->Info("started");
}

void LocalAnalytics::SendPurchaseEvent(const IAnalyticsPurchaseEvent* event) {
  if (event == nullptr) return;
  LoggerFor("LOCAL_ANALYTICS")->Info(Format("revenue: {0} {1}", event->Amount().ToString(), event->Currency()));
}

}  // namespace Halvik
