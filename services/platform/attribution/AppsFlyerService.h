#pragma once

#include <optional>
#include <string>

#include "services/platform/analytics/IAnalyticsService.h"
#include "services/platform/attribution/AppsFlyerDataSender.h"
#include "services/platform/attribution/AppsFlyerListener.h"
#include "services/platform/attribution/AppsFlyerSettings.h"

namespace Halvik::AppsFlyer {

// The latest link data that the SDK has reported.
class DeepLink {
 public:
  explicit DeepLink(std::string networkTag) : NetworkTag(std::move(networkTag)) {}

  void SetData(std::string data);
  const std::string& DeepLinkData();  // clears HasChanged
  bool HasChanged() const { return _hasChanged; }

  const std::string NetworkTag;

 private:
  std::string _data;
  bool _hasChanged = false;
};

// The analytics back end that attributes installations and purchases to advertising.
class AppsFlyerService : public IAnalyticsService, public ICustomService, public Tracked {
 public:
  // Registers a new service, also with Analytics if that exists.
  static void Create();
  static std::string GetAppId(const AppsFlyerSettings& settings);

  // Starts the SDK, once per process.
  void Initialize() override;
  void SetReceivers(AppsFlyerListener::DeepLinkReceiver onDeepLinkReceived);

  void SendPurchaseEvent(const IAnalyticsPurchaseEvent* event) override;
  // Only the first call has an effect.
  void SendAccountData(SendAppsFlyerData send);
  void SetUserId(const std::string& id);

  DeepLink DeferredDeepLink{"af_deferred_deep_link"};
  DeepLink DirectDeepLink{"af_direct_deep_link"};

 private:
  static inline Ref<AppsFlyerListener> Listener;  // set by the first Initialize

  std::optional<AppsFlyerDataSender> _dataSender;
};

}  // namespace Halvik::AppsFlyer
