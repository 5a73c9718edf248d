/*
 * Starts purchases and looks up products through the registered store client. Both buying commands
 * meet in BuyAndLog: one wraps the typed ids in a made-up offer, the other takes a real offer from
 * the player's list. The outcome arrives later through a promise and goes to the log, so the
 * commands themselves return nothing.
 */
#include "engine/base/Command.h"
#include "framework/core/util/Exceptions.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/shop/PlayerOffers.h"
#include "game/shell/payments/UnseenPurchases.h"
#include "services/payments/IStoreClient.h"

namespace Zemlo {

// Console commands for the store client. They do nothing without it.
struct StoreCommands {
  // An offer that the server may not know.
  struct FakeOffer : IOffer {
    FakeOffer(std::int32_t id, std::string productId, std::uint32_t subId)
        : _id(id), _subId(subId), _storeProductId(std::move(productId)) {}

    // Counts as a paid offer although its price is 0. Only the two ids and the product id carry
    // real values; the rest are empty defaults.
    bool IsFree() const override { return false; }
    std::int32_t Id() const override { return _id; }
    std::uint32_t SubId() const override { return _subId; }
    std::string StoreProductId() const override { return _storeProductId; }
    std::string Name() const override { return {}; }
    std::int32_t Price() const override { return 0; }
    std::string Type() const override { return {}; }
    std::uint64_t GraphicAssetId() const override { return 0; }

   private:
    const std::int32_t _id;
    const std::uint32_t _subId;
    const std::string _storeProductId;
  };

  static void Initialize() {
    if (auto* store = FindService<IStoreClient>()) store->Initialize();
  }

  static void Buy(std::int32_t id, const std::string& productId, std::uint32_t subId) {
    BuyAndLog(std::make_shared<FakeOffer>(id, productId, subId));
  }

  static void BuyOffer(std::int32_t id) {
    // Needs a running game. An id that is not among the player's offers is logged, and no purchase
    // is started.
    if (const auto offer = GameServices::Game()->PlayerOffers->GetOffer(id)) {
      BuyAndLog(offer);
    } else {
      Services::Log()->Error(Format("cannot get offer id: {0}", id));
    }
  }

  static std::string DescribeProduct(const std::string& productId) {
    auto* store = FindService<IStoreClient>();
    // A missing store client and an unknown product both end as "<null>".
    const StoreProduct* product = store != nullptr ? store->GetProduct(productId) : nullptr;
    return product != nullptr ? product->ToString() : "<null>";
  }

 private:
  static void BuyAndLog(const std::shared_ptr<const IOffer>& offer) {
    auto* store = FindService<IStoreClient>();
    if (store == nullptr) return;
    // Copies the id, because the outcome can arrive after this function has returned.
    const auto report = [id = offer->Id()](std::string_view outcome) {
      Services::Log()->Info(Format("purchase of offer {0} ended: {1}", id, outcome));
    };
    // A purchase ends in one of three ways: an accepted verdict marks the offer as seen and is
    // logged, any other verdict is only logged by the name of its status, and an error is logged
    // by its message. Catch stands last, so it also reports an error thrown while the verdict is
    // being handled.
    store->Buy(offer)
        .Then([report, id = offer->Id()](const PaymentStatusPtr& verdict) {
          if (verdict->IsOk()) UnseenPurchases::Seen(id);
          report(NameOf(verdict->Status.Value()));
        })
        .Catch([report](const std::exception_ptr& error) { report(MessageOf(error)); });
  }
};

COMMANDS_AS(StoreCommandList, "store.") {
  Command("init", &StoreCommands::Initialize, "connects to the platform's store");
  Command("buy", &StoreCommands::Buy, "buys a product under any offer id, and logs the outcome",
          {"id", "productId", "subId"});
  Command("buy-offer", &StoreCommands::BuyOffer, "buys an offer as the shop would, and logs the outcome", {"id"});
  Command("store-product", &StoreCommands::DescribeProduct, "shows a product of the platform's store", {"productId"});
}

}  // namespace Zemlo
