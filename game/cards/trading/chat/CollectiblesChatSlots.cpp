/*
 * Shows two kinds of chat message, a request for a card and a shared set, and the button that
 * shares a set. A request slot reads its ids from the chat entry in Setup, then keeps two things
 * up to date separately: the state of the request, which a timer moves to expired, and whether the
 * player can send the card, which item and limit events recompute. The set slot reads its entry
 * anew on each event. The share button follows the set view's property and sends through the chat
 * service once a channel is chosen.
 */
#include "game/cards/trading/chat/CollectiblesChatSlots.h"

#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/net/SendRequest.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/logic/CardRequests.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/cards/core/model/ExchangeEvents.h"
#include "game/cards/core/model/PlayerCollectibles.h"
#include "game/cards/trading/TradingLimits.h"
#include "game/cards/views/card/CollectibleBehaviour.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/flow/GameServices.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/contracts/CollectiblesPanelType.h"
#include "game/shell/contracts/configs/ChatShareInfoPanelConfig.h"
#include "game/shell/contracts/configs/CollectiblesSummaryPanelConfig.h"
#include "game/shell/items/ItemSlot.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

using CollectibleRequestState = CollectibleRequestChatSlot::RequestState;
ENUM(CollectibleRequestState, Pending, Consumed, Expired);

TYPE(CollectibleRequestChatSlot, ChatSlot) {
  Field("_collectible", &CollectibleRequestChatSlot::_collectible);
  Field("_isRequest", &CollectibleRequestChatSlot::_isRequest);
  Field("_canSend", &CollectibleRequestChatSlot::_canSend);
  Field("_isLimitReached", &CollectibleRequestChatSlot::_isLimitReached);
  Field("_isGoldenCard", &CollectibleRequestChatSlot::_isGoldenCard);
  Field("_requestState", &CollectibleRequestChatSlot::_requestState);
  Handler("SendCollectible", &CollectibleRequestChatSlot::SendCollectible);
}
TYPE(ChatSharedDeckInfoSlot, ChatSlot) {
  Field("_set", &ChatSharedDeckInfoSlot::_set);
}

// A request.

void CollectibleRequestChatSlot::Setup(const ConfigPtr& config) {
  ChatSlot::Setup(config);
  // A slot can be set up again with another entry, and a timer left from the previous one would
  // then call ShowState for the wrong request.
  _expiry.Cancel();
  // Zero marks an entry that is missing or asks for no card. The code below and RefreshCanSend
  // both stop on it, so the remaining ids matter only when it is not zero.
  _collectibleId = Entry() ? ChatEntryExtensions::RequestedItem(*Entry()) : 0;
  _isRequest = _collectibleId != 0;
  if (_collectibleId == 0) {
    _canSend = false;
    _isLimitReached = false;
    _isGoldenCard = false;
    return;
  }
  _requestId = ChatEntryExtensions::ItemRequestId(*Entry());
  _exchangeEventId = ChatEntryExtensions::ExchangeEventId(*Entry());
  _senderId = Entry()->SenderId.Value();
  const auto card = FindStaticItem(_collectibleId);
  // A card that is not found in the static data is shown as golden too.
  _isGoldenCard = !card || StaticItemExtensions::NonExchangeable(*card);
  ItemConfig shown(_collectibleId, 1);
  _collectible->Setup(shown);
  ShowState();
  RefreshCanSend();
}

// A request id of zero takes precedence over the time, so such a request shows as consumed even
// after its expiry. While the request is pending, the method schedules itself for the expiry,
// where the comparison with >= makes it expired: with an expiry of 500, it is pending at 499 and
// expired at 500.
void CollectibleRequestChatSlot::ShowState() {
  const std::int64_t expiry = ExpiryTimestamp();
  if (_requestId == 0) {
    _requestState = RequestState::Consumed;
  } else if (GameServices::GetCurrentTimestamp() >= expiry) {
    _requestState = RequestState::Expired;
  } else {
    _requestState = RequestState::Pending;
    _expiry.Schedule(expiry, WhileAlive(this, [this] { ShowState(); }));
  }
}

// An ordinary request lasts a fixed time from its message, while one for an exchange event lasts
// until the event ends. A message older than the event's current start belongs to an earlier run,
// and its expiry is 0, as it is for an unknown event, which ShowState treats as long past. For
// example, if the event runs from 1000 to 2000, a message from 1200 expires at 2000, and one from
// 900 has already expired.
std::int64_t CollectibleRequestChatSlot::ExpiryTimestamp() const {
  if (_exchangeEventId == 0) {
    return Entry()->TimestampSeconds + CollectibleRequests::NormalItemRequestDurationSeconds;
  }
  const auto events = CollectiblesDataProvider::ExchangeEvents();
  const auto event = events ? events->GetEvent(_exchangeEventId) : nullptr;
  const bool isOfThisRun = event && Entry()->TimestampSeconds >= event->StartTimestamp.Value();
  return isOfThisRun ? event->EndTimestamp.Value() : 0;
}

