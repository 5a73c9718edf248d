/*
 * Runs the panel of one exchange event, with a slot for the card to send, the friend who gets it
 * and a slot for the card to ask for. OnSetup finds the event and starts its timer.
 * SetupCollectibles then derives the slots, the friend, the switches and the limit texts from the
 * trading limits and the local choices, and it runs again when the limits, the player's items or
 * the card in a slot change. What the limits record as sent or requested wins over a local choice.
 * Sending and requesting each start a server request and show a summary afterwards.
 */
#include "framework/net/SendRequest.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleEvents.h"
#include "game/cards/core/logic/CardRequests.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/cards/core/model/ExchangeEvents.h"
#include "game/cards/exchange/ExchangeEventCollectibleSlot.h"
#include "game/cards/exchange/ExchangeEventPopupConfig.h"
#include "game/cards/exchange/ExchangeEventUtils.h"
#include "game/cards/exchange/SelectCollectibleForEventPanel.h"
#include "game/cards/trading/TradingLimits.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/guilds/friends/FriendSlot.h"
#include "game/model/player/PlayerItems.h"
#include "game/shell/contracts/CollectiblesPanelType.h"
#include "game/shell/contracts/configs/CollectiblesSummaryPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// An exchange event, in which the player can send one card to a friend and ask for one.
class ExchangeEventPopup
    : public ListeningTo<ConfiguredPanel<ExchangeEventPopupConfig>, CollectibleRequestsDataChanged, PlayerItems> {
 public:
  void OnEvent(CollectibleRequestsDataChanged&) override { SetupCollectibles(); }
  // The number of copies decides whether the chosen card can be sent, so a change of the items has
  // to be evaluated again.
  void OnEvent(PlayerItems&) override { SetupCollectibles(); }

 private:
  friend struct ExchangeEventPopupType;
  using CardId = ExchangeEventCollectibleSlot::CardId;

  void OnEnable() override {
    ListeningWhileEnabled::OnEnable();
    // These subscriptions are paired with the ones removed in OnDisable, so that reopening the
    // panel does not add them a second time.
    _collectibleToSend->CollectibleChangedEvent().Subscribe(this, &ExchangeEventPopup::SetupCollectibles);
    _collectibleToRequest->CollectibleChangedEvent().Subscribe(this, &ExchangeEventPopup::SetupCollectibles);
  }
  void OnDisable() override {
    ListeningWhileEnabled::OnDisable();
    _collectibleToSend->CollectibleChangedEvent().Unsubscribe(this, &ExchangeEventPopup::SetupCollectibles);
    _collectibleToRequest->CollectibleChangedEvent().Unsubscribe(this, &ExchangeEventPopup::SetupCollectibles);
  }

  void OnSetup(const Config& config, int /*tabIndex*/) override {
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    const auto events = CollectiblesDataProvider::ExchangeEvents();
    // Assigned before the slots are touched: clearing a slot below can raise its change event, and
    // SetupCollectibles reads this field.
    _exchangeEvent = events ? events->GetEvent(config.ExchangeEventId) : nullptr;
    if (!_exchangeEvent || _exchangeEvent->GetState(now) == SeasonEventState::Finished) {
      Close();
      return;
    }
    const auto definition = ExchangeEventUtils::GetDefinition(config.ExchangeEventId);
    // An event without a definition falls back to Golden, which also selects the default look of
    // the panels opened from here.
    _exchangeEventType = definition ? definition->Type : ExchangeEventType::Golden;
    _exchangeOption = ExchangeOptionExtensions::FromExchangeEventType(_exchangeEventType);
    _eventTimer->SetTimer(&GameServices::GetCurrentTimestamp, _exchangeEvent->EndTimestamp.Value(),
                          WhileAlive(this, [this] { Close(); }));
    _title->ShowTag(definition ? ClientStringsExt::GetTag(definition->NameTag) : std::string());
    // The choices are kept if the panel is set up again. Otherwise they have to be cleared before
    // SetupCollectibles, which falls back to the ids left in the slots.
    if (!IsSetUpAgain()) {
      _selectedFriendId.reset();
      _collectibleToSend->SetId({});
      _collectibleToRequest->SetId({});
    }
    SetupCollectibles();
  }

  // Setting up a slot can raise its change event and so enter this method again. That ends by
  // itself, because SetId stores the new id before it raises the event: if the slot shows card 5
  // and the limits report 7, the nested call sets 7 once more, which is no change.
  void SetupCollectibles() {
    const CollectibleRequests* limits = TradingLimits();
    if (limits == nullptr || !_exchangeEvent) {
      _collectibleToSend->Setup({}, /*isLocked=*/true);
      _collectibleToRequest->Setup({}, /*isLocked=*/true);
      return;
    }
    const std::uint64_t event = _exchangeEvent->Id.Value();
    // One card can be sent per event, so no longer being allowed to send is read as having sent.
    // The same goes for the request.
    _itemSent = !limits->CanSendExchangeEventItem(event);
    _itemRequested = !limits->CanRequestExchangeEventItem(event);
    const CardId sent = limits->GetExchangeEventSentCollectible(event);
    const CardId requested = limits->GetExchangeEventRequestedCollectible(event);
    _collectibleToSend->Setup(sent ? sent : _collectibleToSend->Id(), _itemSent);
    _collectibleToRequest->Setup(requested ? requested : _collectibleToRequest->Id(), _itemRequested);
    _hasCardToSend = _collectibleToSend->Id().has_value();
    // The recorded receiver goes first, then the friend chosen here, then 0 for nobody. With 42
    // recorded and 7 chosen, 42 is shown.
    ShowFriend(limits->GetExchangeEventSentCollectibleReceiver(event).value_or(_selectedFriendId.value_or(0)));
    ShowIfCanSend();
    _canRequestSelectedItem = _collectibleToRequest->Id() && !_itemRequested;
    // Shows 0 of 1 before the card is sent and 1 of 1 afterwards.
    _sendLimit->SetText(_itemSent ? 1 : 0, 1);
    _requestLimit->SetText(_itemRequested ? 1 : 0, 1);
  }

  void ShowFriend(std::int64_t playerId) {
    _hasFriend = playerId > 0;
    _friend->Setup(playerId);
  }
  // Sending needs at least two copies, so that the player keeps one: a card held twice can be
  // sent, a card held once cannot. It reads _itemSent, which SetupCollectibles therefore sets
  // first.
  void ShowIfCanSend() {
    const std::uint64_t card = _collectibleToSend->Id().value_or(0);
    _canSendSelectedItem = !_itemSent && _selectedFriendId && PlayerItemsExtensions::GetAmount(card) > 1;
  }

  // The card to send.

  void OnSendSetupBegin() {
    // Once the card has been sent, neither it nor the friend can be changed.
    if (_itemSent) return;
    ShowCards(CollectiblesPanelType::SelectCollectibleForEventSendPanel,
              CollectiblesPanelType::SelectCollectibleForExchangeEventSend_CE, &ExchangeEventPopup::OnCardToSendChosen);
  }
  // Goes straight on to the choice of a friend. An empty result clears the slot and stops there.
  void OnCardToSendChosen(CardId card) {
    _collectibleToSend->SetId(card);
    if (card) ShowReceivers(*card);
  }
  // Without a card, the player has to choose one first.
  void OnFriendSetupBegin() {
    if (_itemSent) return;
    if (const CardId card = _collectibleToSend->Id()) {
      ShowReceivers(*card);
    } else {
      OnSendSetupBegin();
    }
  }
  void ShowReceivers(std::uint64_t card) {
    ExchangeEventUtils::ShowReceivers(_exchangeEventType, card,
                                      WhileAlive(this, [this](std::int64_t playerId) { OnFriendChosen(playerId); }));
  }
  // An id of 0 or less means that nobody was chosen, and it drops an earlier choice. Choosing a
  // friend raises no slot event, so the friend and the send switch are updated here.
  void OnFriendChosen(std::int64_t playerId) {
    _selectedFriendId = playerId > 0 ? std::optional(playerId) : std::nullopt;
    ShowFriend(playerId);
    ShowIfCanSend();
  }
  void SendCollectibleToFriend() {
    if (!_canSendSelectedItem) return;
    const std::uint64_t card = *_collectibleToSend->Id();
    // The callback holds a copy of the card and calls a static method, so the summary does not
    // depend on this panel. The slot is locked when SetupCollectibles finds the card recorded in
    // the limits.
    SendRequest<Messages::CardsSendRequestedItemMessage>(card, *_selectedFriendId, _exchangeEvent->Id.Value())
        .Then([card] { ShowSummary(CollectiblesPanelType::CollectiblesSent, card); });
  }

  // The card to ask for.

  void OnRequestSetupBegin() {
    if (_itemRequested) return;
    ShowCards(CollectiblesPanelType::SelectCollectibleForEventRequestPanel,
              CollectiblesPanelType::SelectCollectibleForExchangeEventRequest_CE,
              &ExchangeEventPopup::OnCardToRequestChosen);
  }
  // If the card is a new one, the slot's change event leads to SetupCollectibles, which updates
  // _canRequestSelectedItem.
  void OnCardToRequestChosen(CardId card) { _collectibleToRequest->SetId(card); }
  void RequestCollectible() {
    if (!_canRequestSelectedItem) return;
    const std::uint64_t card = *_collectibleToRequest->Id();
    SendRequest<Messages::CardsRequestItemMessage>(card, _exchangeEvent->Id.Value()).Then([card] {
      ShowSummary(CollectiblesPanelType::CollectiblesRequestedPanel, card);
    });
  }

  // The handler is a member pointer, so that sending and requesting can share this code. The
  // callback captures `this`, hence the WhileAlive wrapper.
  void ShowCards(CollectiblesPanelType panel, CollectiblesPanelType cardEventPanel,
                 void (ExchangeEventPopup::*onChosen)(CardId)) {
    const auto config = std::make_shared<SelectCollectibleForEventPanelConfig>();
    config->ExchangeEventType = _exchangeEventType;
    config->OnClosed = WhileAlive(this, [this, onChosen](CardId card) { (this->*onChosen)(card); });
    PanelsManager::Show(ExchangeEventUtils::SelectByExchangeEventType(_exchangeEventType, panel, cardEventPanel),
                        config);
  }
  static void ShowSummary(CollectiblesPanelType panel, std::uint64_t card) {
    PanelsManager::Show(panel, std::make_shared<CollectiblesSummaryPanelConfig>(card));
  }

  BoolMultiSwitchProperty _canSendSelectedItem;
  BoolMultiSwitchProperty _canRequestSelectedItem;
  // This switch and the next one also guard the handlers: _itemSent blocks the choice of a card to
  // send and of a friend, _itemRequested the choice of a card to ask for.
  BoolMultiSwitchProperty _itemSent;
  BoolMultiSwitchProperty _itemRequested;
  BoolMultiSwitchProperty _hasCardToSend;
  BoolMultiSwitchProperty _hasFriend;
  EnumMultiSwitchProperty<ExchangeOption> _exchangeOption;
  Ref<ExchangeEventCollectibleSlot> _collectibleToSend;
  Ref<ExchangeEventCollectibleSlot> _collectibleToRequest;
  Ref<FriendSlot> _friend;
  Ref<GenericTimerBehaviour> _eventTimer;
  Ref<TextSetter> _sendLimit;     // {0}: used, {1}: most
  Ref<TextSetter> _requestLimit;  // the same
  Ref<TextSetter> _title;

  // Null if OnSetup has not found the event. SetupCollectibles treats that like missing limits.
  std::shared_ptr<ExchangeEvent> _exchangeEvent;
  // Either empty or above 0, since OnFriendChosen turns other ids into an empty value.
  // ShowIfCanSend relies on this and tests just for presence.
  std::optional<std::int64_t> _selectedFriendId;
  ExchangeEventType _exchangeEventType = ExchangeEventType::Golden;
};

