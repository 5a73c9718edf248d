/*
 * Defines how structured settings are read and turns string settings into lists that are parsed on
 * demand and then kept. Features register extension factories in a shared list, and each
 * StaticGameSettings object creates its own extensions from that list when it is constructed.
 * KeepsScreen combines the parsed panel lists with the device's platform and memory profile.
 */
#include "game/config/settings/StaticGameSettings.h"

#include "framework/core/ServiceLocator.h"

namespace Zemlo {

TYPE(RollMultiplierRequiredEnergySetting, Bridge) {
  // Values are matched by position, so the order of the Member calls is part of the data format:
  // [5,50] gives Multiplier 5 and RequiredEnergy 50.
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
  // Local to the function so that it is created on first use. Registration runs from static
  // objects in other source files, whose initialization order is not defined.
  static std::vector<StaticGameSettings::MakeExtension> extensions;
  return extensions;
}

template <class T>
const std::vector<T>& ReadOnce(std::optional<std::vector<T>>& list, LazyObject<std::string>& text) {
  // Empty text is stored as an empty list without being passed to the JSON parser, so it too is
  // handled only once.
  if (!list) list = text.Value().empty() ? std::vector<T>() : Json::Deserialize<std::vector<T>>(text.Value());
  return *list;
}

const StaticGameSettings::PanelNames& SplitOnce(StaticGameSettings::PanelNames& list, LazyObject<std::string>& text) {
  // Empty text leaves the list as nullopt, which KeepsScreen treats differently from a list
  // without the panel. It is not cached, so the text is looked at again on the next call.
  if (list || text.Value().empty()) return list;
  // Starts with one empty name for the letters to go into. "A;B" fills it with A, adds a second
  // empty name at the semicolon and fills that with B. Spaces are kept as part of a name.
  list.emplace(1);
  for (const char letter : text.Value()) {
    if (letter == ';') {
      list->emplace_back();
    } else {
      list->back() += letter;
    }
  }
  return list;
}

}  // namespace

void StaticGameSettings::Register(MakeExtension make) {
  Registered().push_back(make);
}

StaticGameSettings::StaticGameSettings(std::string groupName) : LazyContainer(std::move(groupName)) {
  // Runs once per object, so a factory registered later has no effect on settings that already
  // exist.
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

const StaticGameSettings::PanelNames& StaticGameSettings::KeepScreensAndroid100() {
  return SplitOnce(_keepScreensAndroid100, KeepScreensAndroid100Data);
}
const StaticGameSettings::PanelNames& StaticGameSettings::KeepScreensAndroid50() {
  return SplitOnce(_keepScreensAndroid50, KeepScreensAndroid50Data);
}
const StaticGameSettings::PanelNames& StaticGameSettings::KeepScreensIos100() {
  return SplitOnce(_keepScreensIos100, KeepScreensIos100Data);
}
const StaticGameSettings::PanelNames& StaticGameSettings::KeepScreensIos50() {
  return SplitOnce(_keepScreensIos50, KeepScreensIos50Data);
}

bool StaticGameSettings::KeepsScreen(std::string_view panelName) {
  // Without a list every panel is kept; with one, only exact, case-sensitive matches are.
  const auto keeps = [&](const PanelNames& names) { return !names || std::ranges::count(*names, panelName) > 0; };
  const bool hasLittleMemory = DeviceInfo::PerformanceProfile().GetMemoryProfile() == DeviceMemory::Low;
  switch (DeviceInfo::Platform()) {
    case Platform::Android:
      return keeps(hasLittleMemory ? KeepScreensAndroid50() : KeepScreensAndroid100());
    case Platform::IOS:
      return keeps(hasLittleMemory ? KeepScreensIos50() : KeepScreensIos100());
    default:
      Services::Log()->Warning("unsupported platform to keep screen", {NameOf(DeviceInfo::Platform())});
      return false;
  }
}

}  // namespace Zemlo
