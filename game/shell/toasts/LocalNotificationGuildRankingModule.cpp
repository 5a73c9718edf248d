/*
 * Keeps a snapshot of the player's guild, level, ranking place and tutorial status, and compares
 * it with the live data on each update. Guild events refresh the snapshot silently, while the
 * opening of the level-up panel may enqueue the ranking panel with the old and the new place. A
 * refresh that notices a higher level first leaves the old place in the snapshot, so that the
 * level-up panel can still compare with it. The console command bypasses all this and queues a
 * toast with two given places.
 */
#include <limits>

#include "engine/base/Command.h"
#include "framework/core/IEventListener.h"
#include "game/flow/Game.h"
#include "game/flow/GameServices.h"
#include "game/model/battle/BattleMove.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/Player.h"
#include "game/shell/contracts/configs/GuildRankingPositionChangedPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/toasts/LocalNotificationModule.h"

namespace Zemlo {

// Follows the player's place in the guild's level ranking. A change that came with a level-up is shown in a panel of
// its own, so this module queues no toasts.
class LocalNotificationGuildRankingModule : public LocalNotificationModule, public IEventListener<Guilds> {
 public:
  // For the console.
  static Ref<LocalNotificationGuildRankingModule>& Running() {
    static Ref<LocalNotificationGuildRankingModule> running;
    return running;
  }

  void OnEvent(Guilds&) override {
    if (!IsAnyTutorialActive()) UpdateGuildRankingPosition(false);
  }
  void ClearCache() override { _guildId.reset(); }  // the next player may be another one

 protected:
  void Awake() override;
  bool ShouldQueueNotification(const Gift&) override { return false; }

 private:
  void OnPanelOpened(GamePanelBase& panel);
  static std::int32_t PositionOf(const Player& player, const Guild& guild);
  void UpdateGuildRankingPosition(bool show);
  static void ShowGuildRankingPositionChangedNotification(std::int32_t oldPosition, std::int32_t newPosition,
                                                          bool isPromotedFromTutorial);

  std::optional<std::int64_t> _guildId;
  std::int32_t _level = 0;
  std::int32_t _playerPosition = 0;  // from 1; 0 if the player is not in the list
  bool _isTutorialPlayer = false;
};

TYPE(LocalNotificationGuildRankingModule, LocalNotificationModule) {}

void LocalNotificationGuildRankingModule::Awake() {
  Running() = this;
  GameServices::Subscribe<Guilds>(this);
  if (PanelsManager* panels = PanelsManager::Instance()) {
    panels->PanelOpenedEvent().Subscribe(this, &LocalNotificationGuildRankingModule::OnPanelOpened);
  }
  // If the guild is already known, this takes the first snapshot, so that a later level-up has an
  // old place to compare with.
  UpdateGuildRankingPosition(false);
}

void LocalNotificationGuildRankingModule::OnPanelOpened(GamePanelBase& panel) {
  if (panel.Type() == PanelType::LevelUp) UpdateGuildRankingPosition(true);
}

// The member list learns of the player's own new level later than the player's data.
std::int32_t LocalNotificationGuildRankingModule::PositionOf(const Player& player, const Guild& guild) {
  if (!guild.Members) return 0;
  GuildMembers::List members = guild.Members->GetMembers(false);
  const auto rank = [&](const GuildMembers::Member& member) {
    const bool isOwn = member->Id == player.GetId();
    const bool isKnown = isOwn ? player.Level.IsSent() : member->Level.IsSent();
    const std::int32_t level = isOwn ? player.Level.Value() : member->Level.Value();
    // Negated levels put the highest first, and members whose level has not been sent go last:
    // levels 12, 9 and unsent rank as -12, -9 and the maximum.
    return isKnown ? -level : std::numeric_limits<std::int32_t>::max();
  };
  // The sort is stable, so members of equal level keep the order that the list gave them.
  std::ranges::stable_sort(members, {}, rank);
  const auto own = std::ranges::find(members, player.GetId(), &GuildMember::Id);
  return own == members.end() ? 0 : static_cast<std::int32_t>(own - members.begin()) + 1;
}

void LocalNotificationGuildRankingModule::UpdateGuildRankingPosition(bool show) {
  const auto guild = FindMyGuild();
  if (!guild) return;
  const auto& player = Live().Player;
  const bool isTutorialPlayer = player->IsTutorialUser.Value();
  // The new level is stored at once, so the branch that waits for the level-up panel has to put
  // the old one back.
  const std::int32_t levelBefore = std::exchange(_level, player->Level.Value());
  // Places in two different guilds cannot be compared, so a change of guild shows nothing.
  if (_guildId && *_guildId != guild->Id) {
    _guildId = guild->Id;
    _isTutorialPlayer = isTutorialPlayer;
    return;
  }
  // Say the snapshot holds level 7 and place 6. A refresh that sees level 8 leaves both as they
  // were, and so do further ones, until the panel opens, finds place 4 and announces 6 to 4.
  // Without the reset of the level, the second refresh would already overwrite place 6.
  if (_guildId && !show && !_isTutorialPlayer && _level > levelBefore) {
    _level = levelBefore;  // the level-up panel, which opens soon, compares with the old place
    return;
  }
  const std::int32_t position = PositionOf(*player, *guild);
  const bool isPromoted = _isTutorialPlayer && !isTutorialPlayer;
  // Without a stored guild this is the first look at the ranking, so the values are only recorded.
  // The end of the tutorial status is news even if the place is the same.
  if (_guildId && show && (position != _playerPosition || isPromoted)) {
    ShowGuildRankingPositionChangedNotification(_playerPosition, position, isPromoted);
  }
  _guildId = guild->Id;
  // The place is stored even if a tutorial has suppressed the popup, so that change is not
  // announced later.
  _playerPosition = position;
  _isTutorialPlayer = isTutorialPlayer;
}

void LocalNotificationGuildRankingModule::ShowGuildRankingPositionChangedNotification(std::int32_t oldPosition,
                                                                                      std::int32_t newPosition,
                                                                                      bool isPromotedFromTutorial) {
  if (IsAnyTutorialActive() && !isPromotedFromTutorial) return;
  if (const auto& move = Live().BattleMove) move->ChangedGuildRankingPosition = true;
  PanelsManager::EnqueuePopup(
      PanelType::GuildRankingPositionChangedPanel,
      std::make_shared<GuildRankingPositionChangedPanelConfig>(oldPosition, newPosition, isPromotedFromTutorial), -1);
}

COMMANDS("toast.") {
  Command("guild_ranking",
          +[](std::int32_t from, std::int32_t to) {
            // Until a module has awoken there is none to queue the toast, and the command does
            // nothing. The module's snapshot is left alone.
            if (const auto& module = LocalNotificationGuildRankingModule::Running()) {
              module->QueueNotification(std::make_shared<NotificationSlotGuildRankingPositionChangedConfig>(from, to),
                                        1);
            }
          },
          "shows a new place in the guild's ranking", {"from", "to"});
}

}  // namespace Zemlo
