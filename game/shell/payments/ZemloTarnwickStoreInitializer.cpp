#include "game/shell/payments/ZemloTarnwickStoreInitializer.h"

#include <algorithm>
#include <array>

#include "engine/base/Type.h"
#include "framework/data/Json.h"
#include "framework/ui/text/ILocalization.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerActions.h"
#include "game/model/Root.h"
#include "game/model/shop/Offers.h"
#include "game/shell/contracts/configs/RewardsPopupConfig.h"
#include "game/shell/contracts/configs/SeasonPassBuyPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/payments/GrantedRewards.h"
#include "game/shell/payments/PurchaseRewards.h"

namespace Zemlo {

TYPE(ZemloTarnwickStoreInitializer, TarnwickStoreInitializer) {}

bool ZemloTarnwickStoreInitializer::IsPlayerLoggedIn() {
  const auto* gameplay = FindService<Gameplay>();
  return gameplay != nullptr && gameplay->PlayerActions->IsPlayerLoggedIn();
}

Data::Root* ZemloTarnwickStoreInitializer::GetDataRoot() {
  return GameServices::Data();
}

std::shared_ptr<Bridge> ZemloTarnwickStoreInitializer::GetExternalShopOffer() {
  return Live().ExternalShopOffer;
}

bool ZemloTarnwickStoreInitializer::CanShowExternalOffer() {
  return !PanelsManager::IsPanelVisible(PanelType::Loading) && !IsOfferRewardsPanelVisible();
}

bool ZemloTarnwickStoreInitializer::IsOfferRewardsPanelVisible() {
  return PurchaseRewards::IsAnyShown();
}

Promise<> ZemloTarnwickStoreInitializer::ShowOfferRewards(const std::shared_ptr<Bridge>& offerData) {
  const auto skip = [&offerData](std::string_view warning) {
    JsonWriter json;
    offerData ? json.Members(Type::Of(typeid(*offerData.get())), offerData.get()) : json.Null();
    Services::Log()->Warning(warning, {json.Take()});
    return Promise<>::Resolved();
  };
  const auto record = std::dynamic_pointer_cast<Model::Offer>(offerData);
  if (!record) return skip("data to collect is not offer");
  Services::Core()->EventsHub->Rise(std::make_shared<WebPurchaseEventData>(record));
  return PurchaseRewards::Show(*record, "T_EXTERNAL_SHOP_PURCHASE");
}

}  // namespace Zemlo
