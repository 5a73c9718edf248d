#pragma once

#include <memory>
#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik {

// The game's OAuth client ids for Google sign-in.
class GmailLoginSettings {
 public:
  // Returns null if the asset is missing.
  static std::shared_ptr<GmailLoginSettings> Get();

  // The id for this platform and build. Empty, with a warning, on platforms other than Android and iOS.
  std::string AuthClientId() const;
  // The form of the id that iOS uses as a URL scheme.
  std::string ReversedAuthClientId() const;

  // For build tools.
  void SetSettings(std::string androidAuthClientId, std::string iosAuthClientId, std::string androidAuthClientIdDev,
                   std::string iosAuthClientIdDev);

 private:
  friend struct GmailLoginSettingsType;

  std::string _androidAuthClientId;
  std::string _iosAuthClientId;
  std::string _androidAuthClientIdDev;
  std::string _iosAuthClientIdDev;
};

}  // namespace Halvik
