/*
 * Implements the buttons that request or send a card, with one class per situation. FindObstacle
 * runs a list of conditions and returns the message of the first one that is not met; an empty
 * result means that the action is open. A click sends the request at once or first opens panels to
 * choose a receiver, and after a successful answer the callback runs and a result panel appears.
 * The limits and the current exchange event are looked up anew for each check and click and are
 * not kept in the buttons.
 */
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/net/SendRequest.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/cards/core/logic/CardRequests.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/cards/exchange/ExchangeEventUtils.h"
#include "game/cards/trading/TradingLimits.h"
#include "game/cards/trading/actions/ContextActions.h"
#include "game/cards/trading/panels/SelectCollectiblesForSendPanel.h"
#include "game/cards/trading/panels/SelectFriendPanel.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerItems.h"
#include "game/shell/contracts/CollectiblesPanelType.h"
#include "game/shell/contracts/configs/CollectiblesSummaryPanelConfig.h"
#include "game/shell/contracts/configs/GuildChatPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

namespace {

void ShowSentCard(std::uint64_t card) {
  PanelsManager::Show(CollectiblesPanelType::CollectiblesSent, std::make_shared<CollectiblesSummaryPanelConfig>(card));
}

// The request is among the messages of the card channel.
void ShowRequestedCard(std::uint64_t card) {
  PanelsManager::Show(PanelType::GuildChat,
                      std::make_shared<GuildChatPanelConfig>(std::make_shared<CollectiblesChatConfig>()));
  // The second panel follows five frames after the chat, so that the chat is open by then and the
  // panel comes after it.
  constexpr std::int32_t FramesToOpenChat = 5;
  GameServices::CoroutineRunner()->ScheduleWithFrames(FramesToOpenChat, [card] {
    PanelsManager::Show(CollectiblesPanelType::CollectiblesRequestedPanel,
                        std::make_shared<CollectiblesSummaryPanelConfig>(card));
  });
}

void RequestCard(std::uint64_t card, std::optional<std::uint64_t> exchangeEvent, std::function<void()> onRequested) {
  SendRequest<Messages::CardsRequestItemMessage>(card, exchangeEvent)
      .Then([card, onRequested = std::move(onRequested)] {
        // The callback comes before the panels, so the view that started the request can react
        // before something new is shown. It may be empty, and calling an empty std::function would
        // throw.
        if (onRequested) onRequested();
        ShowRequestedCard(card);
      });
}

void SendCard(std::uint64_t card, std::int64_t receiver, std::uint64_t exchangeEvent, std::function<void()> onSent) {
  SendRequest<Messages::CardsSendRequestedItemMessage>(card, receiver, exchangeEvent)
      .Then([card, onSent = std::move(onSent)] {
        if (onSent) onSent();
        ShowSentCard(card);
      });
}

// An exchange event that trades the card.
struct CardExchange {
  // A card without an exchange type is treated as GoldenEvent. Type is initialized before the body
  // runs, which matters because the event is looked up by it. EventId stays 0 if the event data is
  // missing or no event of this type is running.
  explicit CardExchange(std::uint64_t card)
      : Type(ExchangeEvents::GetExchangeEventType(card).value_or(ExchangeEventType::GoldenEvent)) {
    const auto events = CollectiblesDataProvider::ExchangeEvents();
    const auto event = events ? events->GetCurrentEvent(GameServices::GetCurrentTimestamp(), Type) : nullptr;
    if (event) EventId = event->Id.Value();
  }
  // Decides between the two families of messages: those for super exchange events and those for
  // the other ones.
  bool IsDiamond() const {
    return ExchangeOptionExtensions::FromExchangeEventType(Type) == ExchangeOption::SuperExchangeEventOnly;
  }

