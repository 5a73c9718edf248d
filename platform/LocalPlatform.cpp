#include "platform/LocalPlatform.h"

#include "framework/core/ServiceLocator.h"
#include "platform/LocalGoogleSignIn.h"
#include "platform/MailShareDialog.h"

namespace Halvik {

void AddLocalPlatform(ServiceLocator& services) {
  services.AddService<IGoogleSignIn>(std::make_shared<LocalGoogleSignIn>());
  services.AddService<IShareDialog>(std::make_shared<MailShareDialog>());
}

}  // namespace Halvik
