/*
 * Shows one guild in a list and leads the player from there to joining it. Setup writes the guild
 * into the widgets and its id into _guildId, from which Join and JoinImmediately read it back
 * later. JoinImmediately checks the requirements and goes on to ShowGuildJoin, which falls back to
 * JoinGuild if the panel can't be shown. The tooltips share one callback, which tells the list
 * that one of them has changed.
 */
#include "game/guilds/panels/find/GuildSlot.h"

#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "engine/ui/layout/LayoutElement.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/flow/AnalyticsActions.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/model/session/Setup.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/binding/GuildProperties.h"
#include "game/shell/contracts/configs/GuildJoinPanelConfig.h"
#include "game/shell/contracts/configs/GuildPreviewPanelConfig.h"
#include "game/shell/guilds/GuildRequirements.h"
#include "game/shell/guilds/GuildWidgets.h"
#include "game/shell/identity/CountryFlags.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// The code tests the fields marked Optional before it uses them, or passes them to SetStateSafe.
// It uses the others without a test, so a template must fill them.
TYPE(GuildSlot, Component) {
  Field("_name", &GuildSlot::_name);
  Field("_counter", &GuildSlot::_counter);
  Field("_power", &GuildSlot::_power);
  Field("_isMyGuild", &GuildSlot::_isMyGuild);
  Field("_guildBanner", &GuildSlot::_guildBanner);
  Field("_countryFlag", &GuildSlot::_countryFlag);
  Field("_maxDescriptionLayoutHeight", &GuildSlot::_maxDescriptionLayoutHeight);
  Field("_description", &GuildSlot::_description);
  Field("_descriptionSpaceSwitch", &GuildSlot::_descriptionSpaceSwitch).Optional();
  Field("_descriptionLayout", &GuildSlot::_descriptionLayout);
  Field("_powerTooltip", &GuildSlot::_powerTooltip).Optional();
  Field("_membersTooltip", &GuildSlot::_membersTooltip).Optional();
  Field("_levelTooltip", &GuildSlot::_levelTooltip).Optional();
  Field("_guildType", &GuildSlot::_guildType);
  Field("_membersFromMyCountryCount", &GuildSlot::_membersFromMyCountryCount);
  Field("_myCountryFlag", &GuildSlot::_myCountryFlag);
  Field("_divisionIcon", &GuildSlot::_divisionIcon).Optional();
  Field("_membersVisibilitySwitch", &GuildSlot::_membersVisibilitySwitch).Optional();
  Field("_requiredLevel", &GuildSlot::_requiredLevel).Optional();
  Field("_guildId", &GuildSlot::_guildId);
  Handler("ShowPowerTooltip", &GuildSlot::ShowPowerTooltip);
  Handler("ShowMembersTooltip", &GuildSlot::ShowMembersTooltip);
  Handler("ShowLevelTooltip", &GuildSlot::ShowLevelTooltip);
  Handler("Join", &GuildSlot::Join);
  Handler("JoinImmediately", &GuildSlot::JoinImmediately);
}
// Refers to the field by the name given in the TYPE block, so rename both together.
static const SwitchStates guildSlotGuildType(typeid(GuildSlot), "_guildType", StatesOf<GuildType>());

void ShowGuildJoin(std::int64_t guildId, std::optional<std::int64_t> invitationId) {
  if (!PanelsManager::Show(PanelType::GuildJoin, std::make_shared<GuildJoinPanelConfig>(guildId, invitationId)))
    JoinGuild(guildId, invitationId);
}

void JoinGuild(std::int64_t guildId, std::optional<std::int64_t> invitationId) {
  GameServices::Game()->GuildActions->JoinGuild(guildId, invitationId, IsAnyTutorialActive(), [](bool isSuccess) {
    // Looked up when the answer arrives, since the manager may be gone by then. After a failed
    // join, nothing happens here.
    PanelsManager* panels = PanelsManager::Instance();
    if (isSuccess && panels != nullptr) panels->AfterJoinedGuild();
  });
}

std::int32_t MaxGuildSize() {
  const auto& setup = Live().Setup;
  return setup ? setup->GuildMembersCount.Value() : 0;
}

std::string MyCountryCode() {
  const auto& player = Live().Player;
  return player ? player->CountryCode.Value() : "";
}

