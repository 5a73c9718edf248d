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

// Ends when the panel closes, or when the panel manager drops the panel without showing it.
class HeldOpening {
 public:
  HeldOpening(ServerAnswer answer, Done onEnded) : Rewards(answer), _items(answer), _onEnded(std::move(onEnded)) {}
  ~HeldOpening() { End(); }

  void End() {
    Rewards.Release();
    _items.Release();
    if (const Done onEnded = std::exchange(_onEnded, nullptr)) onEnded();
  }

  HeldRewards Rewards;

 private:
  HeldUpdate<InventoryUpdateDelay, InventoryUpdateExecute> _items;
  Done _onEnded;
};

}  // namespace

const std::shared_ptr<ChestOpeningStrategy>& ChestOpeningStrategy::Default() {
  static const auto strategy = std::make_shared<ChestOpeningStrategy>();
  return strategy;
}

void ChestOpeningStrategy::OnSuccess(const std::int64_t& chestId, ServerAnswer answer, Done onSuccess) {
  const auto opening = std::make_shared<HeldOpening>(answer, std::move(onSuccess));
  const std::shared_ptr<HeldRewards> rewards(opening, &opening->Rewards);
  ShowChestOpeningPanel(std::make_shared<ChestOpeningPanelConfig>(chestId, [opening] { opening->End(); }, rewards));
}

void ChestOpeningStrategy::OnFail(const std::int64_t& /*chestId*/, Done onFail) {
  if (onFail) onFail();
}

void ChestOpeningStrategy::ShowChestOpeningPanel(const std::shared_ptr<ChestOpeningPanelConfig>& config) {
  if (const PanelsManager* panels = PanelsManager::Instance()) {
    // The first tutorial plays before the home screen, and until then popups with a priority wait.
    const bool wouldWait = !panels->IsFirstPanelDisplayed() && IsAnyTutorialActive() &&
                           !PanelsManager::IsPanelShowed(TutorialPanelType::TutorialBoxMessage);
    PanelsManager::Show(ChestsPanelType::ChestOpeningPanel, config,
                        wouldWait ? std::nullopt : std::optional<int>(OpeningPriority));
  } else if (auto* runner = GameServices::CoroutineRunner()) {
    runner->ScheduleWithFrames(UnsuccessfulOpeningRetryFramesDelay, [config] { ShowChestOpeningPanel(config); });
  }
}

}  // namespace Zemlo
