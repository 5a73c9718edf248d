/*
 * Logs what the attribution SDK reports and passes usable data on to replaceable receivers.
 * Conversion and attribution data enter through public methods, while deep links arrive through an
 * event that InitDeepLinkReceiver subscribes to. Failures are logged and go no further.
 */
#include "services/platform/attribution/AppsFlyerListener.h"

#include "engine/base/Format.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/FindService.h"

namespace Halvik::AppsFlyer {

void AppsFlyerListener::Awake() {
  Host().KeepAlive();
}

void AppsFlyerListener::SetReceivers(TextReceiver onConversionDataSuccess, TextReceiver onAppOpenAttribution,
                                     DeepLinkReceiver onDeepLinkReceived) {
  // Replaces all three at once, so an empty argument switches off a receiver that was set earlier.
  _onConversionDataSuccess = std::move(onConversionDataSuccess);
  _onAppOpenAttribution = std::move(onAppOpenAttribution);
  _onDeepLinkReceived = std::move(onDeepLinkReceived);
}

void AppsFlyerListener::InitDeepLinkReceiver() {
  if (auto* sdk = FindService<IAppsFlyerSdk>()) {
    sdk->DeepLinkReceived.Subscribe(this, &AppsFlyerListener::OnDeepLinkReceived);
  }
}

void AppsFlyerListener::OnConversionDataSuccess(const std::string& data) {
  Log("onConversionDataSuccess", "conversion data success\n", data);
  // Empty data is logged but not forwarded, so the receiver can count on non-empty text.
  if (!data.empty() && _onConversionDataSuccess) _onConversionDataSuccess(data);
}

void AppsFlyerListener::OnConversionDataFail(const std::string& error) {
  Log("onConversionDataFail", "onConversionDataFail error\n", error);
}

void AppsFlyerListener::OnAppOpenAttribution(const std::string& data) {
  Log("onAppOpenAttribution", "app open attribute\n", data);
  if (!data.empty() && _onAppOpenAttribution) _onAppOpenAttribution(data);
}

void AppsFlyerListener::OnAppOpenAttributionFailure(const std::string& error) {
  Log("onAppOpenAttributionFailure", "onAppOpenAttributionFailure error\n", error);
}

// The link's values are not logged, because they may contain a token.
void AppsFlyerListener::OnDeepLinkReceived(const DeepLinkResult& result) {
  Log("onDeepLinkReceived", "OnDeepLinkReceived: ", Format("{0} values", result.Link ? result.Link->size() : 0));
  Log("onDeepLinkReceived status", "OnDeepLinkReceived status: ", result.Status);
  // The presence of a link decides, not the status: an empty map is still forwarded, although it
  // logs "0 values" just like a missing link.
  if (result.Link && _onDeepLinkReceived) _onDeepLinkReceived(*result.Link);
}

void AppsFlyerListener::Log(const std::string& callback, const std::string& prefix, const std::string& text) const {
  // The SDK is looked up for each message, so the logger still gets the text when no SDK is
  // registered.
  if (auto* sdk = FindService<IAppsFlyerSdk>()) sdk->DebugLog(callback, text);
  _logger->Info(prefix + text);
}

}  // namespace Halvik::AppsFlyer
