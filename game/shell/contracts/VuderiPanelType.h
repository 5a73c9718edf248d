/*
 * Numbers the product's own panels from 0 to 10. Zero is a real panel, TutorialCritPenalty, and
 * not an empty value.
 */
#pragma once

#include <cstdint>

namespace Zemlo {

// The product's own panels. See PanelType.
enum class VuderiPanelType : std::int32_t {
  TutorialCritPenalty = 0,
  DribbleCritAttack = 1,
  HomePanelTraining = 2,
  PenaltyShot = 3,
  TakeOverCrit = 4,
  ReversedPassCrit = 5,
  ReversedPassAttack = 6,
  LongPassCrit = 7,
  WheelOfFortune = 8,
  HomePanelTutorialWithoutGuild = 9,
  HomePanelTrainingTutorialWithoutGuild = 10,
};

}  // namespace Zemlo
