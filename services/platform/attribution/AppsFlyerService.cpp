/*
 * Connects the attribution SDK to the game: it starts the SDK with the app id for the platform and
 * build, stores reported link data and turns purchases into SDK events. Initialize creates the
 * listener, routes its text callbacks into the two DeepLink members and then starts the SDK. The
 * listener is static and shared by all instances, while the link data and the data sender belong
 * to one instance.
 */
#include "services/platform/attribution/AppsFlyerService.h"

#include "engine/app/Resources.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "services/platform/analytics/Analytics.h"

namespace Halvik::AppsFlyer {

TYPE(AppsFlyerSettings, void) {
  Member("_key", &AppsFlyerSettings::Key);
  Member("_prodAndroidAppId", &AppsFlyerSettings::ProdAndroidAppID);
  Member("_devAndroidAppId", &AppsFlyerSettings::DevAndroidAppID);
  Member("_prodIosAppId", &AppsFlyerSettings::ProdIOSAppID);
  Member("_devIosAppId", &AppsFlyerSettings::DevIOSAppID);
  Member("_useIosMethodSwizzling", &AppsFlyerSettings::UseIosMethodSwizzling);
  Member("_advertisingAttributionReportEndpoint", &AppsFlyerSettings::AdvertisingAttributionReportEndpoint);
}

void DeepLink::SetData(std::string data) {
  _data = std::move(data);
  // Set even if the new text equals the old, so a repeated link counts as a change.
  _hasChanged = true;
}

const std::string& DeepLink::DeepLinkData() {
  // Reading uses up the change for every reader, so test HasChanged first. The text itself stays
  // and can be read again.
  _hasChanged = false;
  return _data;
}

void AppsFlyerService::Create() {
  const auto service = std::make_shared<AppsFlyerService>();
  if (auto* analytics = FindService<Analytics>()) analytics->RegisterService(service);
  Services::Core()->AddService(service);
}

std::string AppsFlyerService::GetAppId(const AppsFlyerSettings& settings) {
  const bool isProd = DeviceInfo::IsProdBuild();
  switch (DeviceInfo::Platform()) {
    case Platform::IOS:
      return isProd ? settings.ProdIOSAppID : settings.DevIOSAppID;
    case Platform::Android:
      return isProd ? settings.ProdAndroidAppID : settings.DevAndroidAppID;
    default:
      // An empty id makes Initialize stop with an error before it touches the SDK.
      return {};
  }
}

void AppsFlyerService::Initialize() {
  auto* sdk = FindService<IAppsFlyerSdk>();
  if (sdk == nullptr || Listener) return;
  Listener = &SceneObject::Create("AppsFlyerListener").AddComponent<AppsFlyerListener>();
  SetReceivers(nullptr);

  const auto settings = Resources::Load<AppsFlyerSettings>("Halvik/AppsFlyerSettings");
  if (!settings) {
    Services::Log()->Error("missing AppsFlyer settings");
    return;
  }
  const std::string appId = GetAppId(*settings);
  if (appId.empty()) {
    Services::Log()->Error("AppsFlyer appId is missing");
    return;
  }
  sdk->Initialize(settings->Key, appId, *Listener);
  // Subscribing before Start keeps a deep link that is reported during the start from being
  // missed.
  Listener->InitDeepLinkReceiver();
  sdk->Start();
}

void AppsFlyerService::SetReceivers(AppsFlyerListener::DeepLinkReceiver onDeepLinkReceived) {
  if (!Listener) {
    Services::Log()->Warning("appsflyer listener is null, cannot set receivers");
    return;
  }
  const auto storeIn = [this](DeepLink& link) {
    // The link is a member of this service, so it may be touched only after self has proved that
    // the service still exists.
    return [self = Ref(this), &link](const std::string& data) {
      if (self) link.SetData(data);
    };
  };
  Listener->SetReceivers(storeIn(DeferredDeepLink), storeIn(DirectDeepLink), std::move(onDeepLinkReceived));
}

void AppsFlyerService::SendPurchaseEvent(const IAnalyticsPurchaseEvent* event) {
  auto* sdk = FindService<IAppsFlyerSdk>();
  if (event == nullptr || sdk == nullptr) return;
  sdk->SendEvent(
      "af_purchase",
      {{"af_currency", event->Currency()}, {"af_revenue", event->Amount().ToString()}, {"af_quantity", "1"}});
}

void AppsFlyerService::SendAccountData(SendAppsFlyerData send) {
  // The runner must be registered by now, because the sender starts its coroutine in its
  // constructor and is not created a second time.
  if (!_dataSender) _dataSender.emplace(FindService<ICoroutineRunner>(), std::move(send));
}

void AppsFlyerService::SetUserId(const std::string& id) {
  auto* sdk = FindService<IAppsFlyerSdk>();
  if (!id.empty() && sdk != nullptr) sdk->SetCustomerUserId(id);
}

}  // namespace Halvik::AppsFlyer
