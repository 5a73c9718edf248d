#pragma once

#include "services/platform/attribution/AppsFlyerListener.h"

namespace Halvik {

// Reports every installation as organic, attributes app openings to the links that caused them, and writes events to
// the log.
class LocalAttribution : public AppsFlyer::IAppsFlyerSdk, public Tracked {
 public:
  void Initialize(const std::string& key, const std::string& appId, AppsFlyer::AppsFlyerListener& listener) override;
  void Start() override;
  bool IsInitialized() const override { return _isStarted; }

  std::string GetAttributionId() const override;
  void SetCustomerUserId(const std::string& id) override { _logger->Info("customer user id: " + id); }
  void SendEvent(const std::string& name, const AppsFlyer::Values& values) override;
  void DebugLog(const std::string& callback, const std::string& text) override;

 private:
  void OnLinkOpened(const std::string& url);

  const std::shared_ptr<ILogger> _logger = LoggerFor("LOCAL_ATTRIBUTION");
  Ref<AppsFlyer::AppsFlyerListener> _listener;
  bool _isStarted = false;
};

}  // namespace Halvik
