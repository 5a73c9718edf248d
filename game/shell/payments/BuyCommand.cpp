/*
 * Adds a command, payments.buy, that buys an offer by its id. BuyOfferById checks for the store
 * and the offer, hands the purchase over and returns at once. The outcome comes later through the
 * promise and goes to the log.
 */
#include "engine/base/Command.h"
#include "framework/core/util/Exceptions.h"
#include "game/flow/GameServices.h"
#include "game/flow/shop/Offer.h"
#include "game/model/Root.h"
#include "game/model/shop/Offers.h"
#include "services/payments/IStoreClient.h"

namespace Zemlo {

namespace {

// The returned text covers only the checks made up front. An empty one means that the purchase has
// been handed to the store, not that it has succeeded.
std::string BuyOfferById(std::int32_t offerId) {
  auto* store = FindService<IStoreClient>();
  if (store == nullptr) return "the store has not been set up";
  const Root* root = GameServices::Data();
  const auto offer = root ? GetOrDefault(root->Offers, offerId) : nullptr;
  if (!offer) return "there is no such offer";

  // Holds the id by value, because it runs after this function has returned.
  const auto report = [offerId](std::string_view outcome) {
    Services::Log()->Info(Format("purchase of offer {0} ended: {1}", offerId, outcome));
  };
  store->Buy(std::make_shared<Logic::Offer>(offer))
      .Then([report](const PaymentStatusPtr& verdict) { report(NameOf(verdict->Status.Value())); })
      .Catch([report](const std::exception_ptr& error) { report(MessageOf(error)); });
  return {};
}

}  // namespace

COMMANDS_AS(BuyCommands, "payments.") {
  Command("buy", &BuyOfferById, "buys an offer as the shop would, and logs the outcome", {"offerId"});
}

}  // namespace Zemlo
