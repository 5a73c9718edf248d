#pragma once

#include <memory>
#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik {

// Product settings, loaded from <content>/settings/Halvik/GeneralSettings.json.
struct GeneralSettings {
  std::string SupportMail;
  std::string SupportTopicFormat = "{0} - SUPPORT";

  // Logs an error and returns null if the file is missing.
  static std::shared_ptr<GeneralSettings> Get();
};

}  // namespace Halvik
