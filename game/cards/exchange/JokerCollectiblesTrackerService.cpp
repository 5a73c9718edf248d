/*
 * Turns a rise in the number of jokers into an announcement. Awake sets up the gift processor and
 * the subscriptions, and a login records how many jokers there already are. OnGiftsUpdated
 * compares the current count with the last one and adds the rise to the jokers waiting to be
 * shown. TryDisplayJokers queues the popup for them; if that fails, they wait until the gifts
 * change or popups are unblocked.
 */
#include "game/cards/exchange/JokerCollectiblesTrackerService.h"

#include <algorithm>

#include "framework/core/FindService.h"
#include "game/cards/exchange/JokerPanelConfigs.h"
#include "game/cards/exchange/Jokers.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/shell/contracts/CollectiblesPanelType.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(JokerCollectiblesTrackerService, Component) {}

void JokerCollectiblesTrackerService::Awake() {
  // Without the services nothing is subscribed, and _logger and _giftsUpdatesProcessor stay null.
  if (!Services::Initialized()) return;
  _logger = Services::Core()->Logger->GetWrapper("JOKERS_TRACKER");
  _giftsUpdatesProcessor = std::make_unique<PlayerGiftsUpdatesProcessor>(_logger);
  _giftsUpdatesProcessor->OnStateUpdatedEvent().Subscribe(this, &JokerCollectiblesTrackerService::OnGiftsUpdated);
  Services::Core()->AddSceneService<JokerCollectiblesTrackerService>(this);
  GameServices::Subscribe<GameStateEventData>(this);
  GameServices::Subscribe<PopupOpenerChangedStateEvent>(this);
}

void JokerCollectiblesTrackerService::OnDestroy() {
  // Another instance may be the registered service, and destroying this one must not remove it.
  if (FindService<JokerCollectiblesTrackerService>() == this) {
    Services::Core()->RemoveService<JokerCollectiblesTrackerService>();
  }
}

void JokerCollectiblesTrackerService::OnEvent(GameStateEventData& state) {
  if (state.Is<GameStateStartup>()) {
    _jokersToDisplay = 0;
    _lastRecordedJokersAmount.reset();
  } else if (state.Is<GameStatePlayerLoggedIn>()) {
    // Those that the login has brought are still held back.
    _lastRecordedJokersAmount = static_cast<std::int32_t>(GetValidJokers().size());
  }
}

void JokerCollectiblesTrackerService::OnBlockedStateChanged(bool isBlocked) {
  if (!isBlocked) TryDisplayJokers();
}

// Leaves out gifts that are still delayed, so a joker adds to the count once its gift is released.
std::int32_t JokerCollectiblesTrackerService::CountShownJokers() const {
  return static_cast<std::int32_t>(std::ranges::count_if(
      GetValidJokers(), [this](const auto& joker) { return !_giftsUpdatesProcessor->IsDelayed(joker->Id); }));
}

void JokerCollectiblesTrackerService::OnGiftsUpdated() {
  const std::int32_t amount = CountShownJokers();
  // A rise from 2 to 5 adds 3. A fall adds nothing but still becomes the new base. With no base
  // yet, the amount is compared with itself, which gives 0.
  _jokersToDisplay += std::max(amount - _lastRecordedJokersAmount.value_or(amount), 0);
  _lastRecordedJokersAmount = amount;
  TryDisplayJokers();
}

void JokerCollectiblesTrackerService::TryDisplayJokers() {
  if (_jokersToDisplay < 1) return;
  const Promise<> popupClosed;
  const bool isQueued =
      PanelsManager::EnqueuePopup(CollectiblesPanelType::JokerReceivedPanel,
                                  std::make_shared<JokerReceivedPanelConfig>(_jokersToDisplay, popupClosed));
  // The count is kept, so a later call can try again and include the jokers added since.
  if (!isQueued) return;
  _logger->Info(Format("announcing jokers: {0}", _jokersToDisplay));
  _jokersToDisplay = 0;
  popupClosed.Then(this, [this] {
    _jokersToDisplay = 0;  // the panel shows those that have arrived since
    PanelsManager::EnqueuePopup(CollectiblesPanelType::JokerExchange);
  });
}

}  // namespace Zemlo
