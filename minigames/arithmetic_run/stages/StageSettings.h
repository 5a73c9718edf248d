#pragma once

#include "framework/staticdata/LazyContainer.h"
#include "minigames/arithmetic_run/stages/MiniGamesContracts.h"

namespace Zemlo::ArithmeticRun {

// The server's settings for the stages. They are an extension of the game's settings.
class StageSettings : public ILazyContainerExtension, public IMiniGamesGameSettings {
 public:
  bool ArithmeticRunsEnabledValue() override { return ArithmeticRunsEnabled.Value(); }
  std::int32_t ArithmeticRunHomeBannerSortingOrder() override { return HomeBannerSortingOrder.Value(); }
  std::vector<std::int32_t> ArithmeticRunsStagesEnergyList() override;

  LazyObject<bool> ArithmeticRunsEnabled{*this, "run_stages_enabled"};
  LazyObject<std::int32_t> HomeBannerSortingOrder{*this, "run_stages_banner_order"};
  LazyObject<std::string> StagesEnergy{*this, "run_stages_energy"};
};

}  // namespace Zemlo::ArithmeticRun
