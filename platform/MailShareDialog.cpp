#include "platform/MailShareDialog.h"

#include "framework/ui/device/MailComposer.h"

namespace Halvik {

void MailShareDialog::Show(const std::string& title, const std::string& message) {
  MailComposer::SendMail("", title, message);
}

}  // namespace Halvik
