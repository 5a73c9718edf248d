/*
 * Binds the chat tab index to its serialized name and loads the settings asset from a fixed
 * resource path on every call to Get, without keeping a copy here.
 */
#include "game/cards/core/logic/CollectiblesSettings.h"

#include "engine/app/Resources.h"
#include "engine/base/Type.h"
#include "framework/core/Services.h"

namespace Zemlo {

TYPE(CollectiblesSettings, void) {
  Member("ChatTabIndex", &CollectiblesSettings::ChatTabIndex);
}

std::shared_ptr<const CollectiblesSettings> CollectiblesSettings::Get() {
  constexpr std::string_view Path = "Halvik/CollectiblesSettings";
  auto settings = Resources::Load<CollectiblesSettings>(Path);
  if (!settings) Services::Log()->Error("cannot get assets settings from: " + std::string(Path));
  return settings;
}

}  // namespace Zemlo
