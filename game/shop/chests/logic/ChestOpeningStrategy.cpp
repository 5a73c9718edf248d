/*
 * Shows the opening of a chest and keeps its contents out of the counters until the panel closes.
 * OnSuccess puts the answer's rewards and inventory changes on hold and hands the panel a closing
 * callback that releases them. ShowChestOpeningPanel then shows the panel, or tries again later
 * while there is no panel manager.
 */
#include "game/shop/chests/logic/ChestOpeningStrategy.h"

#include "framework/core/engine/ICoroutineRunner.h"
#include "game/flow/GameServices.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/contracts/TutorialPanelType.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shop/chests/ChestsPanelType.h"
#include "game/shop/chests/opening/ChestOpeningPanelConfig.h"
#include "parts/core/counters/InventoryUpdates.h"

namespace Zemlo {

TYPE(ChestOpeningStrategyProvider, Component) {}

namespace {

constexpr int OpeningPriority = -2;

}  // namespace

const std::shared_ptr<ChestOpeningStrategy>& ChestOpeningStrategy::Default() {
  static const auto strategy = std::make_shared<ChestOpeningStrategy>();
  return strategy;
}

void ChestOpeningStrategy::OnSuccess(const std::int64_t& chestId, ServerAnswer answer, Done onSuccess) {
  const auto rewards = std::make_shared<HeldRewards>(answer);
  const auto items = std::make_shared<HeldUpdate<InventoryUpdateDelay, InventoryUpdateExecute>>(answer);
  // Both holds are shared, because this callback must keep them alive after OnSuccess has
  // returned. They are released before onSuccess, so that whatever it starts finds the contents no
  // longer held back.
  const auto onClose = [rewards, items, onSuccess = std::move(onSuccess)] {
    rewards->Release();
    items->Release();
    if (onSuccess) onSuccess();
  };
  ShowChestOpeningPanel(std::make_shared<ChestOpeningPanelConfig>(chestId, onClose, rewards));
}

void ChestOpeningStrategy::OnFail(const std::int64_t& /*chestId*/, Done onFail) {
  if (onFail) onFail();
}

void ChestOpeningStrategy::ShowChestOpeningPanel(const std::shared_ptr<ChestOpeningPanelConfig>& config) {
  if (const PanelsManager* panels = PanelsManager::Instance()) {
    // The first tutorial plays before the home screen, and until then popups with a priority wait.
    const bool wouldWait = !panels->IsFirstPanelDisplayed() && IsAnyTutorialActive() &&
                           !PanelsManager::IsPanelShowed(TutorialPanelType::TutorialBoxMessage);
    const bool isAccepted = PanelsManager::Show(ChestsPanelType::ChestOpeningPanel, config,
                                                wouldWait ? std::nullopt : std::optional<int>(OpeningPriority));
    // A refused panel will never close, so the callback runs here. Otherwise the rewards would
    // stay held and the caller would wait forever.
    if (!isAccepted) config->OnClose();
  } else if (auto* runner = GameServices::CoroutineRunner()) {
    // The copied pointer keeps the configuration, and with it the held rewards, until the next
    // attempt 2 frames later. Attempts repeat until a panel manager exists.
    runner->ScheduleWithFrames(UnsuccessfulOpeningRetryFramesDelay, [config] { ShowChestOpeningPanel(config); });
  }
}

}  // namespace Zemlo
