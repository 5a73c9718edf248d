#include "engine/base/Type.h"
#include "framework/data/updates/GameEventUpdatesService.h"
#include "game/events/hitthree/model/HitThreeTimes.h"
#include "game/flow/GameServices.h"

namespace Wavecrest {

// Raises the updates of the product's timed events on the server's clock.
class EventUpdatesService : public GameEventUpdatesService {
 protected:
  const std::vector<std::shared_ptr<IGameEventUpdatesProvider>>& GameEventsProviders() const override {
    return _providers;
  }
  std::function<std::int64_t()> CurrentTimestampProvider() const override { return GameServices::GetCurrentTimestamp; }

  void Awake() override { _providers = {std::make_shared<HitThreeEventUpdatesProvider>()}; }

 private:
  std::vector<std::shared_ptr<IGameEventUpdatesProvider>> _providers;  // one per feature with timed events
};

TYPE(EventUpdatesService, Component) {}

}  // namespace Wavecrest
