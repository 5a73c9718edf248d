/*
 * Reads a shop offer's fields straight from its shared record on each call, so changes to that
 * record show at once, while Copy detaches a snapshot. The constructor ensures that a record
 * exists, which the getters rely on. Shop images depend on the row size and on whether the new
 * artwork is enabled and present. Clicks on offers and gem products go through one analytics
 * helper.
 */
#include "game/flow/shop/Offer.h"

#include "framework/core/FindService.h"
#include "framework/data/Json.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/config/shop/StaticShops.h"
#include "game/flow/AnalyticsActions.h"
#include "game/flow/Gameplay.h"
#include "game/model/shop/Offers.h"

namespace Zemlo {

namespace {

void ReportClick(std::int64_t id, bool isProduct) {
  const auto* gameplay = FindService<Gameplay>();
  // Without a Gameplay service the click is dropped.
  if (gameplay != nullptr) gameplay->AnalyticsActions->SendBiOfferClickMessage(id, isProduct);
}

}  // namespace

namespace Logic {

namespace {

constexpr std::int32_t NewArtwork = 2;

using Asset = Primitive<std::uint64_t> Model::Offer::*;

// Selects an asset by the number of offers in the row.
Asset OfSize(std::int32_t offersAmount, Asset big, Asset medium, Asset small) {
  if (offersAmount == 1) return big;
  // Counts other than 1 and 2, including 0, give the small image.
  return offersAmount == 2 ? medium : small;
}
Asset NewImage(std::int32_t offersAmount) {
  return OfSize(offersAmount, &Model::Offer::NewAssetBigId, &Model::Offer::NewAssetMediumId,
                &Model::Offer::NewAssetSmallId);
}

}  // namespace

// A null `data` becomes an empty record, so no getter has to check Data.
Offer::Offer(std::shared_ptr<Model::Offer> data, std::shared_ptr<Model::Offer> replacedOffer)
    : Data(data ? std::move(data) : std::make_shared<Model::Offer>()), ReplacedOffer(std::move(replacedOffer)) {}

// Cloning through JSON gives the copy its own record. The replaced offer and the home icon handler
// are not carried over.
std::shared_ptr<Offer> Offer::Copy() const {
  const auto data = Json::Clone(*Data);
  data->SetKey(Data->Id);  // it is not part of the JSON
  return std::make_shared<Offer>(data);
}

// A missing price also reads as 0, so IsSent keeps an offer without a price from counting as free.
bool Offer::IsFree() const {
  return Data->Price.IsSent() && Data->Price.Value() == 0;
}
// A non-zero CustomId wins over the key: with key 5, CustomId 70 gives 70 and CustomId 0 gives 5.
std::int32_t Offer::Id() const {
  return Data->CustomId.Value() != 0 ? Data->CustomId.Value() : Data->Id;
}
std::uint32_t Offer::SubId() const {
  return Data->SubId.Value();
}
std::string Offer::StoreProductId() const {
  return Data->ProductId.Value();
}
std::int32_t Offer::Price() const {
  return Data->Price.Value();
}
std::string Offer::Type() const {
  return Data->Type.Value();
}
std::uint64_t Offer::GraphicAssetId() const {
  return Data->BackgroundAssetId.Value();
}
std::uint64_t Offer::ForegroundAssetId() const {
  return Data->ForegroundAssetId.Value();
}
std::uint64_t Offer::HomeAssetId() const {
  return Data->HomeAssetId.Value();
}
std::uint64_t Offer::PopupAssetId() const {
  return Data->PopupAssetId.Value();
}
std::uint64_t Offer::InfoPopupAssetId() const {
  return Data->InfoPopupAssetId.Value();
}
std::int64_t Offer::EndTimestamp() const {
  return Data->ExpiredTime.Value();
}
bool Offer::IsFeatured() const {
  return Data->IsFeatured();
}
std::int64_t Offer::MultiOfferGroupId() const {
  return Data->MultiOfferGroupId.Value();
}
bool Offer::MultiOfferBlocked() const {
  return Data->MultiOfferBlocked.Value() > 0;
}

bool Offer::IsActive(std::int64_t now) const {
  return Data->IsActive(now);
}
bool Offer::CanBeBought() const {
  return Data->CanBeBought();
}
Configs Offer::GetRewards() const {
  return Data->Reward ? Data->Reward->Get() : Configs();
}

// The check is per size: an offer with only NewAssetBigId sent passes in a row of 1 and fails in a
// row of 3.
bool Offer::ShowNewSpecialOffer(std::int32_t offersAmount, StaticGameSettings* settings) const {
  return settings != nullptr && settings->UseOfferAssetsNo.Value() == NewArtwork &&
         (Data.get()->*NewImage(offersAmount)).IsSent();
}
// For two offers this is NewAssetMediumId if the new artwork is on and that field was sent,
// otherwise AssetMediumId.
std::uint64_t Offer::GetShopImage(std::int32_t offersAmount, StaticGameSettings* settings) const {
  const Asset image =
      ShowNewSpecialOffer(offersAmount, settings)
          ? NewImage(offersAmount)
          : OfSize(offersAmount, &Model::Offer::AssetBigId, &Model::Offer::AssetMediumId, &Model::Offer::AssetSmallId);
  return (Data.get()->*image).Value();
}

void Offer::SendBiOfferClickMessage() const {
  ReportClick(Id(), false);
}

}  // namespace Logic

void ShopProduct::SendBiOfferClickMessage() const {
  ReportClick(Product->Id.Value(), true);
}

}  // namespace Zemlo
