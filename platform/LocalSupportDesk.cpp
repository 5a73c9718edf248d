/*
 * Shows a help dialog with the stored metadata and the issue fields of the configuration, and
 * counts a simulated reply for a message sent from it. The count is reported to the registered
 * receiver on request.
 */
#include "platform/LocalSupportDesk.h"

#include "engine/app/DeviceFacts.h"
#include "engine/base/Format.h"
#include "platform/NextTick.h"
#include "platform/TestDialog.h"

namespace Halvik {

void LocalSupportDesk::Install(const std::string& /*apiKey*/, const std::string& domain, const std::string& appId) {
  LoggerFor("LOCAL_SUPPORT")->Info(Format("installed for {0} at {1}", appId, domain));
}

void LocalSupportDesk::RequestUnreadMessagesCount(bool /*fetchFromServer*/) {
  NextTick().Then(this, [this] {
    if (_receiver) _receiver->didReceiveUnreadMessagesCount(std::to_string(_unreadReplies));
  });
}

void LocalSupportDesk::ShowFAQSection(const std::string& sectionId, const Configuration& configuration) {
  Show("Help centre: " + sectionId, configuration);
}

void LocalSupportDesk::Show(const std::string& title, const Configuration& configuration) {
  std::string text = _userName.empty() ? "Hello." : "Hello, " + _userName + ".";
  // Reads the count and resets it in one step, so opening the help centre marks the replies as
  // read.
  text += std::exchange(_unreadReplies, 0) > 0 ? " Thank you for your message." : " The support staff would see:";
  for (const auto& [key, value] : _metadata) {
    text += std::visit([&name = key](const auto& shown) { return Format("\n{0}: {1}", name, shown); }, value);
  }
  for (const auto& [key, value] : configuration) {
    const auto* fields = std::get_if<IssueFields>(&value);
    // Entries of the configuration that hold no issue fields are left out of the text.
    if (fields == nullptr) continue;
    // Shows just the last element of a field, which must have at least one.
    for (const auto& [name, field] : *fields) text += Format("\n{0}: {1}", name, field.back());
  }
  TestDialog::Show(title, text, {{"write", "Send a message"}}).Then(this, [this](const TestDialog::Answer& answer) {
    // A message sent offline gets no reply, but the end of the session is reported whatever the
    // answer was.
    if (answer && DeviceFacts::Network() != NetworkKind::None) ++_unreadReplies;
    if (_receiver) _receiver->helpshiftSessionEnded();
  });
}

}  // namespace Halvik
