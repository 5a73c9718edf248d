#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "framework/core/IEventData.h"
#include "game/flow/battle/BattleData.h"
#include "game/flow/battle/DiceRoll.h"
#include "game/model/battle/BattleMove.h"

// Events exchanged by the battle views through the events hub.

namespace Zemlo {

// The watched battle changed. Views delay the effects of the player's own roll until the dice animation ends, unless
// `ForceUpdate` is set.
struct BattleActionEventData : IEventData {
  BattleActionEventData(std::shared_ptr<const BattleData> data, bool forceUpdate)
      : Data(std::move(data)), ForceUpdate(forceUpdate) {}
  const std::shared_ptr<const BattleData> Data;
  const bool ForceUpdate;
};

struct BattleHeroesEventData : IEventData {
  std::int64_t BattleId = 0;
  BattleData::Fighters Team1, Team2;
  bool InitialSetup = false;
  std::int32_t TeamWon = 0;  // 0 if there is no winner
};

struct ScheduleHeroAttackEventData : IEventData {
  ScheduleHeroAttackEventData(std::int64_t attackerId, std::int64_t opponentId)
      : AttackerId(attackerId), OpponentId(opponentId) {}
  const std::int64_t AttackerId, OpponentId;
};
struct SkipHeroAttackEventData : IEventData {
  explicit SkipHeroAttackEventData(std::int64_t attackerId) : AttackerId(attackerId) {}
  const std::int64_t AttackerId;
};

struct ScoreUpdatedEventData : IEventData {
  ScoreUpdatedEventData(std::int64_t score1, std::int64_t score2) : Score1(score1), Score2(score2) {}
  const std::int64_t Score1, Score2;
};

// Selects a line in the list of a battle's lines, which then offers to enter it.
struct BattleLineShowEnterButtonEventData : IEventData {
  explicit BattleLineShowEnterButtonEventData(std::int32_t lineIndex) : LineIndex(lineIndex) {}
  const std::int32_t LineIndex;
};

// Dice events, from the roll to its result.
struct DiceRollEventData : IEventData {
  enum class ActionType { None, Start, Error };
  explicit DiceRollEventData(ActionType action, std::optional<std::int64_t> battleId = {},
                             std::optional<std::int32_t> lineNo = {}, std::shared_ptr<const DiceRoll> roll = {})
      : Action(action), BattleId(battleId), LineNo(lineNo), Roll(std::move(roll)) {}
  const ActionType Action;
  const std::optional<std::int64_t> BattleId;
  const std::optional<std::int32_t> LineNo;
  const std::shared_ptr<const DiceRoll> Roll;  // null unless a roll has started
};
struct DiceAnimationFinishedEventData : IEventData {
  explicit DiceAnimationFinishedEventData(std::shared_ptr<BattleMove> move) : Move(std::move(move)) {}
  const std::shared_ptr<BattleMove> Move;
};
struct ShowRollResultEventData : IEventData {
  ShowRollResultEventData(std::shared_ptr<BattleMove> move, bool isInstantCall)
      : Move(std::move(move)), IsInstantCall(isInstantCall) {}
  const std::shared_ptr<BattleMove> Move;
  const bool IsInstantCall;
};
struct RollResultEventData : IEventData {
  std::vector<RollSlotType> Slots;
  RollSlotType RewardType = RollSlotType::None;
  std::int64_t Value = 0;
  std::shared_ptr<Zemlo::CritResult> CritResult;
  std::int32_t UpdateNumber = 0;
  bool WasLevelUp = false;
  std::optional<std::int64_t> BattleId;
  std::optional<std::int32_t> LineIndex;
  float ShowLevelUpDelay = 0;
  std::int64_t CritGameStartNanoSeconds = 0;
  bool IsInstantCall = false;

  // Returns the value before capping, or nullopt if the value was not capped.
  std::optional<std::int64_t> UncappedValue() const { return _uncappedValue > Value ? _uncappedValue : std::nullopt; }
  void SetUncappedValue(std::optional<std::int64_t> uncapped) { _uncappedValue = uncapped; }

 private:
  std::optional<std::int64_t> _uncappedValue;
};

}  // namespace Zemlo
