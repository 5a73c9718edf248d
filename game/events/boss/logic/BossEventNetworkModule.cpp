/*
 * Turns boss battle actions into network requests. A roll goes through the shared BattleRollDices
 * with a boss message attached, while energy claims and profile requests go straight to the
 * network client, which is looked up on each call.
 */
#include "game/events/boss/logic/BossEventNetworkModule.h"

#include "framework/core/FindService.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"

namespace Zemlo {

bool BossEventNetworkModule::RollDices(Logic::BattleActions::Roll roll, Answered onSuccess, Done onError) const {
  const Gameplay* game = GameServices::Game();
  if (game == nullptr) return false;
  // The factory keeps its own copy of the roll, because a reference to the parameter would dangle
  // if the message were built after this method returns.
  roll.CreateMoveMessage = [sent = roll] {
    return std::make_shared<Messages::BossEventMoveMessage>(sent.Multiplier, sent.Line, sent.BattleId, sent.ForcedMove,
                                                            sent.IsAuto);
  };
  return game->BattleActions->BattleRollDices(roll, std::move(onSuccess), std::move(onError));
}

void BossEventNetworkModule::ClaimSkirmishEnergy(Answered onFinish) const {
  auto* client = FindService<INetworkClient>();
  // onFinish is not called in this case.
  if (client == nullptr) return;
  const Promise<ServerAnswer> answer = client->Send(Messages::BossEventClaimSkirmishEnergyMessage());
  if (onFinish) answer.Then(std::move(onFinish));
}

void BossEventNetworkModule::GetBossEventPlayersProfile(std::int64_t battleId) const {
  if (auto* client = FindService<INetworkClient>()) client->Send(Messages::GetBossEventPlayersProfileMessage(battleId));
}

}  // namespace Zemlo
