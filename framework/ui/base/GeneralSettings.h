#pragma once

#include <memory>
#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik {

// What a product tells the framework: <content>/settings/Halvik/GeneralSettings.json.
struct GeneralSettings {
  std::string SupportMail;
  std::string SupportTopicFormat = "{0} - SUPPORT";

  // None, and an error, when there is no such file.
  static std::shared_ptr<GeneralSettings> Get();
};

}  // namespace Halvik
