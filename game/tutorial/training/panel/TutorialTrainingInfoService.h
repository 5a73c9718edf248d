#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"

namespace Zemlo {

// Knows the training battle to which each step of the running tutorial belongs.
class TutorialTrainingInfoService : public Component, public ICustomService {
 public:
  // One entry for each step: the number of the training battle, from 1.
  void Initialize(std::vector<std::int32_t> trainingBattlesStepBounds);

  // Return 0 if there is none.
  std::int32_t GetTrainingNo(std::int32_t stepIndex) const;
  std::int32_t CurrentTrainingBattle() const;

 protected:
  void Awake() override;

 private:
  std::vector<std::int32_t> _trainingBattlesStepBounds;
};

}  // namespace Zemlo
