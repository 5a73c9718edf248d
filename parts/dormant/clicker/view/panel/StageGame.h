#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "parts/dormant/clicker/model/stage/IStageGame.h"

namespace Parts::ClickerMiniGames {

class ActionButtonBehaviour;
class ProgressBarActionBehaviour;
class ProgressBarBonusBehaviour;

// Shows something about the running stage. The stage view sets it up for each stage.
class StageGameExtensionBase : public Component {
 public:
  void Setup(std::shared_ptr<IStageGameBase> stageGame, std::int32_t stageIndex, std::int32_t stageCount);

 protected:
  const std::shared_ptr<IStageGameBase>& StageGame() const { return _stageGame; }  // null before the first stage
  std::int32_t StageIndex() const { return _stageIndex; }
  std::int32_t StageCount() const { return _stageCount; }
  bool IsLastStage() const { return _stageIndex + 1 == _stageCount; }

  virtual void SetupInternal() = 0;  // subscribes to the stage's events
  virtual void Unsubscribe() = 0;    // may be called without a stage
  void OnDestroy() override;

 private:
  std::shared_ptr<IStageGameBase> _stageGame;
  std::int32_t _stageIndex = 0;
  std::int32_t _stageCount = 0;
};

// The view of the running stage, which it also advances.
class StageGame : public Component {
 public:
  void Setup(std::shared_ptr<IStageGameBase> stageGame, std::int32_t stageIndex, std::int32_t stageCount);
  void StartGame();
  void Stop() { _stageGame = nullptr; }

 protected:
  void Update() override;
  void OnDestroy() override { Stop(); }

 private:
  friend struct StageGameType;

  EnumMultiSwitchProperty<StageType> _stageType;
  Ref<ProgressBarActionBehaviour> _progressBarActionBehaviour;
  Ref<ProgressBarBonusBehaviour> _progressBarBonusBehaviour;
  Ref<ActionButtonBehaviour> _actionButtonBehaviour;
  std::vector<Ref<StageGameExtensionBase>> _extensions;

  std::shared_ptr<IStageGameBase> _stageGame;
};

}  // namespace Parts::ClickerMiniGames