// Can run again on the same slot, so it sets each widget even when `info` is null. The slot then
// shows an empty name and zeros, and the id 0 makes both ways of joining do nothing.
void GuildSlot::Setup(const std::shared_ptr<Guild>& info, bool isMyGuild, std::int32_t maxGuildSize,
                      Action onTooltipStateChanged) {
  _maxGuildSize = maxGuildSize;
  _onTooltipStateChanged = std::move(onTooltipStateChanged);
  const std::int64_t id = info ? info->Id : 0;
  const std::int32_t members = info ? info->MembersCount() : 0;
  _guildId->SetValue(id);
  _name->SetText(info ? info->Name.Value() : "");
  _counter->SetText(members, maxGuildSize);
  _power->SetText(info ? info->Power.Value() : 0);
  _isMyGuild->SetState(isMyGuild);
  _guildBanner->Setup(id, /*showCap=*/true, /*joinEnabled=*/false);
  _countryFlag->Setup(info.get());
  if (_divisionIcon) _divisionIcon->LoadAssetAsync(DivisionIconOf(info.get()));
  // At least 1, so a guild with a level of 0 shows 1, as does a null `info`.
  if (_requiredLevel) _requiredLevel->SetText(std::max(info ? info->ReqLevel.Value() : 0, 1));

  // With a limit of 50, a guild of 49 shows its own type and a guild of 50 shows as closed. With a
  // limit of 0, no guild has room.
  const bool hasRoom = members < maxGuildSize;
  const GuildType openType = info ? info->GuildType() : GuildType::Open;
  _guildType->SetState(hasRoom ? openType : GuildType::Close);

  _membersFromMyCountryCount->SetText(info ? info->MembersFromMyCountryCount.Value() : 0);
  CountryFlags::Show(_myCountryFlag, MyCountryCode());
  const Root& root = Live();
  // Until the server sends the setting, the members count as visible.
  SetStateSafe(_membersVisibilitySwitch,
               !root.GuildMembersCountVisibility.IsSent() || root.GuildMembersCountVisibility.Value());
  ShowDescription(info ? info->Description.Value() : "");
  // Closes a tooltip left open for the slot's former guild, without running the callback stored
  // above.
  ChangeTooltipsVisibility(false, /*notify=*/false);
}

// The text must be set before ResizeDescription, which reads it back from the label.
void GuildSlot::ShowDescription(const std::string& description) {
  _description->SetText(description);
  SetStateSafe(_descriptionSpaceSwitch, !description.empty());
  ResizeDescription();
}

// The text's height depends on its width, which is known after the layout.
void GuildSlot::OnEnable() {
  ResizeDescription();
  StartSequence(ResizeDescriptionAfterLayout());
}

// Waits one frame for the layout to give the label a width, and then measures again.
Sequence GuildSlot::ResizeDescriptionAfterLayout() {
  co_await NextFrame();
  ResizeDescription();
}

// Fits the layout to the text, up to the maximum. With the default of 39.61, a text 20 high gets
// 20, and one 60 high gets 39.61. An empty text takes no space.
void GuildSlot::ResizeDescription() {
  if (_description->Text().empty()) {
    _descriptionLayout->SetPreferredHeight(0);
    return;
  }
  _descriptionLayout->SetPreferredHeight(_maxDescriptionLayoutHeight);
  const float width = _description->Host().Rect().Size().X;
  // Before the first layout there is no width to measure with, so the maximum set above stays
  // until the next call.
  if (width <= 0) return;
  _descriptionLayout->SetPreferredHeight(std::min(_description->PreferredSize(width).Y, _maxDescriptionLayoutHeight));
}

bool GuildSlot::IsAnyTooltipActive() const {
  return std::ranges::any_of(std::array{_powerTooltip, _membersTooltip, _levelTooltip},
                             [](const Ref<MultiSwitch>& tooltip) { return tooltip && tooltip->State() > 0; });
}

// Opens one tooltip and closes the others, or closes it if it was open. With the power tooltip
// open, a tap on the members one closes the first, opens the second and runs the callback once.
void GuildSlot::ToggleTooltip(const Ref<MultiSwitch>& tooltip) {
  if (!tooltip) return;
  // Must be read before all tooltips are closed. Otherwise an open one would seem closed here and
  // open again.
  const bool isShown = tooltip->State() > 0;
  ChangeTooltipsVisibility(false, /*notify=*/false);
  tooltip->SetState(!isShown);
  if (_onTooltipStateChanged) _onTooltipStateChanged();
}

// With `isVisible` true this opens all three at once; ToggleTooltip is what keeps them to one at a
// time.
void GuildSlot::ChangeTooltipsVisibility(bool isVisible, bool notify) {
  for (const auto& tooltip : {_powerTooltip, _membersTooltip, _levelTooltip}) SetStateSafe(tooltip, isVisible);
  if (notify && _onTooltipStateChanged) _onTooltipStateChanged();
}

void GuildSlot::Join() {
  const std::int64_t id = _guildId->Value();
  if (id == 0) return;
  // During a tutorial the preview asks for no confirmation.
  PanelsManager::Show(PanelType::GuildPreview,
                      std::make_shared<GuildPreviewPanelConfig>(id, /*joinEnabled=*/true, /*showCap=*/true,
                                                                /*showConfirmationPopup=*/!IsAnyTutorialActive()));
}

void GuildSlot::JoinImmediately() {
  const std::int64_t id = _guildId->Value();
  if (id == 0) return;
  const bool isSearching = PanelsManager::IsPanelShowed(PanelType::GuildSearch);
  // Checks against the limit from the last Setup. An empty result means that nothing stands in the
  // way; any other text goes to analytics as the reason for the failure.
  const std::string problem = CheckGuildChange(isSearching, id, _maxGuildSize, /*apply=*/false);
  if (problem.empty()) {
    ShowGuildJoin(id);
  } else {
    GameServices::Game()->AnalyticsActions->SendBiGuildJoinFailMessage(id, /*apply=*/false, IsAnyTutorialActive(),
                                                                       problem, {});
  }
}

}  // namespace Zemlo
