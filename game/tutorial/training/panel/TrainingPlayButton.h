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
  void OnRollError() override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

  bool CanPlay() override;
  bool Run() override;
  bool IsReady() const override { return CanRun && !IsOver(); }
  bool IsAutoModeEnabled() const override { return _isAutoHoldFeatureEnabled; }
  bool IsLevelUp(const BattleMove& move) const override;

 private:
  friend struct TrainingPlayButtonType;

  std::shared_ptr<TrainingData> Data() const;  // null without a battle
  bool IsOver() const;                         // the goal is reached
  void OnRollSuccess(ServerAnswer answer);
  void ShowEnergyInfo();
  void BlockInput(bool isBlocked);

  Event<> _onRollSuccessEvent;
  BoolMultiSwitchProperty _isAutoHoldFeatureEnabled;

  bool _energyInfoDisplayed = false;
  bool _isInputBlocked = false;
};

}  // namespace Zemlo
