#pragma once

#include "engine/base/Ref.h"
#include "services/accounts/social/IPlayGames.h"

namespace Halvik {

// Replaces the phone's game-services sign-in with a dialog of test identities.
class LocalPlayGames : public IPlayGames, public Tracked {
 public:
  void Initialize(bool) override {}
  void Authenticate(std::function<void(SignInStatus status)> onResult) override;

  bool IsAuthenticated() const override { return !_userId.empty(); }
  std::string UserId() const override { return _userId; }
  std::string UserDisplayName() const override { return _userName; }

 private:
  SignInStatus SignIn(const std::string& choice);

  std::string _userId;
  std::string _userName;
};

}  // namespace Halvik
