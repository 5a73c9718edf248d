/*
 * Registers the settings of a group and clears them together.
 */
#include "framework/core/files/LocalDataSetting.h"

namespace Halvik {

void LocalDataGroup::Add(std::shared_ptr<ILocalDataSetting> setting) {
  auto hasSameTag = [&](const auto& other) { return other->Tag() == setting->Tag(); };
  if (std::ranges::any_of(_settings, hasSameTag)) {
    // A duplicate is logged but still added, so DeleteAll also clears its cached value.
    _logger->Error("creating local data setting with same tag " + setting->Tag());
  }
  _settings.push_back(std::move(setting));
}

void LocalDataGroup::DeleteAll() {
  for (const auto& setting : _settings) setting->Clear();
}

}  // namespace Halvik
