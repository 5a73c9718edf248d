/*
 * Decides what the player can do in the hit-three events and sends the requests for their
 * rankings. It keeps no state of its own: each call reads the live data, the static data or the
 * gifts again, so an answer holds only for the moment it is given.
 */
#include "game/events/hitthree/logic/HitThreeLogic.h"

#include "framework/net/SendRequest.h"
#include "game/events/hitthree/model/HitThreeDataProvider.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/gifts/GiftsInventory.h"
#include "game/model/Root.h"
#include "game/seasons/rankings/events/IRankingController.h"

namespace Zemlo {

std::int32_t HitThreeLogic::RequiredLevel() {
  return HitThreeDataProvider::GameSettings()->HitThreeRequiredLevel.Value();
}

bool HitThreeLogic::IsLocked() {
  const auto& player = Live().Player;
  // A player or level that has not arrived yet counts as unlocked. With a required level of 10,
  // level 9 is locked and level 10 is not.
  return player && player->Level.IsSent() && player->Level.Value() < RequiredLevel();
}

std::shared_ptr<SeasonHitThreeEvent> HitThreeLogic::Get(std::uint64_t eventId) {
  const auto schedule = HitThreeDataProvider::SeasonHitThreeEvents();
  return schedule ? schedule->Find(eventId) : nullptr;
}

std::uint64_t HitThreeLogic::GetAssetButtonId(std::uint64_t eventId) {
  const auto event = HitThreeDataProvider::StaticEvent(eventId);
  return event ? event->AssetButtonId : 0;
}

std::vector<std::shared_ptr<Gift>> HitThreeLogic::GetMilestoneGifts(std::uint64_t eventId) {
  auto gifts = GameServices::Game()->GiftsInventory->GetGifts(GiftGroup::HitThreeEventMilestone);
  const auto run = Get(eventId);
  // Works on a local list, so the inventory keeps the gifts that are erased here.
  std::erase_if(gifts, [&](const auto& gift) {
    // A gift that names no event is accepted for whichever event is asked about.
    const bool isOfEvent = !gift->HitThreeEventId.IsSent() || gift->HitThreeEventId.Value() == eventId;
    // For a run that starts at 1000, a gift from 1000 stays and one from 999 goes. If the event is
    // not in the schedule, the age is not checked.
    const bool isOfRun = !run || gift->Timestamp >= run->StartTimestamp.Value();  // an earlier one may have left gifts
    return !isOfEvent || !isOfRun;
  });
  return gifts;
}

std::shared_ptr<Gift> HitThreeLogic::GetMilestoneGift(std::uint64_t eventId, std::uint64_t threshold) {
  for (const auto& gift : GetMilestoneGifts(eventId)) {
    const auto& reached = gift->MilestonePointsThreshold;
    // The threshold must be equal, so a gift for a higher milestone does not stand in for a lower
    // one.
    if (reached.IsSent() && reached.Value() == threshold) return gift;
  }
  return nullptr;
}

Promise<ServerAnswer> HitThreeLogic::UpdateHitThreeEventRanking(std::uint64_t eventId) {
  return SendRequest<PlayerGetHitThreeRankingMessage>(eventId);
}

Promise<ServerAnswer> HitThreeLogic::GetHitThreeGlobalRanking() {
  IRankingController* controller = HitThreeDataProvider::RankingController();
  // A missing controller becomes a rejected promise, so callers can treat it like a failed
  // request.
  return controller == nullptr ? Promise<ServerAnswer>::Rejected("there are no rankings")
                               : controller->RefreshRanking();
}

}  // namespace Zemlo
