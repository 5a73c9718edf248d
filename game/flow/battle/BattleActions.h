#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "game/flow/Actions.h"
#include "game/flow/battle/DiceRoll.h"
#include "game/model/battle/BattleMove.h"

// Not to be confused with the model's Zemlo::BattleActions, which queries a single battle.
namespace Zemlo::Logic {

// Requests for rolling the dice and observing battles.
class BattleActions : public Actions {
 public:
  using Actions::Actions;

  struct Roll {
    std::int32_t Multiplier = 1;
    std::int32_t Line = 0;
    std::int64_t BattleId = 0;
    bool IsAuto = false;
    RollSlotType ForcedMove = RollSlotType::None;  // for developers
    bool ForEnergyOffer = false;                   // skips the client-side energy check
    // Optional; for battle types with their own request.
    std::function<std::shared_ptr<LoggedMessage>()> CreateMoveMessage;
  };
  // The server decides the result. Return false, without calling either callback, if rolling is not possible.
  bool BattleRollDices(const Roll& roll, Answered onSuccess, Done onError);
  bool TrainingRollDices(std::int32_t multiplier, std::int32_t battleNo, std::int32_t stepNo, bool isAuto,
                         std::int32_t tutorialVersion, Answered onSuccess, Done onError);
  void ResetPlayerEnergyTimer();  // in the tutorial

  // Keeps the last roll, which the player has left before its result was shown.
  void LeaveRoll(std::shared_ptr<const DiceRoll> roll) { _leftRoll = std::move(roll); }
  // Returns the result of a roll whose screen was closed, only once. Returns null if it has not arrived.
  std::shared_ptr<BattleMove> TakeLeftRoll(std::int64_t battleId, std::int32_t line);

  // With `addObserver`, the player receives updates for another guild's battle. After a lost connection, neither
  // callback runs.
  void GetBattle(std::int64_t battleId, bool addObserver, bool onlyForHomeBanner, Done onFinish, Done onRefused = {});
  void DeleteBattleObserver(std::int64_t battleId);
  void GetBattles(const std::vector<std::int64_t>& ids, Done onFinish);
  void GetBattlesList();  // the player's own battles
  void GetLineState(std::int64_t battleId, std::int32_t lineNo, Done onFinish);
  void ClaimSkirmishEnergy(Answered onFinish);

  // Select the battle that the player is watching.
  void ListenToBattle(std::int64_t battleId, std::int32_t lineIndex);
  void ListenToBattleAllLines(std::int64_t battleId);
  void ClearPreviousMoveRequestId();

 private:
  bool HasEnergy(std::int32_t multiplier) const;
  bool CanRoll(const Roll& roll) const;
  void SendMove(std::shared_ptr<NetworkMessage> move, Answered onSuccess, Done onError);

  std::shared_ptr<const DiceRoll> _leftRoll;
};

}  // namespace Zemlo::Logic
