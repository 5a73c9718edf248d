#include "game/config/settings/StaticGameSettings.h"

#include "framework/core/ServiceLocator.h"

namespace Zemlo {

TYPE(RollMultiplierRequiredEnergySetting, Bridge) {
  ByPosition();
  Member("multiplier", &RollMultiplierRequiredEnergySetting::Multiplier);
  Member("energy", &RollMultiplierRequiredEnergySetting::RequiredEnergy);
}
TYPE(RollMultiplierRequiredEnergySettingTournament, Bridge) {
  Member("Type", &RollMultiplierRequiredEnergySettingTournament::Type);
  Member("Values", &RollMultiplierRequiredEnergySettingTournament::Values);
}
TYPE(CritGameSettings, Bridge) {
  ByPosition();
  Member("bouncing", &CritGameSettings::Bouncing);
  Member("time", &CritGameSettings::AnimationTime);
  Member("range", &CritGameSettings::WinRange);
}

namespace {

std::vector<StaticGameSettings::MakeExtension>& Registered() {
  static std::vector<StaticGameSettings::MakeExtension> extensions;
  return extensions;
}

template <class T>
const std::vector<T>& ReadOnce(std::optional<std::vector<T>>& list, LazyObject<std::string>& text) {
  if (!list) list = text.Value().empty() ? std::vector<T>() : Json::Deserialize<std::vector<T>>(text.Value());
  return *list;
}

}  // namespace

void StaticGameSettings::Register(MakeExtension make) {
  Registered().push_back(make);
}

StaticGameSettings::StaticGameSettings(std::string groupName) : LazyContainer(std::move(groupName)) {
  for (MakeExtension make : Registered()) AddExtension(make());
}

const std::vector<std::int32_t>& StaticGameSettings::SeasonPassNoEnergyChances() {
  return ReadOnce(_seasonPassNoEnergyChances, SeasonPassNoEnergyChancesData);
}
const std::vector<std::int64_t>& StaticGameSettings::EnergyShopAlertPopupIds() {
  return ReadOnce(_energyShopAlertPopupIds, EnergyShopAlertPopupIdsData);
}
const std::vector<std::int64_t>& StaticGameSettings::FriendsTabEnabledForPlayers() {
  return ReadOnce(_friendsTabEnabledForPlayers, FriendsTabEnabledForPlayersData);
}

LazyObject<std::string>* StaticGameSettings::KeptScreensOfDevice() {
  const bool hasLittleMemory = DeviceInfo::PerformanceProfile().GetMemoryProfile() == DeviceMemory::Low;
  switch (DeviceInfo::Platform()) {
    case Platform::Android:
      return hasLittleMemory ? &KeepScreensAndroid50Data : &KeepScreensAndroid100Data;
    case Platform::IOS:
      return hasLittleMemory ? &KeepScreensIos50Data : &KeepScreensIos100Data;
    default:
      return nullptr;
  }
}

bool StaticGameSettings::KeepsScreen(std::string_view panelName) {
  if (!_keptScreens) {
    LazyObject<std::string>* text = KeptScreensOfDevice();
    if (text == nullptr) {
      Services::Log()->Warning("unsupported platform to keep screen", {NameOf(DeviceInfo::Platform())});
      return false;
    }
    std::string_view names = text->Value();
    if (names.empty()) return true;
    _keptScreens.emplace();
    for (std::size_t end = names.find(';'); end != names.npos; end = names.find(';')) {
      _keptScreens->emplace_back(names.substr(0, end));
      names.remove_prefix(end + 1);
    }
    _keptScreens->emplace_back(names);
  }
  return std::ranges::find(*_keptScreens, panelName) != _keptScreens->end();
}

}  // namespace Zemlo
