#pragma once

#include <memory>

#include "framework/core/EventsHub.h"
#include "framework/net/GameNetworkClient.h"

namespace Zemlo {

class Root;

// Compares each message with the live data before the merge and raises GiftsUpdatedEventData when gifts are added or
// removed. The event carries the number of the upcoming update.
class GiftsDataHandler final : public IDataUpdateListener<Root> {
 public:
  // Both arguments may be null.
  GiftsDataHandler(std::shared_ptr<ILogger> logger, std::shared_ptr<EventsHub> eventsHub);

  void OnDataUpdate(Root& update, Root& live) override;

 private:
  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<EventsHub> _eventsHub;
};

}  // namespace Zemlo
