/*
 * Drives three independent switches of the button that asks for a card: whether a request is
 * possible, whether a cooldown runs, and whether a level is still missing. Refresh recomputes all
 * of them from the trading limits, the active sets and their locks, and the timer calls it again
 * when the cooldown ends. A click repeats the checks before the panel opens.
 */
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/cards/core/locks/CollectibleSetLocks.h"
#include "game/cards/trading/TradingLimits.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/player/Player.h"
#include "game/shell/contracts/CollectiblesPanelType.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// Opens the choice of a card to ask for, counts down to the time when the player may ask again, or names the level at
// which the first set opens.
class RequestItemButton : public RefreshedOn<Component, CollectibleRequestsDataChanged, Player> {
  friend struct RequestItemButtonType;

  static StaticCollectibleDecks::Decks ActiveSets() {
    return CollectiblesDataProvider::StaticCollectibleDecks().GetActiveCollectibleSets(
        GameServices::GetCurrentTimestamp());
  }
  // One active set without locks is enough.
  static bool AnyDecksAvailable() {
    const auto locks = CollectibleSetLockFactory::ForMyPlayer();
    return std::ranges::any_of(ActiveSets(),
                               [&](const auto& set) { return locks.GetCollectibleSetLocks(set->Key).IsEmpty(); });
  }
  // Returns 0 if no set waits for a level.
  static std::int64_t FindFirstSetLevel() {
    const auto locks = CollectibleSetLockFactory::ForMyPlayer();
    std::int64_t first = 0;
    for (const auto& set : ActiveSets()) {
      const auto found = locks.GetCollectibleSetLocks(set->Key);
      const auto* lock = found.Find<RequiredLevelCollectibleSetLock>();
      // Zero means that no level has been found yet, so it must not take part in the minimum:
      // levels 12, 5 and 8 give 12, then 5, and 5 stays.
      if (lock != nullptr && (first == 0 || lock->Level < first)) first = lock->Level;
    }
    return first;
  }
  // Missing limits count as permission here. Refresh tests for them separately, so the switch
  // stays off until they exist.
  static bool CanRequest() {
    const CollectibleRequests* limits = TradingLimits();
    return limits == nullptr || limits->CanRequestItem();
  }

  void Refresh() override {
    const CollectibleRequests* limits = TradingLimits();
    const std::int64_t next = limits == nullptr ? 0 : limits->NextItemRequestTimestamp();
    const bool isWaiting = GameServices::GetCurrentTimestamp() <= next;
    const bool hasSets = AnyDecksAvailable();
    _canRequestSwitch->SetState(limits != nullptr && CanRequest() && hasSets);
    // The level is looked up only if no set is open. Zero then means that level locks are not what
    // holds the sets back, and the hint stays hidden.
    const std::int64_t firstLevel = hasSets ? 0 : FindFirstSetLevel();
    _needsLevelSwitch->SetState(firstLevel != 0);
    _firstLevel->SetText(firstLevel);
    _cooldownSwitch->SetState(isWaiting);
    if (isWaiting) {
      // The wait includes the second next itself. If it is 100, the button still waits at 100, so
      // a timer ending then would find the cooldown unfinished; at 101 Refresh finds it over.
      _timer->SetTimer(&GameServices::GetCurrentTimestamp, next + 1, WhileAlive(this, [this] { Refresh(); }));
    }
  }

  void OpenRequestSkinPanel() {
    // Time passes between Refresh and the click, and the active sets depend on it.
    if (CanRequest() && AnyDecksAvailable()) PanelsManager::Show(CollectiblesPanelType::CollectiblesRequestPanel);
  }

  Ref<MultiSwitch> _canRequestSwitch;
  Ref<MultiSwitch> _cooldownSwitch;
  Ref<GenericTimerBehaviour> _timer;
  Ref<MultiSwitch> _needsLevelSwitch;
  Ref<TextSetter> _firstLevel;
};

TYPE(RequestItemButton, Component) {
  Field("_canRequestSwitch", &RequestItemButton::_canRequestSwitch);
  Field("_cooldownSwitch", &RequestItemButton::_cooldownSwitch);
  Field("_timer", &RequestItemButton::_timer);
  Field("_needsLevelSwitch", &RequestItemButton::_needsLevelSwitch);
  Field("_firstLevel", &RequestItemButton::_firstLevel);
  Handler("OpenRequestSkinPanel", &RequestItemButton::OpenRequestSkinPanel);
}

}  // namespace Zemlo
