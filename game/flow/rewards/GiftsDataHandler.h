#pragma once

#include <memory>

#include "framework/core/EventsHub.h"
#include "framework/net/GameNetworkClient.h"

namespace Zemlo {

class Root;

// Compares each message with the live data before it is merged, and raises GiftsUpdatedEventData when gifts came or
// went. The event carries the number that the update will have.
class GiftsDataHandler final : public IDataUpdateListener<Root> {
 public:
  // Either may be none.
  GiftsDataHandler(std::shared_ptr<ILogger> logger, std::shared_ptr<EventsHub> eventsHub);

  void OnDataUpdate(Root& update, Root& live) override;

 private:
  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<EventsHub> _eventsHub;
};

}  // namespace Zemlo
