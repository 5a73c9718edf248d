/*
 * Fills the ranking of a boss battle from the model and keeps it current. OnSetup requests the
 * battle and the players' profiles, then draws at once from what the model already holds; battle
 * log events draw it again later. Refresh hands each fighter to a row and the player's own fighter
 * also to _mySlot, which tracks that row through _follower. A row remembers its fighter, so it can
 * look up the guild again on its own when player or guild data changes.
 */
#include "game/events/boss/panels/BossEventRankingPanel.h"

#include "engine/ui/graphic/Label.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/layout/FollowTransformWithinRect.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/events/boss/BossEventPanelType.h"
#include "game/events/boss/logic/BossEventActions.h"
#include "game/events/boss/logic/BossEventBattleLogicModule.h"
#include "game/events/boss/logic/BossEventRequests.h"
#include "game/events/boss/model/BossEventDataProvider.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/battle/BattleActions.h"
#include "game/flow/utils/EventThrottler.h"
#include "game/model/Root.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/shell/contracts/configs/BattlePanelConfig.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/panels/PanelsManager.h"
#include "parts/view/tooltips/TooltipsManager.h"

namespace Zemlo {

TYPE(BossEventRankingPanel, GamePanel) {
  Field("_slots", &BossEventRankingPanel::_slots).ListOf<BossEventRankingSlot>();
  Field("_mySlot", &BossEventRankingPanel::_mySlot);
  Field("_follower", &BossEventRankingPanel::_follower);
  Field("_name", &BossEventRankingPanel::_name);
  Field("_banner", &BossEventRankingPanel::_banner);
  Field("_timer", &BossEventRankingPanel::_timer);
  Handler("EnterBattle", &BossEventRankingPanel::EnterBattle);
}
TYPE(BossEventRankingSlot, Component) {
  Field("_myHero", &BossEventRankingSlot::_myHero);
  Field("_avatar", &BossEventRankingSlot::_avatar);
  Field("_name", &BossEventRankingSlot::_name);
  Field("_guildBanner", &BossEventRankingSlot::_guildBanner);
  Field("_place", &BossEventRankingSlot::_place);
  Field("_placeLabel", &BossEventRankingSlot::_placeLabel);
  Field("_score", &BossEventRankingSlot::_score);
  Field("_tooltipPlace", &BossEventRankingSlot::_tooltipPlace);
  Field("_lastRewardShownPlace", &BossEventRankingSlot::_lastRewardShownPlace);
  Handler("OpenTooltip", &BossEventRankingSlot::OpenTooltip);
}

// --- The panel

void BossEventRankingPanel::OnSetup(const Config& config, int) {
  _battleId = config.BossEventId;
  LoadBattle();
  Refresh();
}

void BossEventRankingPanel::LoadBattle() {
  if (_battleId > 0) GameServices::Game()->BattleActions->GetBattle(_battleId, false, false, {});
  SendRequest<Messages::GetBossEventPlayersProfileMessage>(_battleId);
}

void BossEventRankingPanel::RequestRefreshedData() {
  LoadBattle();
}

void BossEventRankingPanel::OnEvent(BattleLog&) {
  // Several battle log events in one frame lead to one redraw. The callback may run later than the
  // event, so it checks again that the panel is still running.
  EventThrottler::OncePerFrame<BattleLog>(
      [this] {
        if (IsRunning()) Refresh();
      },
      this);
}

void BossEventRankingPanel::Refresh() {
  const auto battle = BossEventDataProvider::FindBattle(_battleId);
  // Battle, event and queries can each be missing before the data arrives. Every use below falls
  // back to 0 or an empty list, so the panel can be drawn early and filled by a later call.
  const auto event = BossEventDataProvider::EventOf(battle);
  BossEventActions* queries = BossActionsOf(battle);
  _timer->SetTimer(GameServices::GetCurrentTimestamp, queries == nullptr ? 0 : queries->GetEndTimestamp());
  _banner->LoadAssetAsync(event ? event->RankingBannerAssetId.Value() : 0);
  _name->ShowTag(ClientStringsExt::GetTag(event ? event->NameTagId.Value() : 0));
  const auto fighters = queries == nullptr ? BossEventActions::FighterList() : queries->GetLineFighters(0, 0);
  const std::int64_t me = MyPlayerId();
  SceneObject* mine = nullptr;
  // The callback writes to the local variable mine by reference, and mine is read right after the
  // call, so the rows have to be set up before RebuildSlots returns.
  _slots->RebuildSlots<BossEventRankingSlot>(static_cast<int>(fighters.size()),
                                             [&](BossEventRankingSlot& slot, int index) {
                                               const auto& fighter = fighters[static_cast<std::size_t>(index)];
                                               slot.Setup(index + 1, fighter);
                                               // An empty entry still gets a row with its place; it
                                               // just cannot be the player's own.
                                               if (!fighter || fighter->Id.Value() != me) return;
                                               mine = &slot.Host();
                                               _mySlot->Setup(index + 1, fighter);
                                             });
  // If the player is not in the list, mine stays null and the follower is switched off, so what an
  // earlier Refresh put into _mySlot is not shown as current.
  _follower->SetTarget(mine);
  _follower->Host().SetActive(mine != nullptr);
}

void BossEventRankingPanel::EnterBattle() {
  PanelsManager::Show(BossEventPanelType::BossEventBattle, std::make_shared<BattlePanelConfig>(_battleId, 0));
}

// --- A player

void BossEventRankingSlot::Setup(std::int32_t place, const std::shared_ptr<FighterLog>& fighter) {
  _fighter = fighter;
  const std::int64_t id = fighter ? fighter->Id.Value() : 0;
  _myHero->SetState(id != 0 && id == MyPlayerId());
  _avatar->Setup(UserAvatarConfig(id, true, true, true, false));
  _name->SetText(fighter ? fighter->Name() : "");
  _placeLabel->SetText(std::to_string(place));
  _score->SetText(fighter ? fighter->Score.Value() : 0);

  // Rewards depend on the place alone, so they are looked up only when a reused row gets another
  // place. _shownPlace starts at 0 and the panel counts places from 1, so the first Setup does the
  // lookup.
  if (std::exchange(_shownPlace, place) != place) SetupRewards(place);
  // The guild belongs to the fighter and not to the place, so it is updated even when the place is
  // unchanged. _fighter must be set by now.
  Refresh();
}

void BossEventRankingSlot::SetupRewards(std::int32_t place) {
  _rewards = BossEventDataProvider::Rewards(place);
  const bool isRewarded = !_rewards.empty() && place <= _lastRewardShownPlace;
  // The first three places get their medal with or without rewards. With a limit of 10, place 7
  // gives 4 if it has rewards and 0 if not, and place 12 gives 0 in both cases.
  _place->SetState(place <= 3 ? place : isRewarded ? 4 : 0);
}

void BossEventRankingSlot::OpenTooltip() {
  // Looks at the rewards only, not at the limit for the place's picture, so a row in state 0 can
  // still open a tooltip.
  if (_rewards.empty()) return;
  FindService<TooltipsManager>()->ItemsTooltipOpener()->OpenTooltipAtCurrentPanel(_tooltipPlace->Rect().WorldPosition(),
                                                                                  _rewards);
}

// Goes from the fighter's id to the player, then to the guild. A missing link ends in id 0 or null
// and hides the banner; it appears in a later call, once both the player and the guild are in the
// model.
void BossEventRankingSlot::Refresh() {
  const Root& root = Live();
  const auto player = GetOrDefault(root.PlayersInfo, _fighter ? _fighter->Id.Value() : 0);
  const std::int64_t guildId = player ? player->GuildId.Value() : 0;
  const bool isKnown = GetOrDefault(root.Guilds, guildId) != nullptr;
  _guildBanner->Host().SetActive(isKnown);
  if (isKnown) _guildBanner->Setup(guildId, /*showCap=*/false, /*joinEnabled=*/false);
}

}  // namespace Zemlo
