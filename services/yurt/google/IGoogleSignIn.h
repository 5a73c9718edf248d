#pragma once

#include <optional>
#include <string>

#include "engine/base/Promise.h"
#include "framework/core/ICustomService.h"

namespace Halvik {

struct GoogleSignInConfiguration {
  std::string WebClientId;
  bool RequestEmail = false;
  bool RequestIdToken = false;
};

struct GoogleSignInUser {
  std::string DisplayName;
  std::string Email;
  std::string IdToken;
};

// The platform's interactive Google sign-in.
class IGoogleSignIn : public ICustomService {
 public:
  // Resolves with nullopt if the player cancels, and is rejected on failure. Settles on the main thread.
  virtual Promise<std::optional<GoogleSignInUser>> SignIn(const GoogleSignInConfiguration& configuration) = 0;
};

}  // namespace Halvik
