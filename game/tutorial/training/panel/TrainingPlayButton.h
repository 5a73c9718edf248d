#pragma once

#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/battle/roll/button/PlayButton.h"
#include "game/tutorial/training/TrainingData.h"

namespace Zemlo {

// The roll button of a training battle. The server decides each roll by its number.
class TrainingPlayButton : public PlayButton {
 public:
  void Setup(std::int64_t battleId);
  void DisableAutoRoll() { EndAutoMode(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;

  bool CanPlay() override;
  bool Run() override;
  void OnRollAnswered() override;
  void OnRollError() override;
  bool IsReady() const override { return CanRun() && !IsOver(); }
  bool IsAutoModeEnabled() const override { return _isAutoHoldFeatureEnabled; }
  bool IsLevelUp(const BattleMove& move) const override;

 private:
  friend struct TrainingPlayButtonType;

  std::shared_ptr<TrainingData> Data() const;  // null without a battle
  bool IsOver() const;                         // the goal is reached
  void ShowEnergyInfo();
  void BlockInput(bool isBlocked);

  Event<> _onRollSuccessEvent;
  BoolMultiSwitchProperty _isAutoHoldFeatureEnabled;

  bool _energyInfoDisplayed = false;
  bool _isInputBlocked = false;
};

}  // namespace Zemlo
