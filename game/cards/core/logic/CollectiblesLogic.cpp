#include "game/cards/core/logic/CollectiblesLogic.h"

#include "framework/core/FindService.h"
#include "game/cards/core/logic/CollectiblesNetworkModule.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/flow/GameServices.h"
#include "game/model/player/Player.h"

namespace Zemlo {

TYPE(CollectiblesLogic, Component) {}

void CollectiblesLogic::Awake() {
  if (!Services::Initialized()) return;
  ServiceLocator& core = *Services::Core();
  _collectibleRequests = std::make_shared<Zemlo::CollectibleRequests>(core.Logger, core.EventsHub);
  _networkModule = std::make_shared<CollectiblesNetworkModule>();
  core.AddService<CollectiblesNetworkModule>(_networkModule);
  core.AddSceneService<CollectiblesLogic>(this);
  core.EventsHub->Subscribe<Player>(this);
}

void CollectiblesLogic::OnDestroy() {
  if (FindService<CollectiblesLogic>() != this) return;
  Services::Core()->RemoveService<CollectiblesLogic>();
  Services::Core()->RemoveService<CollectiblesNetworkModule>();
}

void CollectiblesLogic::OnEvent(Player& player) {
  const std::int64_t points = PlayerExtensions::CollectibleDuplicatesPoints(player);
  if (points != _duplicatesPoints) PreviousCollectibleDuplicatesPoints = std::exchange(_duplicatesPoints, points);
}

}  // namespace Zemlo
