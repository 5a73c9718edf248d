#pragma once

#include <functional>
#include <string>

#include "engine/base/Namespaces.h"

namespace Engine {

// Opens links in the system browser or mail client.
class SystemLinks {
 public:
  // Opens only web and mail URLs, because links can come from player-written text. Returns false for any other URL.
  static bool Open(const std::string& url);

  static bool HasOpener();
  // Tells the player a link that is meant for others, with its query. Does nothing if there is no fallback.
  static void Show(const std::string& url);

  using Opener = std::function<void(const std::string& url)>;
  // Set by the window, if the system has a browser.
  static void SetOpener(Opener opener);
  // Called with a link that the player reads instead: one from Open without its query, which may hold a token.
  static void SetFallback(Opener fallback);
};

}  // namespace Engine
