/*
 * Sets up the card rules for a scene: it creates the request limits, registers itself as a service
 * and gives the chest logic the chests of running card events. After that, Player events keep the
 * star count and the count before its last change up to date.
 */
#include "game/cards/core/logic/CollectiblesLogic.h"

#include "framework/core/FindService.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/model/CollectibleEvents.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/flow/GameServices.h"
#include "game/model/player/Player.h"
#include "game/shop/chests/logic/ChestsLogic.h"

namespace Zemlo {

TYPE(CollectiblesLogic, Component) {}

namespace {

// The chests of running card events.
class CardEventChests : public IAdditionalChests {
 public:
  std::vector<std::shared_ptr<SeasonChest>> Get() override {
    std::vector<std::shared_ptr<SeasonChest>> chests;
    for (const auto& event : CurrentCardEvents()) {
      if (!event->Chests) continue;
      for (const auto& [id, chest] : event->Chests->Value()) chests.push_back(chest);
    }
    return chests;
  }
};

}  // namespace

void CollectiblesLogic::Awake() {
  if (!Services::Initialized()) return;
  ServiceLocator& core = *Services::Core();
  _collectibleRequests = std::make_shared<Zemlo::CollectibleRequests>(core.Logger, core.EventsHub);
  // The request limits are created before this line, so whoever finds the service can use them.
  core.AddSceneService<CollectiblesLogic>(this);
  core.EventsHub->Subscribe<Player>(this);
  core.OnServiceCreated<ChestsLogic>().Then(
      this, [](ChestsLogic* chests) { chests->AdditionalChests = std::make_shared<CardEventChests>(); });
}

void CollectiblesLogic::OnDestroy() {
  // Another instance may hold the registration by now, and that one must stay.
  if (FindService<CollectiblesLogic>() == this) Services::Core()->RemoveService<CollectiblesLogic>();
}

void CollectiblesLogic::OnEvent(Player& player) {
  const std::int64_t points = PlayerExtensions::CollectibleDuplicatesPoints(player);
  // Events that leave the count as it was are ignored; otherwise the previous count would become
  // equal to the current one. Counts of 10, 10 and 25 give previous counts of 0, 0 and 10.
  if (points != _duplicatesPoints) PreviousCollectibleDuplicatesPoints = std::exchange(_duplicatesPoints, points);
}

}  // namespace Zemlo
