#pragma once

#include <string_view>

#include "game/flow/shop/OfferKinds.h"

namespace Zemlo {

// The offers that sell keys for lottery events. They have a buy limit, which the server resets every day.
class LotteryEventKeysOffers : public LiveOffers, public IEventListener<DailyReloadTimestampChangedEventData> {
 public:
  static constexpr std::string_view LotteryOfferTypes[] = {"LotteryKey"};

  LotteryEventKeysOffers(std::shared_ptr<DataProvider> data, std::shared_ptr<Zemlo::LocalDataManager> localData,
                         const std::shared_ptr<EventsHub>& eventsHub);

  static bool IsLotteryEventKeysOffer(const Model::Offer& offer);

  List GetHomeOffers() override { return {}; }

  using LiveOffers::OnEvent;
  void OnEvent(DailyReloadTimestampChangedEventData& reload) override;

 protected:
  void Fill(Table& offers, std::int64_t now) override;
};

}  // namespace Zemlo
