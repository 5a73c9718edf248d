/*
 * Sends the title and message to the mail composer, or shows the message alone when SystemLinks
 * has no opener.
 */
#include "platform/MailShareDialog.h"

#include "engine/app/SystemLinks.h"
#include "framework/ui/device/MailComposer.h"

namespace Halvik {

void MailShareDialog::Show(const std::string& title, const std::string& message) {
  if (SystemLinks::HasOpener()) {
    MailComposer::SendMail("", title, message);
  } else {
    SystemLinks::Show(message);
  }
}

}  // namespace Halvik
