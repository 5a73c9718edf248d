/*
 * Answers the web store's questions about the game's state and, when the store hands over a bought
 * offer, saves the purchase as unseen before opening a popup for it. The popup's promise goes to
 * UnseenPurchases, where closing the popup ends the entry, and also back to the store, which can
 * wait on it.
 */
#include "game/shell/payments/ZemloTarnwickStoreInitializer.h"

#include "engine/base/Type.h"
#include "framework/data/Json.h"
#include "framework/ui/text/ILocalization.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerActions.h"
#include "game/model/Root.h"
#include "game/model/shop/Offers.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/payments/GrantedRewards.h"
#include "game/shell/payments/PurchaseRewards.h"
#include "game/shell/payments/UnseenPurchases.h"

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
  // Also handles null data, because the cast below gives null for it too; the log then gets a JSON
  // null.
  const auto skip = [&offerData](std::string_view warning) {
    JsonWriter json;
    offerData ? json.Members(Type::Of(typeid(*offerData.get())), offerData.get()) : json.Null();
    Services::Log()->Warning(warning, {json.Take()});
    return Promise<>::Resolved();
  };
  const auto record = std::dynamic_pointer_cast<Model::Offer>(offerData);
  if (!record) return skip("data to collect is not offer");
  const Logic::Offer offer(record);
  // Saved before the popup opens, so that a lost popup does not lose the purchase. The id contains
  // the time to keep repeated purchases apart: offer 12 at 1000 gives "web 12 1000".
  UnseenPurchases::Keep(Format("web {0} {1}", offer.Id(), GameServices::GetCurrentTimestamp()), offer.Id(),
                        record->Reward);
  const Promise<PanelEnd> popup = PurchaseRewards::Show(offer, GrantedRewards(offer), "T_EXTERNAL_SHOP_PURCHASE");
  UnseenPurchases::ShownIn(offer.Id(), popup);
  return popup;
}

}  // namespace Zemlo
