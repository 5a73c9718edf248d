/*
 * Tests FacebookService against a scripted SDK that records each request as text and leaves its
 * reply open. The test resolves that reply through Pending, which holds the newest one, so it must
 * answer before another request replaces it. Friends wraps a whole query, from request to
 * callback, and returns the outcome as a short text. The number of recorded calls tells a cached
 * answer from a new request.
 */
#include "services/platform/IAppTracking.h"
#include "services/platform/facebook/FacebookService.h"
#include "tests/framework/core/CoreFixture.h"

namespace Halvik {
namespace {

struct ScriptedFacebookSdk : IFacebookSdk {
  Promise<> Initialized;
  std::string User = "ann";
  Reply Pending;
  std::vector<std::string> Calls;

  Reply Record(std::string call, const std::vector<std::string>& permissions = {}) {
    for (const auto& permission : permissions) call += " " + permission;
    Calls.push_back(call);
    // The caller's copy and Pending share one state, so resolving Pending answers the request.
    return Pending = Reply();
  }
  Promise<> Initialize(std::function<void(bool)>) override { return Initialized; }
  bool IsInitialized() const override { return Initialized.IsResolved(); }
  // The login state follows from User alone: LogOut clears it, and a test changes the account by
  // setting another name.
  bool IsLoggedIn() const override { return !User.empty(); }
  Reply LogInWithReadPermissions(const std::vector<std::string>& asked) override { return Record("login", asked); }
  Reply LogInLimited(const std::vector<std::string>& asked) override { return Record("limited", asked); }
  void LogOut() override { User.clear(); }
  std::optional<FacebookAccessToken> CurrentAccessToken() const override { return FacebookAccessToken{User, "secret"}; }
  std::string CurrentAuthenticationToken() const override { return {}; }
  std::optional<FacebookProfile> CurrentProfile() const override { return std::nullopt; }
  Reply GraphGet(const std::string& query) override { return Record(query); }
  void ShareLink(const std::string& url) override { Record(url); }
  void SetAdvertiserTrackingEnabled(bool enabled) override { Record(enabled ? "track" : "do not track"); }
};

class FacebookServiceTest : public CoreTest {
 protected:
  // Returns e.g. "changed 1 2", "same 1" or "same unknown". `reply` answers the request, if one is made.
  std::string Friends(bool forceRefresh, const FacebookSdkResult& reply = {}) {
    std::string outcome;
    Facebook.GetFriends(forceRefresh, [&](bool changed, const std::optional<std::vector<std::string>>& ids) {
      outcome += changed ? "changed" : "same";
      for (const auto& id : ids.value_or(std::vector<std::string>{"unknown"})) outcome += " " + id;
    });
    // The callback writes to a local variable, so it has to run before this returns. When the
    // cache answered, Pending is the reply of an earlier request, and resolving it again must not
    // run that request's callback.
    Sdk.Pending.Resolve(reply);
    return outcome;
  }

  ScriptedFacebookSdk Sdk;
  FacebookService Facebook{*Core->Logger, Sdk, nullptr};
};

TEST_F(FacebookServiceTest, RefusesALoginAndDefersTrackingUntilInitialized) {
  std::vector<bool> logins;
  const auto onLogin = [&](const FacebookResponse& response) { logins.push_back(response.IsSuccessfulResult()); };
  Facebook.Initialize();
  Facebook.SetAdvertiserTrackingEnabled(true);
  Facebook.LoginWithFriends(onLogin);
  EXPECT_TRUE(Sdk.Calls.empty());

  // The tracking choice made earlier reaches the SDK only now, as "track". The login refused
  // before this point is not repeated: its caller already got false.
  Sdk.Initialized.Resolve();
  Facebook.LoginWithFriends(onLogin);
  Sdk.Pending.Resolve(FacebookSdkResult{.RawText = "secret"});
  Facebook.Login({}, onLogin);
  // A reply without a result counts as a failed login. With no permissions given, Login asks for
  // the profile and email; user_friends is added by LoginWithFriends alone.
  Sdk.Pending.Resolve(std::nullopt);

  EXPECT_EQ(logins, (std::vector{false, true, false}));
  EXPECT_EQ(Sdk.Calls, (std::vector<std::string>{"track", "login public_profile email user_friends",
                                                 "login public_profile email"}));
  EXPECT_EQ(Logged().find("secret"), std::string::npos);
}

TEST_F(FacebookServiceTest, CachesFriendsForAMinuteAndReportsChanges) {
  Sdk.Initialized.Resolve();
  // An empty list is no change from knowing nothing, so the first answer is "same" with no ids.
  EXPECT_EQ(Friends(false, {.RawText = R"({"data":[]})"}), "same");
  // The keys match in either case, "Data" and "ID" too, and the unknown "paging" is ignored.
  EXPECT_EQ(Friends(true, {.RawText = R"({"Data":[{"ID":"x1"},{"id":"x2"}],"paging":{}})"}), "changed x1 x2");
  // At exactly 60 seconds the cache still holds, so the count stays at two; 61 seconds lead to a
  // new request without a forced refresh.
  Clock->Step(60);
  EXPECT_EQ(Friends(false), "same x1 x2");
  EXPECT_EQ(Sdk.Calls.size(), 2u);

  // The friends are compared as a set: a new order is returned but is not a change.
  EXPECT_EQ(Friends(true, {.RawText = R"({"data":[{"id":"x2"},{"id":"x1"}]})"}), "same x2 x1");
  EXPECT_EQ(Friends(true, {.RawText = R"({"data":[{"id":"x2"},{"id":"x3"}]})"}), "changed x2 x3");
  Clock->Step(61);
  EXPECT_EQ(Friends(false, {.RawText = R"({"data":[{"id":"x4"}]})"}), "changed x4");
  EXPECT_EQ(Logged().find("x4"), std::string::npos);
}

TEST_F(FacebookServiceTest, KeepsTheFriendsWhenAQueryFails) {
  Sdk.Initialized.Resolve();
  EXPECT_EQ(Friends(false, {.Error = "offline"}), "same unknown");
  // The failure before was not cached, so this call asks again although no time has passed and no
  // refresh is forced.
  EXPECT_EQ(Friends(false, {.RawText = R"({"data":[{"id":"1"}]})"}), "changed 1");
  // A broken reply is dropped as a whole: the third one is cut off after friend 2, yet the list
  // stays at 1.
  for (const char* reply : {"", R"({"error":{}})", R"({"data":[{"id":"2"},)", "<html>"}) {
    EXPECT_EQ(Friends(true, {.RawText = reply}), "same 1") << reply;
  }
}

TEST_F(FacebookServiceTest, NeverReturnsAnotherUsersFriends) {
  Sdk.Initialized.Resolve();
  Friends(false, {.RawText = R"({"data":[{"id":"1"}]})"});
  Sdk.User = "bob";
  // The cache belongs to the user who filled it, so bob gets a request of his own within the same
  // minute. After LogOut there is no user, and the list is unknown.
  EXPECT_EQ(Friends(false, {.RawText = R"({"data":[{"id":"2"}]})"}), "changed 2");
  Facebook.LogOut();
  EXPECT_EQ(Friends(false), "same unknown");
}

}  // namespace
}  // namespace Halvik
