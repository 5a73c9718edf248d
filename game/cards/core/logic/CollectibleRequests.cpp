/*
 * Derives from the player's trades how many cards may still be sent, when the next request is
 * allowed, and which cards were requested and sent in exchange events. New trades or a login lead
 * to Refresh, which computes these figures from scratch instead of counting up or down. Listeners
 * are told only when a figure differs. One Refresh can raise the event several times, and an early
 * one arrives while the later figures are still the old ones.
 */
#include "game/cards/core/logic/CollectibleRequests.h"

#include <algorithm>

#include "engine/math/Saturated.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/model/CardTrades.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/model/Root.h"
#include "game/model/session/Setup.h"

namespace Zemlo {

namespace {

constexpr std::int32_t UsualSendsPerDay = 5;

// Empty while there is no setup. The constructor then starts with UsualSendsPerDay, whereas
// RefreshSends counts a missing setup as no sends.
std::optional<std::int32_t> SendsPerDay() {
  const auto& setup = Live().Setup;
  return setup ? std::optional(SetupExtensions::BasicItemSendsPerDay(*setup)) : std::nullopt;
}

template <class F>
void ForEachTrade(const PlayerItemExchangeActions& trades, ItemExchangeActionType type, F&& visit) {
  for (const auto& [id, trade] : trades.Value()) {
    if (trade && trade->Type == type) visit(*trade);
  }
}

}  // namespace

// The starting values raise no event, because the properties call back only from SetValue.
CollectibleRequests::CollectibleRequests(std::shared_ptr<ILogger> logger, const std::shared_ptr<EventsHub>& eventsHub)
    : _logger(std::move(logger)),
      _eventsHub(eventsHub),
      _remainingSendItemActions(SendsPerDay().value_or(UsualSendsPerDay), [this] { RaiseChanged(); }),
      _canRequestItem(true, [this] { RaiseChanged(); }),
      _nextItemRequestTimestamp(0, [this] { RaiseChanged(); }) {
  _eventsHub->Subscribe<PlayerItemExchangeActions>(this);
  _eventsHub->Subscribe<GameStateEventData>(this);
}

// The server sends no trades of a player who has none, so those of an earlier player would remain.
void CollectibleRequests::OnEvent(GameStateEventData& state) {
  if (!state.Is<GameStatePlayerLoggedIn>()) return;
  const auto trades = CollectiblesDataProvider::PlayerItemExchangeActions();
  const Zemlo::PlayerItemExchangeActions none;
  Refresh(trades ? *trades : none);
}

void CollectibleRequests::Refresh(const PlayerItemExchangeActions& playerItemExchangeActions) {
  _logger->Info("Setting new collectible requests data");
  // Sends and requests are judged by the same moment, so the clock is read once for both.
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  RefreshSends(playerItemExchangeActions, now);
  RefreshRequests(playerItemExchangeActions, now);
  RefreshExchangeEvents(playerItemExchangeActions);
}

// The comparisons are strict, like those in RefreshSends and RefreshRequests. A limit that ends at
// 1000 still holds at 1000 and is outdated from 1001. With a looser test here, a refresh at
// exactly 1000 would lift nothing and the data would still count as outdated. Looking at the front
// is enough, as the list is ascending.
bool CollectibleRequests::IsOutdated() const {
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  return (!CanRequestItem() && NextItemRequestTimestamp() < now) ||
         (!_normalSendItemRefreshTimestamps.empty() && _normalSendItemRefreshTimestamps.front() < now);
}

void CollectibleRequests::RefreshSends(const PlayerItemExchangeActions& actions, std::int64_t now) {
  // A negative limit is raised to 0 first, since it would turn into a huge unsigned number.
  const auto allowance = static_cast<std::uint64_t>(std::max(SendsPerDay().value_or(0), 0));
  std::uint64_t left = allowance;
  std::vector<std::int64_t> refreshTimestamps;
  ForEachTrade(actions, ItemExchangeActionType::Send, [&](const ItemExchangeAction& send) {
    // A send at 1000 counts up to and including 87400, and no longer at 87401.
    const std::int64_t end = SaturatedSum(send.ActionTimestamp, NormalItemSendRefreshTimeSeconds);
    if (end < now) return;
    // Taking off at most what is left keeps the unsigned count from wrapping. With 5 allowed and
    // sends of 2 and 4 cards it goes from 5 to 3 to 0.
    left -= std::min(left, send.Quantity);
    refreshTimestamps.push_back(end);
  });
  _remainingSendItemActions.SetValue(static_cast<std::int32_t>(left));

  // Sorting puts the earliest end at the front for IsOutdated, and makes the comparison below
  // independent of the order in which the trades were visited.
  std::ranges::sort(refreshTimestamps);
  if (refreshTimestamps == _normalSendItemRefreshTimestamps) return;
  _normalSendItemRefreshTimestamps = std::move(refreshTimestamps);
  RaiseChanged();
}

void CollectibleRequests::RefreshRequests(const PlayerItemExchangeActions& actions, std::int64_t now) {
  std::int64_t next = 0;
  ForEachTrade(actions, ItemExchangeActionType::Request, [&](const ItemExchangeAction& request) {
    // The latest request decides, whatever the order of the trades.
    next = std::max(next, SaturatedSum(request.ActionTimestamp, NormalItemRequestRefreshTimeSeconds));
  });
  // Without any request next stays 0, and requesting is allowed.
  _canRequestItem.SetValue(next < now || next == 0);
  // The timestamp of an ended limit is kept although it has passed; it is 0 only if there was no
  // request to derive it from.
  _nextItemRequestTimestamp.SetValue(next);
}

void CollectibleRequests::RefreshExchangeEvents(const PlayerItemExchangeActions& actions) {
  decltype(_requestedInExchangeEvents) requested;
  decltype(_sentInExchangeEvents) sent;
  // If an event has several trades of one type, the one visited last wins.
  ForEachTrade(actions, ItemExchangeActionType::RequestGolden,
               [&](const ItemExchangeAction& request) { requested[request.ExchangeEventId] = request.ItemId; });
  ForEachTrade(actions, ItemExchangeActionType::SendGolden,
               [&](const ItemExchangeAction& send) { sent[send.ExchangeEventId] = {send.ItemId, send.PlayerId}; });
  if (requested == _requestedInExchangeEvents && sent == _sentInExchangeEvents) return;
  // Both maps are replaced before the single event is raised, so that a listener never sees a new
  // one beside an old one.
  _requestedInExchangeEvents = std::move(requested);
  _sentInExchangeEvents = std::move(sent);
  RaiseChanged();
}

bool CollectibleRequests::CanRequestExchangeEventItem(std::uint64_t eventId) const {
  return eventId != 0 && !_requestedInExchangeEvents.contains(eventId);
}
bool CollectibleRequests::CanSendExchangeEventItem(std::uint64_t eventId) const {
  return eventId != 0 && !_sentInExchangeEvents.contains(eventId);
}

std::optional<std::uint64_t> CollectibleRequests::GetExchangeEventRequestedCollectible(std::uint64_t eventId) const {
  const auto found = _requestedInExchangeEvents.find(eventId);
  return found == _requestedInExchangeEvents.end() ? std::nullopt : std::optional(found->second);
}
std::optional<std::uint64_t> CollectibleRequests::GetExchangeEventSentCollectible(std::uint64_t eventId) const {
  const auto found = _sentInExchangeEvents.find(eventId);
  return found == _sentInExchangeEvents.end() ? std::nullopt : std::optional(found->second.CollectibleId);
}
std::optional<std::int64_t> CollectibleRequests::GetExchangeEventSentCollectibleReceiver(std::uint64_t eventId) const {
  const auto found = _sentInExchangeEvents.find(eventId);
  return found == _sentInExchangeEvents.end() ? std::nullopt : std::optional(found->second.ReceiverId);
}

void CollectibleRequests::RaiseChanged() const {
  _eventsHub->Rise(std::make_shared<CollectibleRequestsDataChanged>());
}

}  // namespace Zemlo
