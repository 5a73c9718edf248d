/*
 * Compares the player's current guild with the one they are about to join and starts the join.
 * Setup takes the target guild and an optional invitation from the config, fills both sides from
 * the live model, and works out the division change, the level limit and a possible block on
 * rejoining. Join reads the limit again at the moment of the click and asks for confirmation if
 * the player's level has reached it. Either guild may be unknown, in which case its side is filled
 * with empty values.
 */
#include "engine/ui/graphic/Label.h"
#include "framework/assets/views/AssetImageLoaderHalvik.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/guilds/panels/find/GuildSlot.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/model/guilds/GuildRecruitment.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/contracts/configs/ConfirmPanelConfig.h"
#include "game/shell/contracts/configs/GuildJoinPanelConfig.h"
#include "game/shell/guilds/GuildWidgets.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/GameSettingsAccess.h"

namespace Zemlo {

// The last step before a player changes guilds: the old guild next to the new one.
class GuildJoinPanel : public ListeningTo<GamePanel, GameStateEventData> {
 public:
  using Config = GuildJoinPanelConfig;

  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  void Join();

  // Also frees the input if the join was interrupted.
  void OnEvent(GameStateEventData& event) override {
    if (event.Is<GameStateCritical>()) _blocker->SetState(false);
  }

 private:
  friend struct GuildJoinPanelType;
  // Direction of the move from the current guild to the other one. None also stands for a change
  // that can't be worked out.
  enum class DivisionChange { None, ToBetter, ToLower };

  void ShowRejoinBlock();
  // Returns 0 without a limit.
  static std::int32_t LevelLimitOf(const Guild* guild);
  static std::int32_t ShownDivisionOf(const Guild* guild);

  Ref<Label> _currentGuildName;
  Ref<Label> _otherGuildName;
  Ref<MultiSwitch> _currentGuildBannerSwitch;
  Ref<MultiSwitch> _otherGuildBannerSwitch;
  Ref<Abstracts::GuildBanner> _currentGuildBanner;
  Ref<Abstracts::GuildBanner> _otherGuildBanner;
  Ref<GuildCountryFlag> _currentCountryFlag;
  Ref<GuildCountryFlag> _otherCountryFlag;
  Ref<AssetImageLoaderHalvik> _divisionCurrentIcon;
  Ref<AssetImageLoaderHalvik> _divisionOtherIcon;
  Ref<MultiSwitch> _divisionCurrent;  // take the division's number, or 0
  Ref<MultiSwitch> _divisionOther;
  Ref<MultiSwitch> _divisionChangeSwitch;  // takes a DivisionChange
  Ref<MultiSwitch> _capLimitSwitch;
  Ref<TextSetter> _capLimitText;
  Ref<MultiSwitch> _guildBlockedSwitch;  // on while the player has left the guild only recently
  Ref<GenericTimerBehaviour> _blockedTimer;
  Ref<MultiSwitch> _blocker;

  // 0 when the panel got no usable config, which makes Join do nothing.
  std::int64_t _guildId = 0;
  // Empty when the player joins without an invitation. A value here also lifts the block on
  // rejoining.
  std::optional<std::int64_t> _invitationId;
};

TYPE(GuildJoinPanel, GamePanel) {
  Field("_currentGuildName", &GuildJoinPanel::_currentGuildName);
  Field("_otherGuildName", &GuildJoinPanel::_otherGuildName);
  Field("_currentGuildBannerSwitch", &GuildJoinPanel::_currentGuildBannerSwitch);
  Field("_otherGuildBannerSwitch", &GuildJoinPanel::_otherGuildBannerSwitch);
  Field("_currentGuildBanner", &GuildJoinPanel::_currentGuildBanner);
  Field("_otherGuildBanner", &GuildJoinPanel::_otherGuildBanner);
  Field("_currentCountryFlag", &GuildJoinPanel::_currentCountryFlag);
  Field("_otherCountryFlag", &GuildJoinPanel::_otherCountryFlag);
  Field("_divisionCurrentIcon", &GuildJoinPanel::_divisionCurrentIcon);
  Field("_divisionOtherIcon", &GuildJoinPanel::_divisionOtherIcon);
  Field("_divisionCurrent", &GuildJoinPanel::_divisionCurrent);
  Field("_divisionOther", &GuildJoinPanel::_divisionOther);
  Field("_divisionChangeSwitch", &GuildJoinPanel::_divisionChangeSwitch);
  Field("_capLimitSwitch", &GuildJoinPanel::_capLimitSwitch);
  Field("_capLimitText", &GuildJoinPanel::_capLimitText);
  Field("_guildBlockedSwitch", &GuildJoinPanel::_guildBlockedSwitch);
  Field("_blockedTimer", &GuildJoinPanel::_blockedTimer);
  Field("_blocker", &GuildJoinPanel::_blocker);
  Handler("Join", &GuildJoinPanel::Join);
}

// The cap counts as a limit just while division limits are switched on in the settings, so callers
// can test for 0 and need not know the setting.
std::int32_t GuildJoinPanel::LevelLimitOf(const Guild* guild) {
  return IsSettingOn(&StaticGameSettings::DivisionLimitsEnabled) ? DivisionCapOf(guild) : 0;
}

// Gives 0 for an unknown guild as well as for division icons that are switched off.
std::int32_t GuildJoinPanel::ShownDivisionOf(const Guild* guild) {
  return guild != nullptr && IsSettingOn(&StaticGameSettings::DivisionIconsEnabled) ? guild->Division.Value() : 0;
}

void GuildJoinPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  GamePanel::Setup(config, tabIndex);
  // The cast gives null for a missing config and for one of another type, and both lead to guild
  // id 0 without an invitation.
  const auto* own = dynamic_cast<const Config*>(config.get());
  _guildId = own != nullptr ? own->GuildId : 0;
  _invitationId = own != nullptr ? own->InvitationId : std::nullopt;

