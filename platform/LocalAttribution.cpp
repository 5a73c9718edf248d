/*
 * Plays the part of the attribution SDK without a server. Initialize stores the listener, and
 * Start subscribes to app links and reports the conversion one tick later. Initialize must have
 * run by that tick, or no conversion is reported.
 */
#include "platform/LocalAttribution.h"

#include "engine/app/DeviceFacts.h"
#include "engine/base/Values.h"
#include "framework/core/FindService.h"
#include "platform/InstallationId.h"
#include "platform/NextTick.h"
#include "services/platform/IAppLinks.h"

namespace Halvik {

void LocalAttribution::Initialize(const std::string& /*key*/, const std::string& appId,
                                  AppsFlyer::AppsFlyerListener& listener) {
  _logger->Info("initialized for " + appId);
  _listener = &listener;
}

void LocalAttribution::Start() {
  _isStarted = true;
  if (auto* links = FindService<IAppLinks>()) links->Activated.Subscribe(this, &LocalAttribution::OnLinkOpened);
  NextTick().Then(this, [this] {
    // Checked when the tick arrives, not when Start is called, as the listener can change in
    // between.
    if (!_listener) return;
    if (DeviceFacts::Network() == NetworkKind::None) {
      _listener->OnConversionDataFail("no network");
    } else {
      _listener->OnConversionDataSuccess(R"({"af_status":"Organic"})");
    }
  });
}

void LocalAttribution::OnLinkOpened(const std::string& url) {
  if (!_listener) return;
  if (DeviceFacts::Network() == NetworkKind::None) {
    _listener->OnAppOpenAttributionFailure("no network");
    // Without a network the link is not announced through DeepLinkReceived either.
    return;
  }
  // Both receivers below get the LinkForLog form, not the raw url.
  const AppsFlyer::Values link{{"link", LinkForLog(url)}};
  _listener->OnAppOpenAttribution(ToJson(link));
  DeepLinkReceived.Raise({"FOUND", link});
}

std::string LocalAttribution::GetAttributionId() const {
  // The prefix is hashed along with the seed, so this id differs from the push token beyond its
  // prefix.
  return InstallationId("local-install-");
}

void LocalAttribution::SendEvent(const std::string& name, const AppsFlyer::Values& values) {
  // Events sent before Start are dropped, not queued.
  if (_isStarted) _logger->Info(name + " " + ToJson(values));
}

void LocalAttribution::DebugLog(const std::string& callback, const std::string& text) {
  _logger->Debug(callback + " " + text);
}

}  // namespace Halvik