  ExchangeEventType Type;
  std::uint64_t EventId = 0;  // 0: none is running
};

std::uint64_t SetOf(std::uint64_t card) {
  const auto set = FindCardSetOf(card);
  // 0 stands for a card that belongs to no set.
  return set ? set->Key : 0;
}

// The running card event with the card's set, or null.
std::shared_ptr<CollectibleEvent> FindEventOf(std::uint64_t card) {
  return FindCurrentCardEventWith(SetOf(card));
}

// The conditions. Each returns the message that says why it is not met, if so.
using Obstacle = std::optional<ContextActionMessageType>;
using enum ContextActionMessageType;

// Turns a condition into an obstacle: Unless(true, NoDuplicates) is empty, Unless(false,
// NoDuplicates) is NoDuplicates.
Obstacle Unless(bool isMet, ContextActionMessageType message) {
  return isMet ? Obstacle() : message;
}
Obstacle HasMyPlayerDuplicatesCondition(std::uint64_t card) {
  // One copy stays with the player, so sending needs a second: an amount of 2 passes, 1 does not.
  return Unless(PlayerItemsExtensions::GetAmount(card) > 1, NoDuplicates);
}
Obstacle DoMyPlayerOwnCondition(std::uint64_t card) {
  // Requests are for cards that the player lacks: 0 passes, 1 gives HasAny.
  return Unless(PlayerItemsExtensions::GetAmount(card) < 1, HasAny);
}
Obstacle NormalSendLimitReachedCondition() {
  const CollectibleRequests* limits = TradingLimits();
  // Missing limits do not block a normal send, and neither do they block a normal request. Any
  // remaining count other than 0 passes.
  return Unless(limits == nullptr || limits->RemainingSendItemActions() != 0, NormalSendLimitReached);
}
Obstacle NormalRequestLimitReachedCondition() {
  const CollectibleRequests* limits = TradingLimits();
  return Unless(limits == nullptr || limits->CanRequestItem(), NormalRequestLimitReached);
}
Obstacle IsExchangeEventActiveCondition(const CardExchange& exchange) {
  return Unless(exchange.EventId != 0, exchange.IsDiamond() ? SuperExchangeEventInactive : ExchangeEventInactive);
}
Obstacle ExchangeEventSendLimitReachedCondition(const CardExchange& exchange) {
  const CollectibleRequests* limits = TradingLimits();
  // Here missing limits do block, in contrast to the normal conditions. The same holds for
  // requests in an exchange event.
  return Unless(limits != nullptr && limits->CanSendExchangeEventItem(exchange.EventId),
                exchange.IsDiamond() ? SuperExchangeEventSendLimitReached : ExchangeEventSendLimitReached);
}
Obstacle ExchangeEventRequestLimitReachedCondition(const CardExchange& exchange) {
  const CollectibleRequests* limits = TradingLimits();
  return Unless(limits != nullptr && limits->CanRequestExchangeEventItem(exchange.EventId),
                exchange.IsDiamond() ? SuperExchangeEventRequestLimitReached : ExchangeEventRequestLimitReached);
}
// For the cards of event sets.
Obstacle IsCollectibleEventActiveCondition(std::uint64_t card) {
  return Unless(FindEventOf(card) != nullptr, CollectiblesEventInactive);
}
Obstacle IsTimeLockedCondition(std::uint64_t card) {
  const auto event = FindEventOf(card);
  // Fails for a closed set and also when no running event has the set.
  return Unless(event && event->IsSetUnlocked(SetOf(card), GameServices::GetCurrentTimestamp()), TimeLocked);
}

// The order of the list is the priority of the messages: for an empty entry, NoDuplicates and
// TimeLocked the result is NoDuplicates. The conditions are evaluated before the call, so a later
// one must cope with the failure of an earlier one.
Obstacle FirstOf(std::initializer_list<Obstacle> conditions) {
  const auto found = std::ranges::find_if(conditions, &Obstacle::has_value);
  return found == conditions.end() ? Obstacle() : *found;
}

}  // namespace

// The player's own album.

