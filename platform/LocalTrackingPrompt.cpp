/*
 * Asks for tracking consent once, stores the answer in the preferences and passes the stored
 * status to the listener.
 */
#include "platform/LocalTrackingPrompt.h"

#include "engine/app/Preferences.h"
#include "platform/NextTick.h"
#include "platform/TestDialog.h"

namespace Halvik {

namespace {

constexpr std::string_view TrackingStatusPreference = "local_tracking_status";

Promise<> AskForTrackingConsent() {
  const auto answered = TestDialog::Show("Allow tracking?", "The game would like to track your activity in other apps.",
                                         {{"allow", "Allow"}, {"deny", "Do not allow"}});
  return answered.Then([](const TestDialog::Answer& answer) {
    // Closing the dialog counts as a refusal. It is saved like one, so the question does not come
    // up again.
    const auto status = answer == "allow" ? AuthorizationStatus::Authorized : AuthorizationStatus::Denied;
    Preferences::SetInt(TrackingStatusPreference, static_cast<std::int32_t>(status));
    Preferences::Save();
  });
}

}  // namespace

void LocalTrackingPrompt::RequestAuthorization(AppTrackingListener& listener) {
  // Both paths finish later and then read the preference, so the listener gets the status, as a
  // number in text form, the same way.
  const Promise<> known = Preferences::Has(TrackingStatusPreference) ? NextTick() : AskForTrackingConsent();
  known.Then(&listener, [&listener] {
    listener.UserAuthorizationStatus(std::to_string(Preferences::GetInt(TrackingStatusPreference)));
  });
}

}  // namespace Halvik
