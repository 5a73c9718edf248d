/*
 * Looks up the game settings through the data provider and reads single switches from them. A
 * missing provider, static data or settings object ends as null here, which IsSettingOn turns into
 * false.
 */
#include "game/shell/utils/GameSettingsAccess.h"

#include "framework/core/FindService.h"
#include "game/config/StaticData.h"
#include "game/model/DataProvider.h"

namespace Zemlo {

StaticGameSettings* FindStaticGameSettings() {
  const auto* provider = FindService<DataProvider>();
  return provider != nullptr && provider->StaticData ? provider->StaticData->GameSettings.get() : nullptr;
}

bool IsSettingOn(LazyObject<bool> StaticGameSettings::* setting) {
  StaticGameSettings* settings = FindStaticGameSettings();
  return settings != nullptr && (settings->*setting).Value();
}

}  // namespace Zemlo
