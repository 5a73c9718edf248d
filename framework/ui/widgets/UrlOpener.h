#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Component.h"

namespace Halvik {

// Opens a URL stored as a localized text, so that the server can change it.
class UrlOpener : public Component {
 public:
  void OpenUrl();
  static bool IsValidUrl(std::string_view path);  // true for an absolute web URL

 private:
  friend struct UrlOpenerType;

  std::string _urlTag;
  std::string _urlDefault;
};

}  // namespace Halvik
