/*
 * Simulates Facebook login, profile, graph queries and link sharing with a fixed set of test
 * accounts. Both kinds of login open the same dialog, and a chosen account becomes the session
 * that the token getters, the profile and the graph queries read. Each session change is written
 * to the preferences, and Initialize restores it from there, so a saved login takes effect only
 * once the tick after Initialize has run. Login and graph replies arrive through promises, after
 * the dialog is answered or on the next tick.
 */
#include "platform/LocalFacebook.h"

#include <algorithm>
#include <cmath>
#include <map>

#include <fmt/format.h>

#include "engine/app/DeviceFacts.h"
#include "engine/app/Preferences.h"
#include "engine/base/Format.h"
#include "engine/base/Values.h"
#include "engine/draw/Texture.h"
#include "platform/NextTick.h"
#include "platform/TestDialog.h"

namespace Halvik {

namespace {

constexpr std::string_view FacebookUserPreference = "local_facebook_user";
constexpr std::string_view FacebookLimitedPreference = "local_facebook_limited";

// A white head and shoulders on a plain background.
Picture DrawTestPortrait(Pixel background) {
  constexpr int Size = 200;
  Picture portrait(Size, Size, background);
  for (int y = 0; y < Size; ++y) {
    for (int x = 0; x < Size; ++x) {
      // The head is a circle of radius 40 around (100, 78). The shoulders are the top of a circle
      // of radius 78 whose centre, y = 205, lies below the last row, 199. The head ends at row 117
      // and the shoulders begin at row 128, which leaves a strip of background between them.
      const bool isInside = std::hypot(x - 100, y - 78) < 40 || std::hypot(x - 100, y - 205) < 78;
      if (isInside) portrait.At(x, y) = {255, 255, 255, 255};
    }
  }
  return portrait;
}

}  // namespace

// One test account. The id and the token are derived from Choice, so login, profile and graph
// answers agree with each other. FriendIds must be written in the form that Id() returns. With no
// email address the token still ends in the colon: Carol's is "facebook-carol:".
struct LocalFacebook::Identity {
  std::string Choice;
  std::string Name;
  std::string Email;
  std::vector<std::string> FriendIds;
  Pixel Background;

