/*
 * Finds the controller of a ranking, creating it on first use and keeping it for later calls.
 * GetRankingController looks through the kept controllers by id and then asks the providers in
 * order. The controller for global rankings reads from the gameplay model, refreshes by sending a
 * request, and turns the Rankings event into its own update event for subscribers.
 */
#include "game/seasons/rankings/events/UniversalRankingsController.h"

#include <algorithm>

#include "framework/net/SendRequest.h"
#include "game/flow/GameServices.h"
#include "game/seasons/rankings/model/EventRankings.h"
#include "parts/core/contracts/PlayerContracts.h"

namespace Zemlo {

TYPE(RankingControllersProviderBase, Component) {}
TYPE(UniversalRankingsController, PartControllerBase) {
  Field("_rankingControllerProviders", &UniversalRankingsController::_rankingControllerProviders);
}
TYPE(GlobalRankingControllersProvider, RankingControllersProviderBase) {}

IRankingController* UniversalRankingsController::GetRankingController(
    const std::shared_ptr<const IRankingId>& rankingId) {
  const auto known =
      std::ranges::find_if(_rankingControllers, [&](const auto& one) { return one->Id() == *rankingId; });
  // The vector holds unique_ptrs, so the returned pointer stays valid when the vector grows: only
  // the owners move, not the controllers.
  if (known != _rankingControllers.end()) return known->get();
  const auto isProvider = [&](const auto& provider) { return provider && provider->IsValid(*rankingId); };
  const auto provider = std::ranges::find_if(_rankingControllerProviders, isProvider);
  auto* gameplay = GameplayModel();
  // Nothing is stored on failure, so a later call tries again, for example once the gameplay model
  // is there.
  if (provider == _rankingControllerProviders.end() || gameplay == nullptr) return nullptr;
  _rankingControllers.push_back((*provider)->CreateController(rankingId, *gameplay));
  return _rankingControllers.back().get();
}

std::int64_t UniversalRankingsController::GetPlayerRankingId(UniversalRanking::RankingType rankingType) const {
  const auto player = Model()->Gameplay().Player();
  if (!player || rankingType == UniversalRanking::RankingType::Unknown) return 0;
  // Every known type other than Guilds uses the player's own id.
  return (rankingType == UniversalRanking::RankingType::Guilds ? player->GuildId : player->Id).Value();
}

namespace {

class GlobalRankingController : public IRankingController, public Tracked, public IEventListener<Rankings> {
 public:
  GlobalRankingController(std::shared_ptr<const EnumRankingId<GlobalRanking>> id,
                          IUniversalRankingsGameplayModel& gameplayModel)
      : _globalRankingId(std::move(id)), _gameplayModel(gameplayModel) {
    GameServices::Subscribe<Rankings>(this);
  }
  // Pairs with the subscription in the constructor; without it, events would reach a destroyed
  // listener.
  ~GlobalRankingController() override { GameServices::Unsubscribe<Rankings>(this); }

  const IRankingId& Id() const override { return *_globalRankingId; }
  std::shared_ptr<IRanking> GetRanking() const override { return GetOrDefault(_gameplayModel.Rankings(), Name()); }
  Promise<ServerAnswer> RefreshRanking() override { return SendRequest<RankingGetMessage>(Name()); }
  IWeakObservable<>& RankingUpdatedEvent() override { return _rankingUpdatedEvent; }
  // No place has a reward here, so slots of global rankings offer no tooltip.
  ItemConfigs GetReward(std::int32_t) const override { return {}; }
  std::shared_ptr<const RankingSlotConfigExtension> GetAdditionalSlotConfigData(std::int32_t) const override {
    return nullptr;
  }

  // Raised without looking at which ranking changed, so subscribers may redraw unchanged data.
  void OnEvent(Rankings&) override { _rankingUpdatedEvent.Raise(); }

 private:
  // Serves both as the key into the live data and as the argument of the request, so the two
  // cannot drift apart.
  std::string Name() const { return std::string(NameOf(_globalRankingId->Type)); }

  const std::shared_ptr<const EnumRankingId<GlobalRanking>> _globalRankingId;
  IUniversalRankingsGameplayModel& _gameplayModel;
  WeakEvent<> _rankingUpdatedEvent;
};

}  // namespace

bool GlobalRankingControllersProvider::IsValid(const IRankingId& rankingId) const {
  // Tests only the type of the id, not its value.
  return dynamic_cast<const EnumRankingId<GlobalRanking>*>(&rankingId) != nullptr;
}

std::unique_ptr<IRankingController> GlobalRankingControllersProvider::CreateController(
    const std::shared_ptr<const IRankingId>& rankingId, IUniversalRankingsGameplayModel& gameplayModel) {
  // The cast gives null for any other kind of id, and Id() dereferences the result. IsValid must
  // therefore have accepted the id first, as GetRankingController ensures.
  return std::make_unique<GlobalRankingController>(
      std::dynamic_pointer_cast<const EnumRankingId<GlobalRanking>>(rankingId), gameplayModel);
}

}  // namespace Zemlo
