#include "services/webstore/TarnwickStoreSettings.h"

#include <algorithm>

#include "engine/app/Resources.h"
#include "engine/base/Type.h"
#include "framework/core/util/Regex.h"
#include "framework/core/util/ReplaceAll.h"

namespace Halvik {

TYPE(Substitution, void) {
  Member("Pattern", &Substitution::Pattern);
  Member("Replacement", &Substitution::Replacement);
}

TYPE(TarnwickStoreSettings, void) {
  Member("DeepLinkMustContain", &TarnwickStoreSettings::DeepLinkMustContain);
  Member("Substitutions", &TarnwickStoreSettings::Substitutions);
  Member("AllowedHosts", &TarnwickStoreSettings::AllowedHosts);
}

namespace {

// Returns the host in lower case. Returns an empty string for anything that a browser might read differently, such as
// user names, backslashes and escapes.
std::string PlainHttpsHost(const std::string& url) {
  static const Regex Start(R"(\Ahttps://(?<host>[A-Za-z0-9.-]+)(?:[/?#]|\z))");
  const std::optional<RegexMatch> match = Start.Match(url);
  std::string host(match ? match->FindGroupValue("host") : "");
  std::ranges::transform(host, host.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? c - 'A' + 'a' : c; });
  return host;
}

}  // namespace

std::shared_ptr<const TarnwickStoreSettings> TarnwickStoreSettings::Get() {
  auto settings = Resources::Load<TarnwickStoreSettings>("Halvik/TarnwickStoreSettings");
  return settings ? settings : std::make_shared<TarnwickStoreSettings>();
}

bool TarnwickStoreSettings::IsLoginDeepLink(const std::string& deepLink) const {
  const std::string host = PlainHttpsHost(ConvertDeepLinkToLogin(deepLink));
  const auto isInLink = [&](const std::string& part) { return deepLink.find(part) != std::string::npos; };
  const auto coversHost = [&](const std::string& allowed) {
    return !allowed.empty() && (host == allowed || host.ends_with("." + allowed));
  };
  return std::ranges::all_of(DeepLinkMustContain, isInLink) && std::ranges::any_of(AllowedHosts, coversHost);
}

std::string TarnwickStoreSettings::ConvertDeepLinkToLogin(std::string deepLink) const {
  for (const auto& [pattern, replacement] : Substitutions) deepLink = ReplaceAll(deepLink, pattern, replacement);
  return deepLink;
}

}  // namespace Halvik
