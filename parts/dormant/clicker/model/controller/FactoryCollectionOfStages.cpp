/*
 * Chooses the stage class for a configuration by the interface that the configuration implements,
 * not by its type value. A completeness check comes first, because some stage constructors
 * dereference parts of the configuration without testing them. A configuration that fails gives
 * null, and the list methods leave it out while keeping the order of the rest.
 */
#include "parts/dormant/clicker/model/controller/FactoryCollectionOfStages.h"

#include "engine/base/Format.h"
#include "framework/core/ServiceLocator.h"
#include "parts/dormant/clicker/model/kinds/StageKinds.h"

namespace Parts::ClickerMiniGames {

namespace {

// Besides a bar with at least one element, a one-click stage needs its bonus list and a
// tap-and-hold stage its list of changes, since their constructors dereference these.
bool IsComplete(const IStageConfigBase& config) {
  const auto bar = config.ProgressBarActionConfig();
  if (!bar || bar->Elements().empty()) return false;
  if (const auto* oneClick = dynamic_cast<const IStageOneClickConfig*>(&config)) return !!oneClick->ListBonusAmount();
  if (const auto* tapAndHold = dynamic_cast<const IStageTapAndHoldConfig*>(&config)) {
    return !!tapAndHold->ChangeProgress();
  }
  return true;
}

// Leaves the stage as it is if the interface does not match. The returned flag lets the calls form
// a chain.
template <class TStage, class TConfig>
bool Create(const std::shared_ptr<const IStageConfigBase>& config, std::shared_ptr<IStageGameBase>& stage) {
  auto typed = std::dynamic_pointer_cast<const TConfig>(config);
  if (typed) stage = std::make_shared<TStage>(std::move(typed));
  return !!stage;
}

}  // namespace

std::shared_ptr<IStageGameBase> FactoryCollectionOfStages::GetGame(
    const std::shared_ptr<const IStageConfigBase>& config) {
  if (!config) return nullptr;
  if (!IsComplete(*config)) {
    // The factory also works before the services exist; the warning is then dropped.
    if (Services::Initialized()) {
      Services::Log()->Warning(Format("a clicker stage of type {0} is not configured completely", config->StageType()));
    }
    return nullptr;
  }
  std::shared_ptr<IStageGameBase> stage;
  // The chain stops at the first match, so a configuration that implements several of these
  // interfaces becomes the stage listed first.
  Create<StageOneClick, IStageOneClickConfig>(config, stage) ||
      Create<StageOneClickZones, IStageOneClickZonesConfig>(config, stage) ||
      Create<StageRepeatingClick, IStageRepeatingClickConfig>(config, stage) ||
      Create<StageRepeatingClickZones, IStageRepeatingClickZonesConfig>(config, stage) ||
      Create<StageTapAndHold, IStageTapAndHoldConfig>(config, stage);
  return stage;
}

std::vector<std::shared_ptr<IStageGameBase>> FactoryCollectionOfStages::GetGames(
    const std::vector<std::shared_ptr<const IStageConfigBase>>& configs) {
  std::vector<std::shared_ptr<IStageGameBase>> stages;
  for (const auto& config : configs) {
    if (auto stage = GetGame(config)) stages.push_back(std::move(stage));
  }
  return stages;
}

std::shared_ptr<CollectionOfStages> FactoryCollectionOfStages::GetCollectionOfStages(
    const std::vector<std::shared_ptr<const IStageConfigBase>>& configs) {
  return std::make_shared<CollectionOfStages>(GetGames(configs));
}

}  // namespace Parts::ClickerMiniGames
