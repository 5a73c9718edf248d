/*
 * Shows single facts about a guild, such as its flag, power, division and members online, and
 * answers questions about its division and the transfer window. Most widgets are set up from
 * outside with a guild or an id and accept that there is none. The online counter differs: it
 * keeps the battle and team it was given and polls once a second while enabled. The small classes
 * at the end look up the player's own guild or follow a bound property instead.
 */
#include "game/shell/guilds/GuildWidgets.h"

#include "engine/ui/graphic/Label.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/config/StaticData.h"
#include "game/config/season/Divisions.h"
#include "game/config/season/StaticSeasons.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/DataProvider.h"
#include "game/model/league/Season.h"
#include "game/model/league/TransferWindows.h"
#include "game/shell/binding/GuildProperties.h"
#include "game/shell/contracts/configs/GuildBannerCreatorPanelConfig.h"
#include "game/shell/contracts/configs/GuildPreviewPanelConfig.h"
#include "game/shell/identity/CountryFlags.h"
#include "game/shell/identity/OnlineMarkers.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// The TYPE blocks reach private fields through the friend struct named after the class, here
// GuildCountryFlagType, so both names have to change together.
TYPE(GuildCountryFlag, Component) {
  Field("_image", &GuildCountryFlag::_image);
}
TYPE(GuildPower, Component) {
  Field("_label", &GuildPower::_label);
}
TYPE(GuildMembersOnline, Component) {
  Field("_label", &GuildMembersOnline::_label);
  Field("_anyOnlineSwitch", &GuildMembersOnline::_anyOnlineSwitch).Optional();
}
TYPE(IsJoiningToGuildAvailable, Component) {}

namespace {

// Hides the text by disabling the Label beside the setter, which leaves the scene object active.
// Without a Label nothing happens.
void ShowLabel(const TextSetter& text, bool isShown) {
  if (auto* label = text.Host().GetComponent<Label>()) label->SetEnabled(isShown);
}

}  // namespace

std::uint64_t DivisionIconOf(const Guild* guild) {
  // Static data may be absent, and that gives 0 just as a null guild does.
  const StaticData* data = DataProvider::CurrentStaticData();
  return guild != nullptr && data != nullptr ? data->DivisionSettings->GetIconId(guild->Division.Value()) : 0;
}

std::int32_t DivisionCapOf(const Guild* guild) {
  const StaticData* data = DataProvider::CurrentStaticData();
  return guild != nullptr && data != nullptr ? data->DivisionSettings->GetCap(guild->Division.Value()) : 0;
}

bool IsTransferWindowOpen() {
  const auto windows = SeasonExtensions::GetTransferWindows(Live().Season.get());
  // Missing windows count as closed, and so does a time that falls into none of them.
  return windows && windows->Get(GameServices::GetCurrentTimestamp()).Current != nullptr;
}

void GuildCountryFlag::Setup(const Guild* guild) {
  CountryFlags::Show(_image, guild != nullptr ? guild->Country.Value() : "");
}

void GuildCountryFlag::SetupCountry(std::string_view countryCode) {
  CountryFlags::Show(_image, countryCode);
}

void GuildPower::Setup(const Guild* guild) {
  if (guild != nullptr) {
    SetupAmount(guild->Power.Value());
  } else {
    ShowLabel(*_label, false);
  }
}

void GuildPower::SetupAmount(std::int64_t amount) {
  // The label is switched on again here because an earlier Setup without a guild may have hidden
  // it.
  _label->SetText(amount);
  ShowLabel(*_label, true);
}

void GuildMembersOnline::Setup(std::int64_t battleId, std::int32_t teamNo) {
  _battleId = battleId;
  _teamNo = teamNo;
  // Runs the same restart as enabling does, so a new battle shows at once and not after the next
  // tick.
  OnEnable();
}

void GuildMembersOnline::OnEnable() {
  // Stops the old loop first, so that repeated Setup calls never leave two of them polling.
  StopSequence(_update);
  Refresh();
  // Both numbers have to be positive: Setup(0, 1) hides the label and starts no loop.
  if (_battleId > 0 && _teamNo > 0) _update = StartSequence(UpdateEverySecond());
}

Sequence GuildMembersOnline::UpdateEverySecond() {
  while (true) {
    // Waits before refreshing, because OnEnable has just done so.
    co_await Seconds(1);
    Refresh();
  }
}

void GuildMembersOnline::Refresh() {
  const bool isShown = _battleId > 0 && _teamNo > 0;
  ShowLabel(*_label, isShown);
  if (!isShown) return;
  auto* markers = FindService<OnlineMarkers>();
  // Without the marker service the count is 0, which also turns the switch off.
  const std::int32_t online = markers != nullptr ? markers->BattleOnlineCounter(_battleId, _teamNo) : 0;
  _label->SetText(online);
  SetStateSafe(_anyOnlineSwitch, online > 0);
}

// Shows the division of the player's own guild.
class CurrentGuildDivisionIcon : public RefreshedOn<Component, Season, StaticSeasons, Player, Guilds> {
  friend struct CurrentGuildDivisionIconType;

  // Without a guild the icon id is 0, and that is still passed on to the image.
  void Refresh() override { _icon->LoadAssetAsync(DivisionIconOf(FindMyGuild().get())); }

  Ref<AssetImage> _icon;
};
TYPE(CurrentGuildDivisionIcon, Component) {
  Field("_icon", &CurrentGuildDivisionIcon::_icon);
}

// Opens the player's own guild.
class SwitchToMyGuildPanel : public Component {
  friend struct SwitchToMyGuildPanelType;

  void SwitchPanel() {
    // The guild is looked up at each click, so the button holds no id that could go stale. Without
    // a guild the panel opens with id 0.
    const auto guild = FindMyGuild();
    PanelsManager::Show(PanelType::Guild,
                        std::make_shared<GuildPreviewPanelConfig>(guild ? guild->Id : 0, /*joinEnabled=*/false,
                                                                  /*showCap=*/true, /*showConfirmationPopup=*/false));
  }
};
TYPE(SwitchToMyGuildPanel, Component) {
  Handler("SwitchPanel", &SwitchToMyGuildPanel::SwitchPanel);
}

// On while the banner creator designs the banner of a new guild.
class IsCreatingNewGuildSwitch : public Collectable {
  friend struct IsCreatingNewGuildSwitchType;

  void OnPropertyChanged(Ref<BannerCreatorConfigProperty> property) {
    // A missing property or config turns the switch off.
    const auto config = property ? property->Value() : nullptr;
    SetStateSafe(_switch, config && config->CreateGuildMode);
  }

  Ref<MultiSwitch> _switch;
};
TYPE(IsCreatingNewGuildSwitch, Collectable) {
  Field("_switch", &IsCreatingNewGuildSwitch::_switch);
  Handler("OnPropertyChanged", &IsCreatingNewGuildSwitch::OnPropertyChanged);
}

}  // namespace Zemlo
