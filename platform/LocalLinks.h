#pragma once

#include "framework/core/engine/StartOptions.h"
#include "services/platform/IAppLinks.h"

namespace Halvik {

// Links come from the option --link and from the console command "device.link".
class LocalLinks : public IAppLinks {
 public:
  std::string LaunchUrl() const override { return StartOptions::Get("link"); }
};

}  // namespace Halvik
