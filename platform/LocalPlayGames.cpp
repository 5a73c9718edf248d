/*
 * Signs in to game services with a test account chosen in a dialog. The result goes to the
 * callback, and a successful sign-in also fills the user id, on which IsAuthenticated depends.
 */
#include "platform/LocalPlayGames.h"

#include <algorithm>

#include "engine/app/DeviceFacts.h"
#include "platform/TestDialog.h"

namespace Halvik {

namespace {

std::vector<TestDialog::Choice> PlayGamesIdentities() {
  return {{"alice", "Alice Archer"}, {"bob", "Bob Baker"}, {"carol", "Carol Clark"}};
}

}  // namespace

void LocalPlayGames::Authenticate(std::function<void(SignInStatus)> onResult) {
  auto choices = PlayGamesIdentities();
  choices.push_back({"fail", "Fail with an error"});
  TestDialog::Show("Sign in to game services", "Choose a test account.", choices)
      .Then(this, [this, onResult](const TestDialog::Answer& answer) {
        // The old account is cleared as soon as an answer arrives, so cancelling or failing leaves
        // the player signed out.
        _userId.clear();
        _userName.clear();
        onResult(answer ? SignIn(*answer) : SignInStatus::Canceled);
      });
}

SignInStatus LocalPlayGames::SignIn(const std::string& choice) {
  if (DeviceFacts::Network() == NetworkKind::None) return SignInStatus::NetworkError;
  const auto identities = PlayGamesIdentities();
  // Name is the key of a choice and Text its label: "alice" gives the id "games-alice" and the
  // name "Alice Archer". "fail" is not in this list, so it ends as Failed.
  const auto identity = std::ranges::find(identities, choice, &TestDialog::Choice::Name);
  if (identity == identities.end()) return SignInStatus::Failed;
  _userId = "games-" + identity->Name;
  _userName = identity->Text;
  return SignInStatus::Success;
}

}  // namespace Halvik
