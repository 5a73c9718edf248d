#pragma once

#include "game/config/settings/StaticGameSettings.h"

namespace Zemlo {

// Returns the server-controlled settings, or null if there is no static data.
StaticGameSettings* FindStaticGameSettings();
// Returns false if there is no static data: IsSettingOn(&StaticGameSettings::AccountDeletionEnabled).
bool IsSettingOn(LazyObject<bool> StaticGameSettings::* setting);

// Returns 0 if there is no static data: SettingValue(&StaticGameSettings::DiceRollCooldown).
template <class T>
T SettingValue(LazyObject<T> StaticGameSettings::* setting) {
  StaticGameSettings* settings = FindStaticGameSettings();
  return settings == nullptr ? T() : (settings->*setting).Value();
}

}  // namespace Zemlo
