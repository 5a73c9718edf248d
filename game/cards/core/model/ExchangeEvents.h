#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "framework/data/Array.h"
#include "game/cards/core/config/ExchangeOption.h"
#include "game/model/league/Season.h"

namespace Zemlo {

// A period in which golden or diamond cards can be traded. Its id is a key in StaticExchangeEvents.
class ExchangeEvent : public SeasonEvent {
 public:
  std::int32_t Index = 0;
  void SetIndex(std::int32_t index) { Index = index; }
};

class ExchangeEvents : public Array<ExchangeEvent>, public ITimedEventsProvider {
 public:
  using Event = std::shared_ptr<ExchangeEvent>;

  Event GetEvent(std::uint64_t exchangeEventId) const;
  // The first running event, or null.
  Event GetCurrentEvent(std::int64_t currentTimestamp) const;
  Event GetCurrentEvent(std::int64_t currentTimestamp, ExchangeEventType exchangeEventType) const;
  // The kind of event in which the card can be traded, or nullopt if it needs none.
  static std::optional<ExchangeEventType> GetExchangeEventType(std::uint64_t collectibleId);

  std::vector<const ITimedEvent*> GetTimedEvents() const override;
};

namespace SeasonExtensions {

// Null if the season has no exchange events.
std::shared_ptr<Zemlo::ExchangeEvents> ExchangeEvents(const Season& season);

}  // namespace SeasonExtensions

}  // namespace Zemlo