// For the cards of card events. Only its template differs.
class ExchangeEventPopup_CE : public ExchangeEventPopup {};

TYPE(ExchangeEventPopup, GamePanel) {
  Field("_canSendSelectedItem", &ExchangeEventPopup::_canSendSelectedItem);
  Field("_canRequestSelectedItem", &ExchangeEventPopup::_canRequestSelectedItem);
  Field("_itemSent", &ExchangeEventPopup::_itemSent);
  Field("_itemRequested", &ExchangeEventPopup::_itemRequested);
  Field("_hasCardToSend", &ExchangeEventPopup::_hasCardToSend);
  Field("_hasFriend", &ExchangeEventPopup::_hasFriend);
  Field("_exchangeOption", &ExchangeEventPopup::_exchangeOption);
  Field("_collectibleToSend", &ExchangeEventPopup::_collectibleToSend);
  Field("_collectibleToRequest", &ExchangeEventPopup::_collectibleToRequest);
  Field("_friend", &ExchangeEventPopup::_friend);
  Field("_eventTimer", &ExchangeEventPopup::_eventTimer);
  Field("_sendLimit", &ExchangeEventPopup::_sendLimit);
  Field("_requestLimit", &ExchangeEventPopup::_requestLimit);
  Field("_title", &ExchangeEventPopup::_title);
  Handler("OnSendSetupBegin", &ExchangeEventPopup::OnSendSetupBegin);
  Handler("OnFriendSetupBegin", &ExchangeEventPopup::OnFriendSetupBegin);
  Handler("SendCollectibleToFriend", &ExchangeEventPopup::SendCollectibleToFriend);
  Handler("OnRequestSetupBegin", &ExchangeEventPopup::OnRequestSetupBegin);
  Handler("RequestCollectible", &ExchangeEventPopup::RequestCollectible);
}
// The fields and handlers come from the ExchangeEventPopup entry, which is named as the base.
TYPE(ExchangeEventPopup_CE, ExchangeEventPopup) {}

}  // namespace Zemlo
