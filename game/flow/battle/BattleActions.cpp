/*
 * Sends dice rolls, battle queries and energy claims to the server and hands the outcome to the
 * caller's callbacks. Rolls are first checked against the local data; battle and training rolls
 * then share SendMove, which reports the message id to the battle data handler and verifies that
 * the answer brought a full roll. The list of observed battles in the local data changes together
 * with the observer requests. Calls about the watched battle are passed to the handler and do
 * nothing without one.
 */
#include "game/flow/battle/BattleActions.h"

#include "engine/base/Format.h"
#include "game/flow/Game.h"
#include "game/flow/battle/BattleDataHandler.h"
#include "game/model/Root.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/net/BattleRequests.h"

namespace Zemlo::Logic {

// Rolls.

bool BattleActions::HasEnergy(std::int32_t multiplier) const {
  // The player must exist; both callers check that first.
  const auto& energy = Root().Player->Energy;
  if (energy.Value() >= multiplier) return true;
  // Energy the server has not sent yet is logged as blank, so that it is not mistaken for a real
  // value.
  const std::string current = energy.IsSent() ? std::to_string(energy.Value()) : "";
  Warn("cannot roll, not enough energy", {Format("current: {0}", current), Format("required: {0}", multiplier)});
  return false;
}

// The order matters: the player is checked before HasEnergy reads it. Rolls for an energy offer
// skip the energy check but still need a running line.
bool BattleActions::CanRoll(const Roll& roll) const {
  if (!Root().Player || (!roll.ForEnergyOffer && !HasEnergy(roll.Multiplier))) return false;
  const auto battle = GetOrDefault(Root().BattleLog, roll.BattleId);
  if (!battle || !battle->Actions()) {
    Warn("missing battle", {Format("battle id: {0}", roll.BattleId)});
    return false;
  }
  const std::int64_t end = battle->Actions()->GetLineTimestamps(roll.Line).End;
  const std::int64_t now = Root().ServerTimestamp.GetCurrentTimestamp();
  // The end is exclusive: with an end of 1000, a roll at 999 passes and one at 1000 is refused.
  if (now < end) return true;
  Warn("cannot execute battle move, line finished",
       {Format("current timestamp: {0}", now), Format("line end timestamp: {0}", end)});
  return false;
}

// False means that nothing was sent and neither callback will run. True means only that the move
// was sent.
bool BattleActions::BattleRollDices(const Roll& roll, Answered onSuccess, Done onError) {
  if (!CanRoll(roll)) return false;
  // The factory is optional, and a null message from it also falls back to the standard move.
  std::shared_ptr<NetworkMessage> move = roll.CreateMoveMessage ? roll.CreateMoveMessage() : nullptr;
  if (!move) {
    move = std::make_shared<Messages::BattleMoveMessage>(roll.Multiplier, roll.Line, roll.BattleId, roll.ForcedMove,
                                                         roll.IsAuto);
  }
  SendMove(std::move(move), std::move(onSuccess), std::move(onError));
  return true;
}

bool BattleActions::TrainingRollDices(std::int32_t multiplier, std::int32_t battleNo, std::int32_t stepNo, bool isAuto,
                                      std::int32_t tutorialVersion, Answered onSuccess, Done onError) {
  if (!Root().Player || !HasEnergy(multiplier)) return false;
  SendMove(std::make_shared<Messages::TrainingMoveMessage>(multiplier, battleNo, stepNo, isAuto, tutorialVersion),
           std::move(onSuccess), std::move(onError));
  return true;
}

void BattleActions::ResetPlayerEnergyTimer() {
  SendRequest<Messages::ResetPlayerEnergyTimerMessage>();
}

void BattleActions::SendMove(std::shared_ptr<NetworkMessage> move, Answered onSuccess, Done onError) {
  // Read now, because the message is moved away when it is sent.
  const std::int32_t id = move->Id;
  const auto& tracker = Game.BattleDataHandler;
  // A new move makes a roll left from before obsolete.
  _leftRoll.reset();
  if (tracker) tracker->BattleMoveSent(id);  // must be registered before the response arrives
  const auto answer = SendRequest(std::move(move)).Then(this, [this](ServerAnswer received) {
    const auto& result = Root().BattleMove;
    // The root may still hold the result of an earlier move. If that one has update number 7 and
    // this answer has 8, then 7 >= 8 is false and the old result is not taken for the new one.
    const bool hasResult = result && result->UpdateNumber() >= received.UpdateNumber() && result->Slots;
    if (hasResult && result->Slots->Value().size() == DiceRoll::DiceCount) return received;
    Fail("wrong roll result");
    // Throwing rejects the promise, so an answer without a full roll ends in the Catch below, just
    // like a failed request.
    throw std::runtime_error("the answer to a roll has no result");
  });
  // The tracker is captured by value, which keeps it alive until the answer arrives. It is told of
  // the failure before the caller is.
  answer.Catch([tracker, id, onError] {
    if (tracker) tracker->BattleMoveFailed(id);
    if (onError) onError();
  });
  AttachCallback(answer, std::move(onSuccess));
}

std::shared_ptr<BattleMove> BattleActions::TakeLeftRoll(std::int64_t battleId, std::int32_t line) {
  if (!_leftRoll || !_leftRoll->Move || _leftRoll->BattleId != battleId || _leftRoll->LineIndex != line) return nullptr;
  return std::exchange(_leftRoll, nullptr)->Move;
}

// Battles.

void BattleActions::GetBattle(std::int64_t battleId, bool addObserver, bool onlyForHomeBanner, Done onFinish,
                              Done onRefused) {
  auto& observed = Game.LocalData->ObservedBattles;
  // Listed at most once, even when the same battle is requested repeatedly; the request is sent
  // each time.
  if (addObserver && std::ranges::count(observed, battleId) == 0) observed.push_back(battleId);
  const auto answer = SendRequest<Messages::BattleGetBattleMessage>(battleId, addObserver, onlyForHomeBanner);
  AttachCallback(answer, std::move(onFinish));
  if (!onRefused) return;
  // Other errors do not reach onRefused.
  answer.Catch([onRefused = std::move(onRefused)](const std::exception_ptr& error) {
    if (IsRefusal(error)) onRefused();
  });
}

void BattleActions::DeleteBattleObserver(std::int64_t battleId) {
  // Nothing is sent for a battle that is not in the list, so a repeated call has no effect.
  if (std::erase(Game.LocalData->ObservedBattles, battleId) == 0) return;
  SendRequest<Messages::DeleteBattleObserverMessage>(battleId);
}

void BattleActions::GetBattles(const std::vector<std::int64_t>& ids, Done onFinish) {
  // An empty list sends no request and does not run onFinish. The same message without ids is what
  // GetBattlesList sends.
  if (!ids.empty()) AttachCallback(SendRequest<Messages::BattleGetBattlesInfoMessage>(ids), std::move(onFinish));
}

void BattleActions::GetBattlesList() {
  SendRequest<Messages::BattleGetBattlesInfoMessage>();
}

void BattleActions::GetLineState(std::int64_t battleId, std::int32_t lineNo, Done onFinish) {
  AttachCallback(SendRequest<Messages::BattleGetLineMessage>(battleId, lineNo), std::move(onFinish));
}

void BattleActions::ClaimSkirmishEnergy(Answered onFinish) {
  const auto player = Root().Player;
  // Read before the next line sets the field to zero: with 5 claimable, the field becomes 0 and 5
  // is still at hand for ShowUntilAnswered.
  const std::int32_t claimable = player ? player->EnergySkirmishCanBeClaimed.Value() : 0;
  if (player && player->EnergySkirmishCanBeClaimed.IsSent()) player->EnergySkirmishCanBeClaimed.Update(0);
  // Sent even without a player or with nothing to claim; the decision is left to the server.
  const auto answer = SendRequest<Messages::ClaimSkirmishEnergyMessage>();
  if (player) ShowUntilAnswered(answer, player, &Player::EnergySkirmishCanBeClaimed, claimable, Announcing(player));
  AttachCallback(answer, std::move(onFinish));
}

// The watched battle.

void BattleActions::ListenToBattle(std::int64_t battleId, std::int32_t lineIndex) {
  if (Game.BattleDataHandler) Game.BattleDataHandler->ListenToBattle(battleId, lineIndex);
}

void BattleActions::ListenToBattleAllLines(std::int64_t battleId) {
  if (Game.BattleDataHandler) Game.BattleDataHandler->ListenToBattleAllLines(battleId);
}

void BattleActions::ClearPreviousMoveRequestId() {
  if (Game.BattleDataHandler) Game.BattleDataHandler->ClearPreviousMoveRequestId();
}

}  // namespace Zemlo::Logic
