/*
 * Connects boss battles to the general battle logic: it supplies their queries, their order, their
 * state and their home slot. While enabled, the module is registered as a service, through which
 * chat and other code can find it. Most answers come from the BossEventActions created for a
 * battle, compared with the current time. Claiming skirmish energy is the one operation here that
 * sends a request and changes the player's data.
 */
#include "game/events/boss/logic/BossEventBattleLogicModule.h"

#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/events/boss/BossEventPanelType.h"
#include "game/events/boss/home/BossEventSlot.h"
#include "game/events/boss/logic/BossEventActions.h"
#include "game/events/boss/logic/BossEventRequests.h"
#include "game/events/boss/model/BossEventDataProvider.h"
#include "game/flow/Actions.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/shell/contracts/configs/BattlePanelConfig.h"

namespace Zemlo {

TYPE(BossEventBattleLogicModule, BattleLogicModule) {
  Field("_homeSlot", &BossEventBattleLogicModule::_homeSlot).Optional();
}

BossEventActions* BossActionsOf(const std::shared_ptr<Battle>& battle) {
  return battle ? battle->GetActions<BossEventActions>() : nullptr;
}

void BossEventBattleLogicModule::OnEnable() {
  // There is nothing to register with until the services are initialized.
  if (Services::Initialized()) Services::Core()->AddSceneService<BossEventBattleLogicModule>(this);
}
void BossEventBattleLogicModule::OnDisable() {
  GameServices::RemoveService<BossEventBattleLogicModule>(this);
}

std::unique_ptr<BattleActionsBase> BossEventBattleLogicModule::GetBattleAction(Battle& battle) const {
  return std::make_unique<BossEventActions>(battle);
}

BattleLogicModule::BattleList BossEventBattleLogicModule::GetBattlesOrder(std::int64_t /*guildId*/, std::int64_t now,
                                                                          bool includeFinished) const {
  BattleList order = GetActive(now);
  const BattleList finished = includeFinished ? GetFinished(now) : BattleList();
  // All active battles come first, followed by at most one finished battle, the first in the list.
  if (!finished.empty()) order.push_back(finished.front());
  return order;
}

std::optional<std::int64_t> BossEventBattleLogicModule::GetBossEventIdForChatTab(std::int64_t now) const {
  constexpr std::int64_t SecondsAfterEnd = 3600;
  // The battle is looked up as of one hour ago, so that its chat can outlast its end. At 12000 the
  // question is asked for 8400, when a battle that ended at 10000 was still running.
  const BattlePtr battle = GetCurrentBattle(0, now - SecondsAfterEnd);
  return battle ? std::optional(battle->Id) : std::nullopt;
}

void BossEventBattleLogicModule::OpenBattlePanel(const BattlePtr& battle, std::int32_t /*lineIndex*/) const {
  BattleLogicModule::OpenBattlePanel(BossEventPanelType::BossEventBattle,
                                     std::make_shared<BattlePanelConfig>(battle ? battle->Id : 0, 0));
}

Component* BossEventBattleLogicModule::GetHomeBattleSlot() const {
  // The field is optional, so a missing slot is logged and left to the caller to handle.
  if (!_homeSlot) Services::Log()->Warning("missing home slot for: BossEventBattleLogicModule");
  return _homeSlot.Get();
}

void BossEventBattleLogicModule::SetupHomeBattle(const BattlePtr& battle, Component& slot) const {
  auto* bossSlot = slot.Host().GetComponent<BossEventSlot>();
  // A slot of another kind is left as it is. A null battle is fine here: the slot then gets the
  // timer end 0, which starts no timer.
  if (bossSlot == nullptr) return;
  BattleActionsBase* queries = battle ? battle->Actions() : nullptr;
  bossSlot->Setup(BossEventDataProvider::EventOf(battle), battle, queries == nullptr ? 0 : queries->GetEndTimestamp());
}

std::vector<Halvik::PanelType> BossEventBattleLogicModule::GetPanelsToPreload() const {
  // Without any boss event there is no reason to load the panel in advance.
  if (GetBossEventsOrder(GameServices::GetCurrentTimestamp()).empty()) return {};
  return {BossEventPanelType::BossEventBattle};
}

std::int32_t BossEventBattleLogicModule::GetBattleState(const BattlePtr& battle) const {
  BattleActionsBase* queries = battle ? battle->Actions() : nullptr;
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  BossBattleState state = BossBattleState::Ongoing;
  // Skirmish is tested before the other times because it is a part of the running battle and would
  // otherwise be reported as Ongoing. With a start at 1000 and an end at 10000, the state is
  // Upcoming at 500, Ongoing at 5000, Skirmish at 8200 and Finished at 10000.
  if (queries == nullptr) {
    state = BossBattleState::Upcoming;
  } else if (queries->IsSkirmishModeActive(now)) {
    state = BossBattleState::Skirmish;
  } else if (now < queries->GetStartTimestamp()) {
    state = BossBattleState::Upcoming;
  } else if (queries->GetEndTimestamp() <= now) {
    state = BossBattleState::Finished;
  }
  return static_cast<std::int32_t>(state);
}

void BossEventBattleLogicModule::ClaimSkirmishEnergy(std::function<void(ServerAnswer)> onFinish) const {
  const auto answer = SendRequest<Messages::BossEventClaimSkirmishEnergyMessage>();
  const auto player = Live().Player;
  if (player && player->BossEventEnergySkirmishCanBeClaimed.IsSent()) {
    // The amount is remembered before it is set to 0, because ShowUntilAnswered needs the old
    // value. The player thus sees the energy as claimed without waiting for the server.
    const std::int32_t claimable = player->BossEventEnergySkirmishCanBeClaimed.Value();
    player->BossEventEnergySkirmishCanBeClaimed.Update(0);
    ShowUntilAnswered(answer, player, &Player::BossEventEnergySkirmishCanBeClaimed, claimable);
  }
  // Attached on both paths, so the caller hears about the answer even if there was no amount to
  // change locally.
  AttachCallback(answer, std::move(onFinish));
}

BattleLogicModule::RollSettings BossEventBattleLogicModule::GetRollSettings(const BattlePtr&) const {
  // The settings are the same for all boss battles, so the battle is ignored.
  return GameServices::StaticData()->GameSettings->RollMulReqEnergyRush.Value();
}

}  // namespace Zemlo
