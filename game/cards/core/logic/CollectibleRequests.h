#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <unordered_map>
#include <utility>
#include <vector>

#include "framework/core/EventsHub.h"
#include "framework/core/ILogger.h"
#include "framework/net/GameState.h"

namespace Zemlo {

class PlayerItemExchangeActions;

// Published when one of the figures in CollectibleRequests has changed.
struct CollectibleRequestsDataChanged : IEventData {};

// Calls back when its value changes.
template <class T>
class NotifyingProperty {
 public:
  NotifyingProperty(T value, std::function<void()> onChanged) : _value(value), _onChanged(std::move(onChanged)) {}

  T Value() const { return _value; }
  void SetValue(T value) {
    if (std::exchange(_value, value) != value && _onChanged) _onChanged();
  }

 private:
  T _value;
  const std::function<void()> _onChanged;
};

// How many cards the player may still request and send. The server enforces these limits; here they are derived from
// the player's latest trades whenever those change. TradingLimits() also derives them again once time has lifted one.
class CollectibleRequests : public Tracked,
                            public IEventListener<PlayerItemExchangeActions>,
                            public IEventListener<GameStateEventData> {
 public:
  static constexpr std::int64_t NormalItemRequestRefreshTimeSeconds = 86400;
  static constexpr std::int64_t NormalItemSendRefreshTimeSeconds = 86400;
  static constexpr std::int64_t NormalItemRequestDurationSeconds = 7 * 86400;  // then the request leaves the chat

  CollectibleRequests(std::shared_ptr<ILogger> logger, const std::shared_ptr<EventsHub>& eventsHub);

  void Refresh(const PlayerItemExchangeActions& playerItemExchangeActions);
  // Whether time alone has lifted a limit since the last refresh.
  bool IsOutdated() const;

  // Normal trades
  std::int32_t RemainingSendItemActions() const { return _remainingSendItemActions.Value(); }
  bool CanRequestItem() const { return _canRequestItem.Value(); }
  std::int64_t NextItemRequestTimestamp() const { return _nextItemRequestTimestamp.Value(); }  // 0: none
  // When each of the latest sends stops counting, ascending.
  const std::vector<std::int64_t>& NormalSendItemRefreshTimestamps() const { return _normalSendItemRefreshTimestamps; }

  // In each exchange event the player may request one card and send one. Both are false for event 0.
  bool CanRequestExchangeEventItem(std::uint64_t eventId) const;
  bool CanSendExchangeEventItem(std::uint64_t eventId) const;
  std::optional<std::uint64_t> GetExchangeEventRequestedCollectible(std::uint64_t eventId) const;
  std::optional<std::uint64_t> GetExchangeEventSentCollectible(std::uint64_t eventId) const;
  std::optional<std::int64_t> GetExchangeEventSentCollectibleReceiver(std::uint64_t eventId) const;

  void OnEvent(PlayerItemExchangeActions& actions) override { Refresh(actions); }
  void OnEvent(GameStateEventData& state) override;

 private:
  struct CollectibleSentData {
    std::uint64_t CollectibleId = 0;
    std::int64_t ReceiverId = 0;
    bool operator==(const CollectibleSentData&) const = default;
  };

  void RefreshSends(const PlayerItemExchangeActions& actions, std::int64_t now);
  void RefreshRequests(const PlayerItemExchangeActions& actions, std::int64_t now);
  void RefreshExchangeEvents(const PlayerItemExchangeActions& actions);
  void RaiseChanged() const;

  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<EventsHub> _eventsHub;

  NotifyingProperty<std::int32_t> _remainingSendItemActions;
  NotifyingProperty<bool> _canRequestItem;
  NotifyingProperty<std::int64_t> _nextItemRequestTimestamp;
  std::vector<std::int64_t> _normalSendItemRefreshTimestamps;
  std::unordered_map<std::uint64_t, std::uint64_t> _requestedInExchangeEvents;  // card by event
  std::unordered_map<std::uint64_t, CollectibleSentData> _sentInExchangeEvents;
};

}  // namespace Zemlo