  std::string Id() const { return "facebook-" + Choice; }
  std::string Token() const { return Id() + ":" + Email; }
};

// The list is built on the first call and then stays unchanged until the program exits. _user
// points into it, so its elements must not move.
const std::vector<LocalFacebook::Identity>& LocalFacebook::Identities() {
  static const std::vector<Identity> identities{
      {"alice", "Alice Archer", "alice@example.com", {"facebook-bob", "facebook-carol"}, {214, 84, 112, 255}},
      {"bob", "Bob Baker", "bob@example.com", {"facebook-alice"}, {58, 124, 214, 255}},
      {"carol", "Carol Clark", "", {"facebook-alice"}, {62, 160, 104, 255}},
  };
  return identities;
}

Promise<> LocalFacebook::Initialize(std::function<void(bool)> onVisibilityChanged) {
  _onVisibilityChanged = std::move(onVisibilityChanged);
  return NextTick().Then(this, [this] {
    _isInitialized = true;
    const std::string choice = Preferences::GetText(FacebookUserPreference);
    // An empty choice means that nobody was logged in. For a saved one, SetSession looks the
    // account up again and writes the same values back.
    if (!choice.empty()) SetSession(choice, Preferences::GetInt(FacebookLimitedPreference) != 0);
  });
}

IFacebookSdk::Reply LocalFacebook::LogInWithReadPermissions(const std::vector<std::string>& permissions) {
  return LogIn(permissions, false);
}

IFacebookSdk::Reply LocalFacebook::LogInLimited(const std::vector<std::string>& permissions) {
  return LogIn(permissions, true);
}

// Cancelling, a missing network and the simulated failure all return before SetSession, so an
// earlier login stays in force after an unsuccessful attempt.
IFacebookSdk::Reply LocalFacebook::LogIn(const std::vector<std::string>& permissions, bool isLimited) {
  std::vector<TestDialog::Choice> choices;
  for (const Identity& identity : Identities()) {
    choices.push_back(
        {identity.Choice, identity.Name + " (" + (identity.Email.empty() ? "no email" : identity.Email) + ")"});
  }
  choices.push_back({"fail", "Fail with an error"});

  if (_onVisibilityChanged) _onVisibilityChanged(false);
  const auto answered = TestDialog::Show(
      isLimited ? "Limited login with Facebook" : "Log in with Facebook",
      fmt::format("Choose a test account. The game asks for: {}.", fmt::join(permissions, ", ")), choices);
  return answered.Then(this, [this, isLimited](const TestDialog::Answer& answer) -> std::optional<FacebookSdkResult> {
    // Comes before the checks, so that the game is reported as visible again whatever the answer
    // was.
    if (_onVisibilityChanged) _onVisibilityChanged(true);
    if (!answer) return FacebookSdkResult{.IsCancelled = true};
    // The network is checked after the answer: closing the dialog offline still counts as
    // cancelling, while picking "fail" offline gives "no network".
    if (DeviceFacts::Network() == NetworkKind::None) return FacebookSdkResult{.Error = "no network"};
    if (*answer == "fail") return FacebookSdkResult{.Error = "simulated failure"};
    // Has to come before the result is built, because the token is read from _user.
    SetSession(*answer, isLimited);
    return FacebookSdkResult{.RawText = _user->Token()};
  });
}

// A choice that matches no account, such as the empty one from LogOut, leaves _user null. It is
// saved too, which is what keeps a logout in force after a restart.
void LocalFacebook::SetSession(const std::string& choice, bool isLimited) {
  const auto found = std::ranges::find(Identities(), choice, &Identity::Choice);
  _user = found == Identities().end() ? nullptr : &*found;
  _isLimited = isLimited;
  Preferences::SetText(FacebookUserPreference, choice);
  Preferences::SetInt(FacebookLimitedPreference, isLimited);
  Preferences::Save();
}

// A limited login gives no access token, only the authentication token below. A full login is the
// reverse, so a logged-in user has one of the two.
std::optional<FacebookAccessToken> LocalFacebook::CurrentAccessToken() const {
  if (_user == nullptr || _isLimited) return std::nullopt;
  return FacebookAccessToken{_user->Id(), _user->Token()};
}

std::string LocalFacebook::CurrentAuthenticationToken() const {
  return _user != nullptr && _isLimited ? _user->Token() : "";
}

std::optional<FacebookProfile> LocalFacebook::CurrentProfile() const {
  if (_user == nullptr) return std::nullopt;
  return FacebookProfile{.UserId = _user->Id(), .FriendIds = _user->FriendIds};
}

IFacebookSdk::Reply LocalFacebook::GraphGet(const std::string& query) {
  // The answer is worked out during the call and only delivered on the next tick, so a logout in
  // between does not change it.
  return NextTick().Then([result = std::optional(AnswerQuery(query))] { return result; });
}

FacebookSdkResult LocalFacebook::AnswerQuery(const std::string& query) const {
  using Record = std::map<std::string, std::string>;
  if (DeviceFacts::Network() == NetworkKind::None) return {.Error = "no network"};
  if (!CurrentAccessToken()) return {.Error = "an access token is required"};
  // Drops the parameters: "/me/picture?type=large" becomes "/me/picture". Without a question mark
  // find returns npos, and substr keeps the whole text.
  const std::string path = query.substr(0, query.find('?'));
  if (path == "/me") return {.RawText = ToJson(Record{{"id", _user->Id()}, {"name", _user->Name}})};
  if (path == "/me/picture") return {.Picture = std::make_shared<Texture>(DrawTestPortrait(_user->Background))};
  if (path != "/me/friends") return {.Error = "unknown path"};
  std::vector<Record> friends;
  // Adds an empty record and fills in its id, so Bob gets one record, holding "facebook-alice".
  for (const std::string& id : _user->FriendIds) friends.emplace_back()["id"] = id;
  return {.RawText = "{\"data\":" + ToJson(friends) + "}"};
}

void LocalFacebook::ShareLink(const std::string& url) {
  TestDialog::Show("Share on Facebook", url, {{"share", "Share"}}).Then([](const TestDialog::Answer& answer) {
    LoggerFor("LOCAL_FACEBOOK")->Info(answer ? "link shared" : "sharing cancelled");
  });
}

void LocalFacebook::SetAdvertiserTrackingEnabled(bool enabled) {
  LoggerFor("LOCAL_FACEBOOK")->Info(Format("advertiser tracking: {0}", enabled));
}

}  // namespace Halvik
