#pragma once

#include <string>

#include "framework/core/ICustomService.h"
#include "framework/core/WeakEvent.h"

namespace Halvik {

// The links that the operating system hands to the app.
class IAppLinks : public ICustomService {
 public:
  virtual std::string LaunchUrl() const = 0;  // empty after a normal launch

  WeakEvent<std::string> Activated;  // a link was opened while the app was running
};

// Removes the query and the fragment, which may contain a token.
inline std::string LinkForLog(const std::string& url) {
  return url.substr(0, url.find_first_of("?#"));
}

}  // namespace Halvik
