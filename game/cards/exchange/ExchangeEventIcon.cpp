/*
 * Shows the running exchange event on the home screen and opens its popup. Refresh finds the
 * event, decides whether the icon is enabled, tells the listeners and starts a countdown to the
 * event's end, which calls Refresh again. The event that Refresh keeps is the one that a click
 * opens later. The icon is enabled if an event is running, no tutorial holds it back and the
 * player has an unlocked set with a card of the event's kind.
 */
#include <algorithm>

#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/ExchangeOption.h"
#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/cards/core/config/StaticCollectibleEvents.h"
#include "game/cards/core/locks/CollectibleSetLocks.h"
#include "game/cards/core/model/CardEventUpdates.h"
#include "game/cards/exchange/ExchangeEventPopupConfig.h"
#include "game/cards/exchange/ExchangeEventUtils.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/home/main/IHomeIcon.h"
#include "game/model/Root.h"
#include "game/model/player/Levels.h"
#include "game/model/player/Player.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/contracts/CollectiblesPanelType.h"
#include "game/shell/items/ItemSlot.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

namespace {

// Players whose level is too low for all of its cards get nothing out of the event.
bool HasOpenCards(std::uint64_t eventId) {
  const auto definition = ExchangeEventUtils::GetDefinition(eventId);
  if (!definition) return false;
  const auto option = ExchangeOptionExtensions::FromExchangeEventType(definition->Type);
  const auto locks = CollectibleSetLockFactory::ForMyPlayer();
  const auto isTraded = [&](std::uint64_t id) {
    const auto card = FindStaticItem(id);
    return card && StaticItemExtensions::ExchangeOption(*card) == option;
  };
  // A set counts if it has no locks for the player and holds at least one card whose exchange
  // option equals the event's. A locked set is rejected before its cards are looked up. With a
  // locked set full of matching cards and an open set without one, the result is false.
  return std::ranges::any_of(
      StaticCollectibleDecks::GetActiveCollectibleSetsForExchangeEvent(eventId, GameServices::GetCurrentTimestamp()),
      [&](std::uint64_t id) {
        const auto set = FindCardSet(id);
        return set && locks.GetCollectibleSetLocks(id).IsEmpty() && std::ranges::any_of(set->GetItemIds(), isTraded);
      });
}

}  // namespace

// Opens the running exchange event from the home screen.
class ExchangeEventIcon
    : public RefreshedOn<Component, ExchangeEventUpdateData, Season, LevelUpRewards, TutorialStoppedEventData>,
      public IHomeIcon {
 public:
  bool IsEnabled() const override { return _isEnabled; }
  Event<bool>& OnEnabledChanged() override { return _onEnabledChanged; }

 private:
  friend struct ExchangeEventIconType;

  // Missing data counts as being in the tutorial: while a tutorial is active, the icon stays off
  // until the player is loaded and the flag has been sent as false.
  static bool IsInTutorial() {
    if (!IsAnyTutorialActive()) return false;
    const Root& root = Live();
    if (!root.Player) return true;
    const auto& isTutorialUser = root.Player->IsTutorialUser;
    return !isTutorialUser.IsSent() || isTutorialUser.Value();
  }

  void Refresh() override {
    const auto events = CollectiblesDataProvider::ExchangeEvents();
    _exchangeEvent = events ? events->GetCurrentEvent(GameServices::GetCurrentTimestamp()) : nullptr;
    // The null check has to come first, because the last condition reads the event's id.
    _isEnabled = _exchangeEvent && !IsInTutorial() && HasOpenCards(_exchangeEvent->Id.Value());
    _switch->SetState(_isEnabled);
    // Listeners are told on each refresh, even if the value has not changed.
    _onEnabledChanged.Invoke(_isEnabled);
    // The icon is already switched off at this point, and there is no end time to count down to.
    if (!_exchangeEvent) return;
    _timer->SetTimer(&GameServices::GetCurrentTimestamp, _exchangeEvent->EndTimestamp.Value(),
                     WhileAlive(this, [this] { Refresh(); }));
    const auto definition = ExchangeEventUtils::GetDefinition(_exchangeEvent->Id.Value());
    _asset->LoadAssetAsync(definition ? definition->HomeIconAssetId : 0);
  }

  // Does nothing without a definition, because its type picks the panel: Golden opens
  // ExchangeEventPopup, and GoldenEvent opens ExchangeEventPopup_CE.
  void OpenExchangeEventPopup() {
    const std::uint64_t id = _exchangeEvent ? _exchangeEvent->Id.Value() : 0;
    const auto definition = ExchangeEventUtils::GetDefinition(id);
    if (!definition) return;
    PanelsManager::Show(
        ExchangeEventUtils::SelectByExchangeEventType(definition->Type, CollectiblesPanelType::ExchangeEventPopup,
                                                      CollectiblesPanelType::ExchangeEventPopup_CE),
        std::make_shared<ExchangeEventPopupConfig>(id));
  }

  Ref<MultiSwitch> _switch;
  Ref<GenericTimerBehaviour> _timer;
  Ref<AssetImage> _asset;

  std::shared_ptr<ExchangeEvent> _exchangeEvent;
  bool _isEnabled = false;
  Event<bool> _onEnabledChanged;
};

TYPE(ExchangeEventIcon, Component) {
  Field("_switch", &ExchangeEventIcon::_switch);
  Field("_timer", &ExchangeEventIcon::_timer);
  Field("_asset", &ExchangeEventIcon::_asset);
  Handler("OpenExchangeEventPopup", &ExchangeEventIcon::OpenExchangeEventPopup);
}

}  // namespace Zemlo
