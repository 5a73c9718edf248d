#pragma once

#include "engine/base/Ref.h"
#include "services/platform/facebook/IFacebookSdk.h"

namespace Halvik {

// Replaces Facebook with a dialog of test identities: `tap TestDialog/alice` (or bob, carol, fail, cancel). Alice's id
// is "facebook-alice" and her token is that id, a colon and her email address; only the local server accepts it. Alice
// is friends with both others, and Carol has no email address. The login survives a restart.
class LocalFacebook : public IFacebookSdk, public Tracked {
 public:
  Promise<> Initialize(std::function<void(bool isGameShown)> onVisibilityChanged) override;
  bool IsInitialized() const override { return _isInitialized; }
  bool IsLoggedIn() const override { return _user != nullptr; }

  Reply LogInWithReadPermissions(const std::vector<std::string>& permissions) override;
  Reply LogInLimited(const std::vector<std::string>& permissions) override;
  void LogOut() override { SetSession("", false); }

  std::optional<FacebookAccessToken> CurrentAccessToken() const override;
  std::string CurrentAuthenticationToken() const override;
  std::optional<FacebookProfile> CurrentProfile() const override;

  Reply GraphGet(const std::string& query) override;
  void ShareLink(const std::string& url) override;
  void SetAdvertiserTrackingEnabled(bool enabled) override;

 private:
  struct Identity;
  static const std::vector<Identity>& Identities();

  Reply LogIn(const std::vector<std::string>& permissions, bool isLimited);
  void SetSession(const std::string& choice, bool isLimited);
  FacebookSdkResult AnswerQuery(const std::string& query) const;

  std::function<void(bool)> _onVisibilityChanged;
  const Identity* _user = nullptr;
  bool _isLimited = false;
  bool _isInitialized = false;
};

}  // namespace Halvik
