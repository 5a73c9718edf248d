#include "game/events/hitthree/model/HitThreeDataProvider.h"

#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/seasons/rankings/events/UniversalRankingsController.h"
#include "parts/core/controller/PartsContainer.h"

namespace Zemlo {

namespace {

template <class TTable, class TKey>
typename TTable::Held FindHitThreeEntry(const TKey& key) {
  StaticData* data = GameServices::StaticData();
  return data == nullptr ? nullptr : data->Get<TTable>().Get(key);
}

}  // namespace

std::shared_ptr<HitThreeEvents> HitThreeDataProvider::Events() {
  Root* root = GameServices::Data();
  return root == nullptr ? nullptr : root->Get<HitThreeEvents>();
}
std::shared_ptr<HitThreeEvent> HitThreeDataProvider::Event(std::uint64_t eventId) {
  return GetOrDefault(Events(), eventId);
}
std::uint64_t HitThreeDataProvider::Points(std::uint64_t eventId) {
  const auto event = Event(eventId);
  return event ? event->MyPlayerPoints.Value() : 0;
}
std::shared_ptr<SeasonHitThreeEvents> HitThreeDataProvider::SeasonHitThreeEvents() {
  const Root* root = GameServices::Data();
  return SeasonExtensions::GetHitThreeEvents(root == nullptr ? nullptr : root->Season.get());
}
std::shared_ptr<SeasonHitThreeEvent> HitThreeDataProvider::RunningEvent() {
  const auto schedule = SeasonHitThreeEvents();
  return schedule ? schedule->GetActive(GameServices::GetCurrentTimestamp()) : nullptr;
}

std::shared_ptr<StaticHitThreeEvent> HitThreeDataProvider::StaticEvent(std::uint64_t eventId) {
  return FindHitThreeEntry<StaticHitThreeEvents>(eventId);
}
std::shared_ptr<StaticHitThreeEventReward> HitThreeDataProvider::Rewards(const StaticHitThreeEvent* event) {
  return event == nullptr ? nullptr : FindHitThreeEntry<StaticHitThreeEventRewards>(event->RewardId);
}
std::shared_ptr<StaticMilestoneReward> HitThreeDataProvider::GlobalRewards(const StaticHitThreeEvent* event) {
  return event == nullptr ? nullptr : FindHitThreeEntry<StaticHitThreeEventGlobalRewards>(event->GlobalRewards);
}
HitThreeGameSettings* HitThreeDataProvider::GameSettings() {
  const StaticData* data = GameServices::StaticData();
  return data == nullptr ? nullptr : data->GameSettings->GetExtension<HitThreeGameSettings>();
}

IRankingController* HitThreeDataProvider::RankingController() {
  auto* rankings = PartsContainer::Get<UniversalRankingsController>();
  return rankings == nullptr ? nullptr
                             : rankings->GetRankingController(
                                   std::make_shared<EnumRankingId<GlobalRanking>>(GlobalRanking::HitThreeEventGlobal));
}
std::shared_ptr<IRanking> HitThreeDataProvider::Ranking() {
  const IRankingController* controller = RankingController();
  return controller == nullptr ? nullptr : controller->GetRanking();
}

}  // namespace Zemlo