class MyCollectionNormalRequestAction : public ContextActionBehaviour {
  friend struct MyCollectionNormalRequestActionType;

  Obstacle FindObstacle() const override {
    return FirstOf({DoMyPlayerOwnCondition(CardId()), NormalRequestLimitReachedCondition()});
  }
  Message DefaultInfoMessageType() const override { return NormalRequestActive; }
  // Runs at the end of each Refresh. While a request is possible the timer is hidden; otherwise it
  // counts down to the next one and then refreshes the button, which brings the flow back here.
  void UpdateUI() override {
    const CollectibleRequests* limits = TradingLimits();
    if (limits == nullptr || limits->CanRequestItem()) {
      _timer->StopAndHideTimer();
    } else {
      // The extra 1 puts the refresh after the stated moment and not on it: for a timestamp of
      // 1000 the timer runs to 1001.
      _timer->SetTimer(&GameServices::GetCurrentTimestamp, limits->NextItemRequestTimestamp() + 1,
                       WhileAlive(this, [this] { Refresh(); }));
    }
  }
  // The empty optional marks a request outside of any exchange event.
  void OnButtonClicked() override { RequestCard(CardId(), {}, OnActionPerformed()); }

  Ref<GenericTimerBehaviour> _timer;
};

class MyCollectionExchangeEventRequestAction : public ContextActionBehaviour {
  Obstacle FindObstacle() const override {
    const CardExchange exchange(CardId());
    // The inactive event comes first, since its id is 0 then and a message about the limit would
    // mislead the player.
    return FirstOf({IsExchangeEventActiveCondition(exchange), DoMyPlayerOwnCondition(CardId()),
                    ExchangeEventRequestLimitReachedCondition(exchange)});
  }
  // Looks the event up again, as it may have changed since the last refresh.
  void OnButtonClicked() override { RequestCard(CardId(), CardExchange(CardId()).EventId, OnActionPerformed()); }
};

class MyCollectionNormalSendAction : public ContextActionBehaviour {
  Obstacle FindObstacle() const override {
    return FirstOf({HasMyPlayerDuplicatesCondition(CardId()), NormalSendLimitReachedCondition()});
  }
  void OnButtonClicked() override {
    const auto config = std::make_shared<SelectFriendPanelConfig>();
    // The lambda holds copies of the card and the callback and not the button itself, so it still
    // works if the button is gone by the time a friend is chosen.
    config->OnClosed = [card = CardId(), onSent = OnActionPerformed()](std::int64_t receiver) {
      // A receiver below 1 is no player, so the flow ends without a second panel.
      if (receiver < 1) return;
      const auto choice = std::make_shared<SelectCollectiblesForSendPanelConfig>();
      choice->PlayerId = receiver;
      choice->InitiallySelected = card;
      // The sending is left to the next panel. The callback runs only if that panel reports that
      // cards were sent.
      choice->OnContextLeft = [onSent](bool wereSent) {
        if (wereSent && onSent) onSent();
      };
      PanelsManager::Show(CollectiblesPanelType::SelectCollectiblesForSend, choice);
    };
    PanelsManager::Show(CollectiblesPanelType::SelectFriendPanel, config);
  }
};

class MyCollectionExchangeEventSendAction : public ContextActionBehaviour {
  Obstacle FindObstacle() const override {
    const CardExchange exchange(CardId());
    return FirstOf({IsExchangeEventActiveCondition(exchange), HasMyPlayerDuplicatesCondition(CardId()),
                    ExchangeEventSendLimitReachedCondition(exchange)});
  }
  void OnButtonClicked() override {
    ExchangeEventUtils::ShowReceivers(CardExchange(CardId()).Type, CardId(),
                                      [card = CardId(), onSent = OnActionPerformed()](std::int64_t receiver) {
                                        // The event is looked up when the receiver is known,
                                        // because time has passed since the click. As above, a
                                        // receiver that is not positive ends the flow.
                                        if (receiver > 0) SendCard(card, receiver, CardExchange(card).EventId, onSent);
                                      });
  }
};

