/*
 * Passes a title and message to the share dialog service if one is found, and otherwise logs a
 * warning; empty texts are refused first.
 */
#include "framework/ui/device/SharingUtils.h"

#include "framework/core/FindService.h"

namespace Halvik {

void SharingUtils::Share(const std::string& title, const std::string& message) {
  if (title.empty() || message.empty()) {
    Services::Log()->Warning("trying to share empty title or message");
    return;
  }
  if (auto* dialog = FindService<IShareDialog>()) {
    dialog->Show(title, message);
    return;
  }
  Services::Log()->Warning("this device cannot share: " + title);
}

}  // namespace Halvik
