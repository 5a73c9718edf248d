#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Component.h"
#include "game/shell/contracts/services/ICritTrainings.h"

namespace Zemlo {

// Knows the training battle to which each step of the running tutorial belongs. Also registered as ICritTrainings.
class TutorialTrainingInfoService : public Component, public ICritTrainings {
 public:
  // One entry for each step: the number of the training battle, from 1.
  void Initialize(std::vector<std::int32_t> trainingBattlesStepBounds);

  // Return 0 if there is none.
  std::int32_t GetTrainingNo(std::int32_t stepIndex) const;
  std::int32_t CurrentTrainingBattle() const;

  std::int32_t GetCritViewNo(std::int32_t trainingNo, std::int32_t rollNo,
                             const Halvik::PanelType& panel) const override;
  std::vector<Fighter> GetFighters(std::int64_t battleId) const override;

 protected:
  void Awake() override;

 private:
  std::vector<std::int32_t> _trainingBattlesStepBounds;
};

// The number of the tutorial's current training battle, or 0 if there is none.
std::int32_t CurrentTrainingBattle();

}  // namespace Zemlo
