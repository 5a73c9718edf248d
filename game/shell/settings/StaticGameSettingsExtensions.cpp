/*
 * Fetches the extension from the current static data on each call, and gives null as long as there
 * is no static data.
 */
#include "game/shell/settings/StaticGameSettingsExtensions.h"

#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

StaticGameSettingsExtensions* StaticGameSettingsExtensions::Find() {
  const StaticData* data = GameServices::StaticData();
  return data ? data->GameSettings->GetExtension<StaticGameSettingsExtensions>() : nullptr;
}

}  // namespace Zemlo
