/*
 * Signs in with a test account chosen in a dialog. The promise ends in one of three ways: a user,
 * an empty result if the dialog was closed, or a rejection with a reason. The configuration is
 * copied into the callback, because the answer comes after SignIn has returned.
 */
#include "platform/LocalGoogleSignIn.h"

#include "engine/app/DeviceFacts.h"
#include "platform/TestDialog.h"

namespace Halvik {

namespace {

struct GoogleTestIdentity {
  const char* Choice;
  const char* Name;
  const char* Email;
};

constexpr GoogleTestIdentity GoogleTestIdentities[] = {
    {"alice", "Alice Archer", "alice@example.com"},
    {"bob", "Bob Baker", "bob@example.com"},
    {"carol", "Carol Clark", ""},
};

}  // namespace

Promise<std::optional<GoogleSignInUser>> LocalGoogleSignIn::SignIn(const GoogleSignInConfiguration& configuration) {
  using Result = Promise<std::optional<GoogleSignInUser>>;
  if (configuration.WebClientId.empty()) return Result::Rejected("no client id is configured");

  std::vector<TestDialog::Choice> choices;
  for (const auto& [choice, name, email] : GoogleTestIdentities) {
    choices.push_back({choice, std::string(name) + " (" + (*email != '\0' ? email : "no email") + ")"});
  }
  choices.push_back({"fail", "Fail with an error"});

  const auto answered = TestDialog::Show("Sign in with Google", "Choose a test account.", choices);
  return answered.Then([configuration](const TestDialog::Answer& answer) {
    if (!answer) return Result::Resolved();
    if (DeviceFacts::Network() == NetworkKind::None) return Result::Rejected("no network");
    for (const auto& [choice, name, email] : GoogleTestIdentities) {
      if (*answer != choice) continue;
      GoogleSignInUser user{.DisplayName = name};
      if (configuration.RequestEmail) user.Email = email;
      if (configuration.RequestIdToken) user.IdToken = std::string("google-") + choice + ":" + user.Email;
      return Result::Resolved(user);
    }
    // Reached by "fail", which matches no account.
    return Result::Rejected("simulated failure");
  });
}

}  // namespace Halvik
