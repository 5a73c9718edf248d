/*
 * Describes the product settings to the type system and loads them from the content. No copy is
 * kept here, so each call to Get asks Resources again.
 */
#include "framework/ui/base/GeneralSettings.h"

#include "engine/app/Resources.h"
#include "engine/base/Type.h"
#include "framework/core/Services.h"

namespace Halvik {

TYPE(GeneralSettings, void) {
  Member("SupportMail", &GeneralSettings::SupportMail);
  Member("SupportTopicFormat", &GeneralSettings::SupportTopicFormat);
}

std::shared_ptr<GeneralSettings> GeneralSettings::Get() {
  constexpr std::string_view Path = "Halvik/GeneralSettings";
  auto settings = Resources::Load<GeneralSettings>(Path);
  if (!settings) Services::Log()->Error("cannot get general settings from: " + std::string(Path));
  return settings;
}

}  // namespace Halvik
