#pragma once

#include <string>

#include "engine/app/Preferences.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/util/Crypto.h"

namespace Halvik {

// Returns an id that starts with `prefix` and stays the same for this installation.
inline std::string InstallationId(const std::string& prefix) {
  constexpr std::string_view SeedPreference = "local_installation_seed";
  if (!Preferences::Has(SeedPreference)) {
    Preferences::SetText(SeedPreference, Services::Core()->DeviceInfo->DeviceId());
    Preferences::Save();
  }
  return prefix + Crypto::GenerateMd5(prefix + Preferences::GetText(SeedPreference));
}

}  // namespace Halvik
