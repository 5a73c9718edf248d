#pragma once

#include "services/yurt/google/IGoogleSignIn.h"

namespace Halvik {

// Replaces Google sign-in with a dialog of test identities. Only the local server accepts their tokens.
class LocalGoogleSignIn : public IGoogleSignIn {
 public:
  Promise<std::optional<GoogleSignInUser>> SignIn(const GoogleSignInConfiguration& configuration) override;
};

}  // namespace Halvik
