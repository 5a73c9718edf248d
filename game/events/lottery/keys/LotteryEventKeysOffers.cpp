/*
 * Selects the key offers from the active ones and keeps them current across the daily reset. Fill
 * builds the table by offer type. When the reload timestamp moves forward, the offers are
 * requested again and the cache is cleared after that.
 */
#include "game/events/lottery/keys/LotteryEventKeysOffers.h"

#include <algorithm>

#include "framework/core/FindService.h"
#include "game/events/lottery/logic/LotteryEventLogic.h"
#include "game/flow/EventData.h"
#include "game/model/Root.h"
#include "game/model/shop/Offers.h"

namespace Zemlo {

LotteryEventKeysOffers::LotteryEventKeysOffers(std::shared_ptr<DataProvider> data,
                                               std::shared_ptr<Zemlo::LocalDataManager> localData,
                                               const std::shared_ptr<EventsHub>& eventsHub)
    : LiveOffers(std::move(data), std::move(localData), eventsHub) {
  // The hub was passed to the base without a move, so it is still valid here. It may be null.
  if (eventsHub) eventsHub->Subscribe<DailyReloadTimestampChangedEventData>(this);
}

bool LotteryEventKeysOffers::IsLotteryEventKeysOffer(const Model::Offer& offer) {
  return std::ranges::count(LotteryOfferTypes, std::string_view(offer.Type.Value())) > 0;
}

void LotteryEventKeysOffers::Fill(Table& offers, std::int64_t now) {
  ForEachActive(now, [&](std::int64_t id, const std::shared_ptr<Model::Offer>& offer) {
    if (!IsLotteryEventKeysOffer(*offer)) return;
    // The offer is wrapped together with the one it replaces, found by ReplaceId.
    offers.Set(id, std::make_shared<Logic::Offer>(offer, GetOfferToReplace(offer->ReplaceId.Value())));
  });
}

void LotteryEventKeysOffers::OnEvent(DailyReloadTimestampChangedEventData& reload) {
  const auto& player = Data->Root->Player;
  if (!player || !player->DailyReloadTimestamp.IsSent()) return;
  // Only a later timestamp counts: from 100 to 100 nothing happens, from 100 to 200 the offers are
  // reloaded.
  if (reload.PreviousReloadTimestamp >= player->DailyReloadTimestamp.Value()) return;
  if (const auto* logic = FindService<LotteryEventLogic>()) {
    // The cache is cleared when the reload is done, not when it is requested.
    logic->ReloadLotteryOffers().Then(this, [this] { ClearCache(); });
  }
}

}  // namespace Zemlo
