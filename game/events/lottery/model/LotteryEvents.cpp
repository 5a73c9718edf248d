/*
 * Maps lottery data onto the player's progress, the ranking group and the season's schedule, and
 * answers questions about them. Completion is worked out by comparing the progress with the static
 * event. The rank follows from the order of the ranking entries, while the score is taken as sent.
 */
#include "game/events/lottery/model/LotteryEvents.h"

#include <algorithm>

#include "framework/data/RootMembers.h"
#include "game/events/lottery/model/StaticLotteryEvents.h"
#include "game/model/league/Season.h"

namespace Zemlo {

TYPE(PlayerLotteryEvent, Bridge) {
  Member("stage", &PlayerLotteryEvent::CurrentStage);
  Member("open", &PlayerLotteryEvent::Progress);
  Member("pts", &PlayerLotteryEvent::RankingPoints);
}
TYPE(LotteryEventRanking, Bridge) {
  Member("l_pts", &LotteryEventRanking::MyPlayerPoints);
  Member("l_ranking", &LotteryEventRanking::Ranking);
}
TYPE(SeasonLotteryEvent, SeasonEvent) {}

static const Data::RootMember<PlayerLotteryEvents> PlayerLotteryEventsMember("player_lottery");
static const Data::RootMember<LotteryEventRankings> LotteryEventRankingsMember("lottery");

// With 5 stages, CurrentStage 5 is still being played and 6 counts as completed. The unlimited
// check precedes the count, so an unlimited event is never completed, even without stages.
bool PlayerLotteryEvent::IsCompleted(const StaticLotteryEvent* staticEvent) const {
  if (staticEvent == nullptr) return true;
  if (staticEvent->IsUnlimited) return false;
  return staticEvent->StagesCount() == 0 || staticEvent->StagesCount() < CurrentStage.Value();
}

// Returns a copy without null entries, which lets GetMyRank read the id of each entry unchecked.
IRanking::Entries LotteryEventRanking::GetRankingData() const {
  if (!Ranking) return {};
  Entries entries(Ranking->Value().begin(), Ranking->Value().end());
  std::erase(entries, nullptr);
  return entries;
}

// The rank is the position after nulls are dropped, plus one: in [A, null, B], B is second. Empty
// if the player is not in the list.
std::optional<std::int32_t> LotteryEventRanking::GetMyRank(std::int64_t myPlayerId) const {
  const Entries entries = GetRankingData();
  const auto mine = std::ranges::find(entries, myPlayerId, &IRankingLadderEntry::GetId);
  if (mine == entries.end()) return {};
  return static_cast<std::int32_t>(mine - entries.begin()) + 1;
}

std::optional<std::int64_t> LotteryEventRanking::GetMyScore(std::int64_t) const {
  return static_cast<std::int64_t>(MyPlayerPoints.Value());
}

std::shared_ptr<SeasonLotteryEvent> SeasonLotteryEvents::Find(std::uint32_t eventId) const {
  for (const auto& event : Value()) {
    if (event && event->Id.IsSent() && event->EventId() == eventId) return event;
  }
  return nullptr;
}

std::shared_ptr<SeasonLotteryEvents> SeasonExtensions::LotteryEvents(const Season* season) {
  return season == nullptr ? nullptr : season->GetExtensionData<std::shared_ptr<SeasonLotteryEvents>>("lottery_events");
}

}  // namespace Zemlo
