#pragma once

#include <cstdint>

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"
#include "game/flow/Actions.h"
#include "game/net/Request.h"

namespace Zemlo {

struct OpenLotteryChestMessage
    : Messages::BlockingRequest<"player/openlottery", Messages::Number<"chest_id">,
                                Messages::Unsigned<"lottery_event_id">, Messages::Unsigned<"lottery_stage">,
                                Messages::Unsigned<"lottery_chest_index">> {
  using BlockingRequest::BlockingRequest;
};
struct ReloadLotteryOffersMessage : Messages::Request<"player/getlotteries", Messages::Flag<"show_offers">> {
  ReloadLotteryOffersMessage() : Request(true) {}
};
struct PlayerGetLotteryEventRanking : Messages::Request<"player/getlotteryranking", Messages::Unsigned<"event_id">> {
  using Request::Request;
};

// The requests of the lottery events. Registered as a service while its object exists.
class LotteryEventLogic : public Component, public ICustomService {
 public:
  // Never rejected: without an answer, the chest was not opened. Its contents are in the ChestResult.
  Promise<RequestOutcome> OpenLotteryChest(std::uint32_t eventId, std::uint16_t chestIndex) const;

  // The answers update the live data.
  Promise<ServerAnswer> ReloadLotteryOffers() const;
  Promise<ServerAnswer> UpdateLotteryEventRanking(std::uint32_t eventId) const;

 protected:
  void Awake() override;
  void OnDestroy() override;
};

}  // namespace Zemlo
