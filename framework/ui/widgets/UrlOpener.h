#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Component.h"

namespace Halvik {

// Opens a page whose address is a text of the game, so that the server can change it.
class UrlOpener : public Component {
 public:
  void OpenUrl();
  static bool IsValidUrl(std::string_view path);  // a whole address of the web

 private:
  friend struct UrlOpenerType;

  std::string _urlTag;
  std::string _urlDefault;
};

}  // namespace Halvik
