#pragma once

#include <functional>
#include <string>

#include "engine/base/Namespaces.h"

namespace Engine {

// Hands links to the programs of the device: a browser, the mail.
class SystemLinks {
 public:
  // Only addresses of the web and of mail, as texts that players write hold links too. False for all else.
  static bool Open(const std::string& url);

  using Opener = std::function<void(const std::string& url)>;
  // A window brings one along. None: links are only told on the console.
  static void SetOpener(Opener opener);
};

}  // namespace Engine
