/*
 * Creates the local replacements and registers each one under the interface that the game asks
 * for. Some take the service locator in their constructors and read from it at once, so the core
 * services they use must already be set.
 */
#include "platform/LocalPlatform.h"

#include "framework/core/ServiceLocator.h"
#include "platform/LocalAttribution.h"
#include "platform/LocalCrashService.h"
#include "platform/LocalFacebook.h"
#include "platform/LocalFirebase.h"
#include "platform/LocalGoogleSignIn.h"
#include "platform/LocalKeyboard.h"
#include "platform/LocalLinks.h"
#include "platform/LocalNotifications.h"
#include "platform/LocalPictureGallery.h"
#include "platform/LocalPlayGames.h"
#include "platform/LocalSupportDesk.h"
#include "platform/LocalTrackingPrompt.h"
#include "platform/MailShareDialog.h"
#include "platform/store/LocalAnalytics.h"
#include "platform/store/LocalAppStore.h"
#include "services/platform/analytics/Analytics.h"

namespace Halvik {

void AddLocalPlatform(ServiceLocator& services) {
  // The constructor copies the file storage and the clock out of the locator, so replacing either
  // of them later has no effect on this service.
  services.AddService<ErrorLogger::ICrashService>(std::make_shared<LocalCrashService>(services));
  services.AddService<IAppLinks>(std::make_shared<LocalLinks>());
  services.AddService<IFirebaseSdk>(std::make_shared<LocalFirebase>());
  services.AddService<AppsFlyer::IAppsFlyerSdk>(std::make_shared<LocalAttribution>());
  // One object is registered both as a service and as a ticker. Two separate ones would not share
  // their state in memory, such as the channel and the displayed list. It also keeps a reference
  // to the locator, which must outlive it.
  const auto notifications = std::make_shared<LocalNotifications>(services);
  services.AddService<IAndroidNotifications>(notifications);
  services.AddTicker(notifications);
  services.AddService<ITrackingPrompt>(std::make_shared<LocalTrackingPrompt>());
  services.AddService<IHelpshiftSdk>(std::make_shared<LocalSupportDesk>());
  services.AddService<IFacebookSdk>(std::make_shared<LocalFacebook>());
  services.AddService<IGoogleSignIn>(std::make_shared<LocalGoogleSignIn>());
  services.AddService<IPlayGames>(std::make_shared<LocalPlayGames>());
  services.AddService<IPictureGallery>(std::make_shared<LocalPictureGallery>());
  services.AddService<IShareDialog>(std::make_shared<MailShareDialog>());
  services.AddService<IOnScreenKeyboard>(std::make_shared<LocalKeyboard>());
  services.AddService<IPurchasing>(std::make_shared<LocalAppStore>(services));
  // Analytics is created later, so the local service is attached when that happens.
  services.OnServiceCreated<Analytics>().Then(
      [](Analytics* analytics) { analytics->RegisterService(std::make_shared<LocalAnalytics>()); });
}

}  // namespace Halvik
