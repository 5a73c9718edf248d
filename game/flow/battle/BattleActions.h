#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "game/flow/Actions.h"
#include "game/model/battle/BattleMove.h"

// Not to be taken for the Zemlo::BattleActions of the model, which answer questions about one battle.
namespace Zemlo::Logic {

// Rolling the dice, and watching battles.
class BattleActions : public Actions {
 public:
  using Actions::Actions;

  struct Roll {
    std::int32_t Multiplier = 1;
    std::int32_t Line = 0;
    std::int64_t BattleId = 0;
    bool IsAuto = false;
    RollSlotType ForcedMove = RollSlotType::None;  // for developers
    bool ForEnergyOffer = false;                   // rolls although there is too little energy: the server decides
    std::function<std::shared_ptr<LoggedMessage>()> CreateMoveMessage;  // for battles with requests of their own
  };
  // The server decides what comes of it. False: it could not be rolled at all, and nobody is called.
  bool BattleRollDices(const Roll& roll, Done onSuccess, Done onError);
  bool TrainingRollDices(std::int32_t multiplier, std::int32_t battleNo, std::int32_t stepNo, bool isAuto,
                         std::int32_t tutorialVersion, Done onSuccess, Done onError);

  // As an observer the player hears of each change of a battle that is not his own.
  void GetBattle(std::int64_t battleId, bool addObserver, bool onlyForHomeBanner, Done onFinish);
  void DeleteBattleObserver(std::int64_t battleId);
  void GetBattles(const std::vector<std::int64_t>& ids, Done onFinish);
  void GetBattlesList();  // those of the player
  void GetLineState(std::int64_t battleId, std::int32_t lineNo, Done onFinish);
  void ClaimSkirmishEnergy(Done onFinish);

  // Which battle the player looks at.
  void ListenToBattle(std::int64_t battleId, std::int32_t lineIndex);
  void ListenToBattleAllLines(std::int64_t battleId);
  void ClearPreviousMoveRequestId();
  void HandleGiftAttack();

 private:
  bool HasEnergy(std::int32_t multiplier) const;
  bool CanRoll(const Roll& roll) const;
  void SendMove(std::shared_ptr<NetworkMessage> move, Done onSuccess, Done onError);
};

}  // namespace Zemlo::Logic
