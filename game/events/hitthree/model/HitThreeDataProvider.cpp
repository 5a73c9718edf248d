/*
 * Looks up the data of the hit-three events in three places: live data for the player's points and
 * the schedule, static data for the events' settings and rewards, and the rankings controller for
 * the global ranking. It stores nothing, so two calls can differ when the data or the clock has
 * moved on.
 */
#include "game/events/hitthree/model/HitThreeDataProvider.h"

#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/seasons/rankings/events/UniversalRankingsController.h"
#include "parts/core/controller/PartsContainer.h"

namespace Zemlo {

std::shared_ptr<HitThreeEvents> HitThreeDataProvider::Events() {
  return Live().Get<HitThreeEvents>();
}
std::shared_ptr<HitThreeEvent> HitThreeDataProvider::Event(std::uint64_t eventId) {
  return GetOrDefault(Events(), eventId);
}
std::uint64_t HitThreeDataProvider::Points(std::uint64_t eventId) {
  const auto event = Event(eventId);
  // The result 0 can mean no points or no entry for the event, and callers cannot tell which.
  return event ? event->MyPlayerPoints.Value() : 0;
}
std::shared_ptr<SeasonHitThreeEvents> HitThreeDataProvider::SeasonHitThreeEvents() {
  return SeasonExtensions::GetHitThreeEvents(Live().Season.get());
}
std::shared_ptr<SeasonHitThreeEvent> HitThreeDataProvider::RunningEvent() {
  const auto schedule = SeasonHitThreeEvents();
  // The clock is read on each call, so an event may be there in one call and gone in the next.
  // Keep the returned pointer if several of its values must belong together.
  return schedule ? schedule->GetActive(GameServices::GetCurrentTimestamp()) : nullptr;
}

std::shared_ptr<StaticHitThreeEvent> HitThreeDataProvider::StaticEvent(std::uint64_t eventId) {
  return GameServices::StaticData()->Get<StaticHitThreeEvents>().Get(eventId);
}
std::shared_ptr<StaticHitThreeEventReward> HitThreeDataProvider::Rewards(const StaticHitThreeEvent* event) {
  // The key is the event's RewardId and not its own id, so events with the same RewardId get the
  // same reward.
  return event == nullptr ? nullptr
                          : GameServices::StaticData()->Get<StaticHitThreeEventRewards>().Get(event->RewardId);
}
std::shared_ptr<StaticMilestoneReward> HitThreeDataProvider::GlobalRewards(const StaticHitThreeEvent* event) {
  return event == nullptr
             ? nullptr
             : GameServices::StaticData()->Get<StaticHitThreeEventGlobalRewards>().Get(event->GlobalRewards);
}
HitThreeGameSettings* HitThreeDataProvider::GameSettings() {
  return GameServices::StaticData()->GameSettings->GetExtension<HitThreeGameSettings>();
}

IRankingController* HitThreeDataProvider::RankingController() {
  auto* rankings = PartsContainer::Get<UniversalRankingsController>();
  // The ranking is chosen by an enum value and not by an event id, so all hit-three events use the
  // same controller.
  return rankings == nullptr ? nullptr
                             : rankings->GetRankingController(
                                   std::make_shared<EnumRankingId<GlobalRanking>>(GlobalRanking::HitThreeEventGlobal));
}
std::shared_ptr<IRanking> HitThreeDataProvider::Ranking() {
  const IRankingController* controller = RankingController();
  // Returns what the controller holds now and requests nothing.
  // HitThreeLogic::GetHitThreeGlobalRanking asks for a refresh.
  return controller == nullptr ? nullptr : controller->GetRanking();
}

}  // namespace Zemlo
