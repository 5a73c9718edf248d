#pragma once

#include <memory>
#include <string>
#include <vector>

namespace Halvik {

struct Substitution {
  std::string Pattern;
  std::string Replacement;
};

// How the web store's login links are recognised and turned into its login address.
struct TarnwickStoreSettings {
  // Returns the defaults, which accept no link, if the asset is missing.
  static std::shared_ptr<const TarnwickStoreSettings> Get();

  std::vector<std::string> DeepLinkMustContain{"tarnwick", "/deep-link/"};
  std::vector<Substitution> Substitutions{{"://www.", "://"}, {"/deep-link/", "/"}};  // applied in order
  // Anyone can craft a link, so the player's token is sent only to these hosts and their subdomains. In lower case.
  std::vector<std::string> AllowedHosts;

  // True if the link has the required parts and its login address is an HTTPS address on an allowed host.
  bool IsLoginDeepLink(const std::string& deepLink) const;
  std::string ConvertDeepLinkToLogin(std::string deepLink) const;
};

}  // namespace Halvik
