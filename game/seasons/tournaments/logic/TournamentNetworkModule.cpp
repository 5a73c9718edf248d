/*
 * Looks up the network client anew for each request, so no connection is held here. Dice rolls do
 * not go to the client directly but reuse the ordinary battle roll with another move message.
 */
#include "game/seasons/tournaments/logic/TournamentNetworkModule.h"

#include "framework/core/FindService.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"

namespace Zemlo {

void TournamentNetworkModule::GetTournamentBattles() const {
  if (auto* client = FindService<INetworkClient>()) client->Send(GetTournamentBattlesMessage());
}

bool TournamentNetworkModule::RollDices(const Logic::BattleActions::Roll& roll, Answered onSuccess,
                                        Done onError) const {
  const Gameplay* game = GameServices::Game();
  if (game == nullptr) return false;
  // The caller's roll is const, so a copy is changed. Everything but the message factory stays the
  // same, and the factory holds its own copy of the roll, which keeps it valid after this method
  // returns.
  Logic::BattleActions::Roll ofTournament = roll;
  ofTournament.CreateMoveMessage = [roll]() -> std::shared_ptr<LoggedMessage> {
    return std::make_shared<TournamentMoveMessage>(roll.Multiplier, roll.Line, roll.BattleId, roll.ForcedMove,
                                                   roll.IsAuto);
  };
  return game->BattleActions->BattleRollDices(ofTournament, std::move(onSuccess), std::move(onError));
}

Promise<ServerAnswer> TournamentNetworkModule::ClaimSkirmishEnergy(std::int64_t battleId) const {
  auto* client = FindService<INetworkClient>();
  // The default-constructed promise belongs to no request.
  if (client == nullptr) return {};
  return client->Send(Messages::ClaimTournamentSkirmishEnergyMessage(battleId));
}

void TournamentNetworkModule::ClaimObserverReward(std::int64_t battleId) const {
  if (auto* client = FindService<INetworkClient>()) client->Send(ClaimSpectatorRewardMessage(battleId));
}

}  // namespace Zemlo
