#include "platform/LocalPlatform.h"

#include "framework/core/ServiceLocator.h"
#include "platform/LocalCrashService.h"
#include "platform/LocalGoogleSignIn.h"
#include "platform/MailShareDialog.h"

namespace Halvik {

void AddLocalPlatform(ServiceLocator& services) {
  services.AddService<ErrorLogger::ICrashService>(std::make_shared<LocalCrashService>(services));
  services.AddService<IGoogleSignIn>(std::make_shared<LocalGoogleSignIn>());
  services.AddService<IShareDialog>(std::make_shared<MailShareDialog>());
}

}  // namespace Halvik
