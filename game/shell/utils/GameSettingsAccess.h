#pragma once

#include "game/config/settings/StaticGameSettings.h"

namespace Zemlo {

// Returns the server-controlled settings, or null if there is no static data.
StaticGameSettings* FindStaticGameSettings();
// Returns false if there is no static data: IsSettingOn(&StaticGameSettings::AccountDeletionEnabled).
bool IsSettingOn(LazyObject<bool> StaticGameSettings::* setting);

}  // namespace Zemlo
