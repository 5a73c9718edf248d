/*
 * Translates a tag into a link and opens it, or opens the default link when the tag is empty, no
 * localization service is found, or the translation is missing or not a web URL.
 */
#include "framework/ui/widgets/UrlOpener.h"

#include "engine/app/SystemLinks.h"
#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/core/util/Regex.h"
#include "framework/ui/text/ILocalization.h"

namespace Halvik {

TYPE(UrlOpener, Component) {
  Field("_urlTag", &UrlOpener::_urlTag);
  Field("_urlDefault", &UrlOpener::_urlDefault);
  Handler("OpenUrl", &UrlOpener::OpenUrl);
}

void UrlOpener::OpenUrl() {
  ILocalization* localization = _urlTag.empty() ? nullptr : FindService<ILocalization>();
  if (localization != nullptr) {
    std::string url;
    if (localization->TryTranslate(url, _urlTag) && IsValidUrl(url)) {
      SystemLinks::Open(url);
      return;
    }
    Services::Log()->Warning("Invalid url: " + url + ", using default " + _urlDefault);
  }
  SystemLinks::Open(_urlDefault);
}

bool UrlOpener::IsValidUrl(std::string_view path) {
  static const Regex address("(?i)^https?://[^\\s/?#]+\\S*$");
  return address.Match(path).has_value();
}

}  // namespace Halvik