void CollectibleRequestChatSlot::RefreshCanSend() {
  // Item and limit events also reach slots whose message asks for no card.
  if (_collectibleId == 0) return;
  const bool hasSpare = HasSpareForSender();
  const bool isWithinLimit = IsWithinExchangeLimit();
  _canSend = hasSpare && isWithinLimit;
  // The limit is reported only to a player who could otherwise send. Without a spare card both
  // switches are off; with a spare card, exactly one of them is on.
  _isLimitReached = hasSpare && !isWithinLimit;
}

bool CollectibleRequestChatSlot::HasSpareForSender() const {
  const bool isOthers = _senderId >= 1 && _senderId != MyPlayerId();
  // More than one copy is needed, so that the player keeps one: an amount of 2 allows sending, an
  // amount of 1 does not. The player's own requests and invalid sender ids are ruled out before
  // the amount is looked up.
  return isOthers && PlayerItemsExtensions::GetAmount(_collectibleId) > 1;
}

bool CollectibleRequestChatSlot::IsWithinExchangeLimit() const {
  const CollectibleRequests* limits = TradingLimits();
  // The limit concerns only requests tied to an exchange event. Until the limits are available,
  // the request counts as within them.
  return _exchangeEventId == 0 || limits == nullptr || limits->CanSendExchangeEventItem(_exchangeEventId);
}

void CollectibleRequestChatSlot::SendCollectible() {
  if (_canSend && _collectibleId != 0 && _requestId != 0) {
    SendRequest<Messages::CardsSendRequestedItemMessage>(_collectibleId, _senderId, _exchangeEventId, _requestId)
        .Then([card = _collectibleId] {
          PanelsManager::Show(CollectiblesPanelType::CollectiblesSent,
                              std::make_shared<CollectiblesSummaryPanelConfig>(card));
        });
    return;
  }
  // Reached when the card cannot be sent. Only a request of an exchange event for which the limits
  // already record a sent card gets an alert; in other cases the click does nothing.
  const CollectibleRequests* limits = TradingLimits();
  if (_exchangeEventId != 0 && limits != nullptr && limits->GetExchangeEventSentCollectible(_exchangeEventId))
    ErrorNotifier::ShowAlert("I_GOLDEN_CARD_SEND_LIMIT_REACHED");
}

// A shared set.

void ChatSharedDeckInfoSlot::Setup(const ConfigPtr& config) {
  ChatSlot::Setup(config);
  ShowSet();
}

void ChatSharedDeckInfoSlot::ShowSet() {
  const std::uint64_t setId = Entry() ? Entry()->GetDeckInfoMessage() : 0;
  if (setId == 0) return;
  // The set is shown as it stands in the album of the message's sender, not in that of the viewer.
  _set->Setup({.CollectiblesSetId = setId, .PlayerId = Entry()->SenderId.Value(), .IsPreview = true});
}

// The button that shares a set of the player's own album. Wire the set view's property to OnPropertyChanged.
class ChatShareDeckInfo : public Collectable {
  friend struct ChatShareDeckInfoType;

  // Copies the id of the shown set, so that Share needs no access to the view. A null property is
  // read as a default config. Sharing needs a set of the player's own album and no active
  // tutorial.
  void OnPropertyChanged(Ref<CollectiblesSetViewConfigProperty> property) {
    const CollectiblesSetView::Config shown = property ? property->Value() : CollectiblesSetView::Config();
    _setId = shown.CollectiblesSetId;
    _canShare = _setId != 0 && shown.PlayerId == MyPlayerId() && !IsAnyTutorialActive();
  }

  void Share() {
    if (!_canShare) return;
    const auto config = std::make_shared<ChatShareInfoPanelConfig>();
    // Every channel is offered except those whose config has one of these two types.
    config->ShouldChatTabEnabled = [](IChatTabController&, const ChatConfig& channel) {
      return dynamic_cast<const MyChatConfig*>(&channel) == nullptr &&
             dynamic_cast<const EventChatConfig*>(&channel) == nullptr;
    };
    // The set id is captured by value, so a change of the shown set while the panel is open does
    // not alter what is shared.
    config->ShareAction = [setId = _setId](const std::shared_ptr<const ChatConfig>& channel) {
      auto* chats = FindService<IChatController>();
      // Closed before the service is checked, so the panel goes away even if there is no chat
      // service.
      PanelsManager::Close(PanelType::ChatShareInfo);
      if (chats == nullptr) return;
      chats->ShareDeckInfo(setId, *channel).Then([](ChatMessageStatus status) {
        // Other statuses bring no alert from here.
        if (status == ChatMessageStatus::Ok) ErrorNotifier::ShowAlert("I_SHARED_SUCCESSFULLY");
      });
    };
    PanelsManager::Show(PanelType::ChatShareInfo, config);
  }

  BoolMultiSwitchProperty _canShare;

  std::uint64_t _setId = 0;
};

TYPE(ChatShareDeckInfo, Collectable) {
  Field("_canShare", &ChatShareDeckInfo::_canShare);
  Handler("OnPropertyChanged", &ChatShareDeckInfo::OnPropertyChanged);
  Handler("Share", &ChatShareDeckInfo::Share);
}

}  // namespace Zemlo
