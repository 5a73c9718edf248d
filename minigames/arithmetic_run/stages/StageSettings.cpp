/*
 * Reads the energy thresholds of the stages from a JSON text setting.
 */
#include "minigames/arithmetic_run/stages/StageSettings.h"

#include "framework/data/Json.h"
#include "game/config/settings/StaticGameSettings.h"

namespace Zemlo::ArithmeticRun {

static const SettingsExtension<StageSettings> stageSettings;

std::vector<std::int32_t> StageSettings::ArithmeticRunsStagesEnergyList() {
  std::vector<std::int32_t> thresholds;
  const std::string& text = StagesEnergy.Value();
  // An empty setting means no stages and must not log a parse error.
  if (!text.empty()) FromJson(text, thresholds, Json::LogError);
  return thresholds;
}

}  // namespace Zemlo::ArithmeticRun
