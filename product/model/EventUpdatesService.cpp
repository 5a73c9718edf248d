#include "engine/base/Type.h"
#include "framework/data/updates/GameEventUpdatesService.h"
#include "game/cards/core/model/CardEventUpdates.h"
#include "game/events/hitthree/model/HitThreeTimes.h"
#include "game/events/lottery/model/LotteryEventUpdates.h"
#include "game/flow/GameServices.h"

namespace Wavecrest {

// Raises the updates of the product's timed events on the server's clock.
class EventUpdatesService : public GameEventUpdatesService {
 protected:
  const std::vector<std::shared_ptr<IGameEventUpdatesProvider>>& GameEventsProviders() const override {
    if (_providers.empty()) {
      _providers = {std::make_shared<CollectibleEventUpdatesProvider>(),
                    std::make_shared<ExchangeEventUpdatesProvider>(), std::make_shared<HitThreeEventUpdatesProvider>(),
                    std::make_shared<LotteryEventUpdatesProvider>()};
    }
    return _providers;
  }
  std::function<std::int64_t()> CurrentTimestampProvider() const override { return GameServices::GetCurrentTimestamp; }

 private:
  // One for each feature with timed events. Created on first use, because they need the services.
  mutable std::vector<std::shared_ptr<IGameEventUpdatesProvider>> _providers;
};

TYPE(EventUpdatesService, Component) {}

}  // namespace Wavecrest
