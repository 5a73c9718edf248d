/*
 * Carries the text, the training number and the damage goal to the panel that announces a training
 * battle.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

struct TutorialBoxMessageBattleGoalsConfig : PanelConfig {
  TutorialBoxMessageBattleGoalsConfig(std::string messageTranslationTag,
                                      std::function<std::int64_t()> damageToDealProvider, std::int32_t trainingNo)
      : MessageTranslationTag(std::move(messageTranslationTag)),
        DamageToDealProvider(std::move(damageToDealProvider)),
        TrainingNo(trainingNo) {}

  std::string MessageTranslationTag;
  // Called when the panel is set up, not when the config is built; a null provider shows 0.
  std::function<std::int64_t()> DamageToDealProvider;  // the goal in points
  std::int32_t TrainingNo;
};

}  // namespace Zemlo
