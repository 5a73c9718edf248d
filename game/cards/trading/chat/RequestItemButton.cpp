#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/cards/core/locks/CollectibleSetLocks.h"
#include "game/cards/trading/TradingLimits.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/shell/contracts/CollectiblesPanelType.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// Opens the choice of a card to ask for, or counts down to the time when the player may ask again.
class RequestItemButton : public RefreshedOn<Component, CollectibleRequestsDataChanged> {
  friend struct RequestItemButtonType;

  static bool AnyDecksAvailable() {
    const StaticCollectibleDecks* sets = CollectiblesDataProvider::StaticCollectibleDecks();
    if (sets == nullptr) return false;
    const auto locks = CollectibleSetLockFactory::ForMyPlayer();
    return std::ranges::any_of(sets->GetActiveCollectibleSets(GameServices::GetCurrentTimestamp()),
                               [&](const auto& set) { return locks.GetCollectibleSetLocks(set->Key).IsEmpty(); });
  }
  static bool CanRequest() {
    const CollectibleRequests* limits = TradingLimits();
    return limits == nullptr || limits->CanRequestItem();
  }

  void Refresh() override {
    const CollectibleRequests* limits = TradingLimits();
    const std::int64_t next = limits == nullptr ? 0 : limits->NextItemRequestTimestamp();
    const bool isWaiting = GameServices::GetCurrentTimestamp() <= next;
    _canRequestSwitch->SetState(limits != nullptr && CanRequest() && AnyDecksAvailable());
    _cooldownSwitch->SetState(isWaiting);
    if (isWaiting) {
      _timer->SetTimer(&GameServices::GetCurrentTimestamp, next + 1, WhileAlive(this, [this] { Refresh(); }));
    }
  }

  void OpenRequestSkinPanel() {
    if (CanRequest() && AnyDecksAvailable()) PanelsManager::Show(CollectiblesPanelType::CollectiblesRequestPanel);
  }

  Ref<MultiSwitch> _canRequestSwitch;
  Ref<MultiSwitch> _cooldownSwitch;
  Ref<GenericTimerBehaviour> _timer;
};

TYPE(RequestItemButton, Component) {
  Field("_canRequestSwitch", &RequestItemButton::_canRequestSwitch);
  Field("_cooldownSwitch", &RequestItemButton::_cooldownSwitch);
  Field("_timer", &RequestItemButton::_timer);
  Handler("OpenRequestSkinPanel", &RequestItemButton::OpenRequestSkinPanel);
}

}  // namespace Zemlo