  const auto current = FindMyGuild();
  const Root& root = Live();
  _currentGuildName->SetText(current ? current->Name.Value() : "");
  _currentCountryFlag->Setup(current.get());
  // Goes by the guild id in the player's data, not by whether the guild was found. A player in a
  // guild whose details are unknown still counts as having one. The other side does the same with
  // _guildId.
  _currentGuildBannerSwitch->SetState(root.Player && root.Player->GuildId.Value() > 0);
  _currentGuildBanner->Setup(current ? current->Banner.get() : nullptr);
  _divisionCurrentIcon->Setup(DivisionIconOf(current.get()));
  _divisionCurrent->SetState(ShownDivisionOf(current.get()));

  const auto other = FindGuild(_guildId);
  _otherGuildName->SetText(other ? other->Name.Value() : "");
  _otherCountryFlag->Setup(other.get());
  _otherGuildBannerSwitch->SetState(_guildId > 0);
  _otherGuildBanner->Setup(other ? other->Banner.get() : nullptr);
  _divisionOtherIcon->Setup(DivisionIconOf(other.get()));
  _divisionOther->SetState(ShownDivisionOf(other.get()));

  // The text takes the cap without regard to the settings. Whether a limit applies is decided by
  // the switch on the next line, through LevelLimitOf.
  _capLimitText->SetText(DivisionCapOf(other.get()));
  _capLimitSwitch->SetState(LevelLimitOf(other.get()) > 0);
  // Both divisions must have been sent. Otherwise a default value would be compared with a real
  // one and could report a change that does not exist.
  const bool areDivisionsKnown = current && other && current->Division.IsSent() && other->Division.IsSent();
  // A lower number is a better division: from 3 to 1 gives -2 and ToBetter, from 1 to 3 gives 2
  // and ToLower. The subtraction is done in 64 bits, so it can't overflow.
  const std::int64_t change = areDivisionsKnown ? std::int64_t{other->Division.Value()} - current->Division.Value() : 0;
  _divisionChangeSwitch->SetState(change < 0   ? DivisionChange::ToBetter
                                  : change > 0 ? DivisionChange::ToLower
                                               : DivisionChange::None);
  _blocker->SetState(false);
  ShowRejoinBlock();
}

// Shows how long the player has to wait before returning to a guild they left. An invitation lifts
// the block, whether it came with the config or is recorded on the guild, and then the guilds left
// are not looked up at all.
void GuildJoinPanel::ShowRejoinBlock() {
  const Root& root = Live();
  const auto guild = FindGuild(_guildId);
  const bool isInvited = _invitationId || (guild && guild->InvitationExists.Value() > 0);
  const auto left = !isInvited && root.GuildsLeft
                        ? root.GuildsLeft->GetBlockedInfo(_guildId, GameServices::GetCurrentTimestamp())
                        : nullptr;
  _guildBlockedSwitch->SetState(left != nullptr);
  if (left) {
    _blockedTimer->SetTimer(GameServices::GetCurrentTimestamp, left->BlockEndTimestamp(),
                            WhileAlive(this, [this] { _guildBlockedSwitch->SetState(false); }));
  } else {
    // Stops a timer that an earlier Setup may have started for another guild.
    _blockedTimer->StopAndHideTimer();
  }
}

// Joins at once if there is no limit or the level is below it, and asks first otherwise. With a
// limit of 50, level 49 joins directly and level 50 gets the question. An unknown player counts as
// level 0 and is not asked.
void GuildJoinPanel::Join() {
  if (_guildId == 0) return;
  const Root& root = Live();
  const std::int32_t level = root.Player ? root.Player->Level.Value() : 0;
  const std::int32_t limit = LevelLimitOf(FindGuild(_guildId).get());
  if (limit == 0 || level < limit) {
    JoinGuild(_guildId, _invitationId);
    return;
  }
  // The answer comes after Join has returned and the lambda uses this panel, hence the WhileAlive
  // wrapper. A refusal leaves everything as it was.
  const auto onConfirm = WhileAlive(this, [this](bool isConfirmed) {
    if (isConfirmed) JoinGuild(_guildId, _invitationId);
  });
  PanelsManager::Show(PanelType::ConfirmLowerDivisionTransfer,
                      std::make_shared<ConfirmPanelConfig>(onConfirm, "T_JOIN_GUILD_DIVISION_LIMIT_CONFIRM",
                                                           std::vector<TextParameter>{limit}));
}

}  // namespace Zemlo