// Another player's album.

class OtherPlayerSendAction : public ContextActionBehaviour {
 protected:
  void OnEnable() override {
    ContextActionBehaviour::OnEnable();
    // The friends may arrive after the first Refresh. Repeating it then lets a button open that
    // was blocked with PlayerIsNotFriend.
    _friendsLoader->FriendsLoadedEvent().Subscribe(this, &OtherPlayerSendAction::Refresh);
  }
  void OnDisable() override {
    // The loader may be destroyed before this object, so the reference is tested here.
    if (_friendsLoader) _friendsLoader->FriendsLoadedEvent().Unsubscribe(this, &OtherPlayerSendAction::Refresh);
    ContextActionBehaviour::OnDisable();
  }
  Obstacle IsFriendCondition() const {
    const auto guild = FindGuild(MyGuildId());
    // Members of the player's own guild count as friends. The guild, its member list or the entry
    // may be missing, and then the loaded friends decide alone.
    const bool isMate = guild && guild->Members && guild->Members->GetMember(PlayerId());
    return Unless(isMate || _friendsLoader->Friends().contains(PlayerId()), PlayerIsNotFriend);
  }

 private:
  friend struct OtherPlayerSendActionType;
  Ref<FriendsLoader> _friendsLoader;
};

class OtherPlayerNormalSendAction : public OtherPlayerSendAction {
  Obstacle FindObstacle() const override {
    // Friendship comes first: while it is missing, a message about duplicates or limits would be
    // of no use to the player.
    return FirstOf({IsFriendCondition(), HasMyPlayerDuplicatesCondition(CardId()), NormalSendLimitReachedCondition()});
  }
  Message DefaultInfoMessageType() const override { return NormalSendToPlayer; }
  // An event id of 0 marks a send outside of exchange events, the same value that CardExchange has
  // when none is running.
  void OnButtonClicked() override { SendCard(CardId(), PlayerId(), 0, OnActionPerformed()); }
};

class OtherPlayerExchangeEventSendAction : public OtherPlayerSendAction {
  Obstacle FindObstacle() const override {
    const CardExchange exchange(CardId());
    return FirstOf({IsFriendCondition(), IsExchangeEventActiveCondition(exchange),
                    HasMyPlayerDuplicatesCondition(CardId()), ExchangeEventSendLimitReachedCondition(exchange)});
  }
  void OnButtonClicked() override {
    SendCard(CardId(), PlayerId(), CardExchange(CardId()).EventId, OnActionPerformed());
  }
};

// A card of an event set that is not open.
class NoSendAction : public ContextActionBehaviour {
  Obstacle FindObstacle() const override {
    // The missing event has to come first, because IsTimeLockedCondition fails without an event
    // too and would report TimeLocked for it.
    return FirstOf({IsCollectibleEventActiveCondition(CardId()), IsTimeLockedCondition(CardId())});
  }
  // Nothing to perform: this button only shows its message.
  void OnButtonClicked() override {}
};

TYPE(MyCollectionNormalRequestAction, ContextActionBehaviour) {
  Field("_timer", &MyCollectionNormalRequestAction::_timer);
}
TYPE(MyCollectionExchangeEventRequestAction, ContextActionBehaviour) {}
TYPE(MyCollectionNormalSendAction, ContextActionBehaviour) {}
TYPE(MyCollectionExchangeEventSendAction, ContextActionBehaviour) {}
TYPE(OtherPlayerSendAction, ContextActionBehaviour) {
  Field("_friendsLoader", &OtherPlayerSendAction::_friendsLoader);
}
TYPE(OtherPlayerNormalSendAction, OtherPlayerSendAction) {}
TYPE(OtherPlayerExchangeEventSendAction, OtherPlayerSendAction) {}
TYPE(NoSendAction, ContextActionBehaviour) {}

}  // namespace Zemlo
