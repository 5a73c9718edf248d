/*
 * Declares the scene component that stands between the attribution SDK and the game's handlers,
 * which SetReceivers installs.
 */
#pragma once

#include <functional>
#include <string>

#include "engine/scene/Component.h"
#include "framework/core/ILogger.h"
#include "services/platform/attribution/IAppsFlyerSdk.h"

namespace Halvik::AppsFlyer {

// Receives the callbacks of the attribution SDK. Each receiver is optional.
class AppsFlyerListener : public Component {
 public:
  using TextReceiver = std::function<void(const std::string& data)>;
  using DeepLinkReceiver = std::function<void(const Values& link)>;

  void SetReceivers(TextReceiver onConversionDataSuccess, TextReceiver onAppOpenAttribution,
                    DeepLinkReceiver onDeepLinkReceived);
  // Deep links reach the listener only after this call, and only if the SDK service is already
  // registered when it is made.
  void InitDeepLinkReceiver();

  void OnConversionDataSuccess(const std::string& data);
  void OnConversionDataFail(const std::string& error);
  void OnAppOpenAttribution(const std::string& data);
  void OnAppOpenAttributionFailure(const std::string& error);

 protected:
  void Awake() override;

 private:
  void OnDeepLinkReceived(const DeepLinkResult& result);
  void Log(const std::string& callback, const std::string& prefix, const std::string& text) const;

  const std::shared_ptr<ILogger> _logger = LoggerFor("AppsFlyer_LISTENER");
  // The receivers are empty until SetReceivers runs. Calling an empty std::function throws
  // std::bad_function_call, so each one is tested before use.
  TextReceiver _onConversionDataSuccess;
  TextReceiver _onAppOpenAttribution;
  DeepLinkReceiver _onDeepLinkReceived;
};

}  // namespace Halvik::AppsFlyer
