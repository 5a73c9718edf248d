#include "platform/LocalPlatform.h"

#include "framework/core/ServiceLocator.h"
#include "platform/MailShareDialog.h"

namespace Halvik {

void AddLocalPlatform(ServiceLocator& services) {
  services.AddService<IShareDialog>(std::make_shared<MailShareDialog>());
}

}  // namespace Halvik
