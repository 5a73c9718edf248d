#pragma once

#include <string>

#include "engine/base/Namespaces.h"
#include "engine/base/Promise.h"

namespace Halvik {

struct GmailLoginData {
  std::string IdToken;  // empty if the sign-in failed or was cancelled
  bool IsCancelled = false;
};

// Obtains a Google ID token for the account service.
struct GmailLogin {
  // Never rejects.
  static Promise<GmailLoginData> SignIn();
};

}  // namespace Halvik
