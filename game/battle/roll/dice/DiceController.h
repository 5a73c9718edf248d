#pragma once

#include <array>
#include <functional>
#include <memory>
#include <vector>

#include "framework/audio/PlayAudio.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/battle/BattleEvents.h"
#include "parts/core/controller/Events.h"

namespace Zemlo {

class Dice;

// Chooses the moment of the win animation at which the result of a roll is shown, by the type of its reward.
class ShowRollResultRequirements : public Component {
 public:
  bool IsMetForShowRollResult1(RollSlotType type) const { return std::ranges::count(_rollTypesForResult1, type) > 0; }
  bool IsMetForShowRollResult2(RollSlotType type) const { return std::ranges::count(_rollTypesForResult2, type) > 0; }

 private:
  friend struct ShowRollResultRequirementsType;

  std::vector<RollSlotType> _rollTypesForResult1;
  std::vector<RollSlotType> _rollTypesForResult2;
};

// Rolls the three dice when the player's roll is sent, and stops them one by one on the symbols of the answer. The
// clips of the dice decide when the result is shown and when the roll has ended.
class DiceController : public ListeningTo<Component, DiceRollEventData, BattleMove, DicesRollAnimationFinishedEvent,
                                          DicesShowResultEvent> {
 public:
  void OnEvent(DiceRollEventData& roll) override;
  void OnEvent(BattleMove& move) override;
  void OnEvent(DicesRollAnimationFinishedEvent&) override;
  void OnEvent(DicesShowResultEvent&) override;

  // Called by the clips through the events of the dice.
  void RollAnimationFinished();
  void PostRollAnimationFinished();
  void ShowRollResult1();
  virtual void ShowRollResult2();

 protected:
  void OnEnable() override;
  void OnDisable() override;

  virtual void OnAllRollAnimationsFinished();
  virtual void OnAllAnimationsFinished();

  std::vector<Ref<Dice>> Dices;
  Ref<PlayAudio> BigWinSound;
  Ref<PlayAudio> NormalWinSound;
  Ref<ShowRollResultRequirements> Requirements;

  int RollAnimationsToFinish = 0;
  int PostRollAnimationsToFinish = 0;
  bool IsWin = false;                    // the symbols are equal
  std::shared_ptr<const DiceRoll> Roll;  // null at rest
  std::shared_ptr<BattleMove> Move;      // null while no result is shown

 private:
  friend struct DiceControllerType;

  void StartRoll();
  void Reset();
  void ShowOneByOne(const std::vector<RollSlotType>& symbols);
  void ForgetRoll();
  void ReleaseFinishedLine();

  Ref<PlayAudio> _throwSound;
  bool _useEvents = false;  // another view shows the dice, driven by the Dices… events
};

// For the tutorial's dice: runs when the roll has finished.
struct SetupDicesRollFinishedActionEvent : IEventData {
  explicit SetupDicesRollFinishedActionEvent(std::function<void()> action) : Action(std::move(action)) {}
  const std::function<void()> Action;
};
// For the tutorial's dice: pauses the roll while it is blocked.
struct SetupDicesRollPauseActionEvent : IEventData {
  SetupDicesRollPauseActionEvent(std::function<void()> pauseAction, std::function<bool()> blockingFunc)
      : PauseAction(std::move(pauseAction)), BlockingFunc(std::move(blockingFunc)) {}
  const std::function<void()> PauseAction;
  const std::function<bool()> BlockingFunc;
};

}  // namespace Zemlo
