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

namespace Zemlo {

TYPE(ZemloTarnwickStoreInitializer, TarnwickStoreInitializer) {}

namespace {

// The panel gets a copy, because the next collection reuses the live record while the panel may still be queued.
Promise<> ClaimSeasonPass(const Model::Offer& record) {
  const Promise<> closed;
  auto config = std::make_shared<SeasonPassBuyPanelConfig>();
  config->OnClose = [closed] { closed.Resolve(); };
  config->Method = SeasonPassBuyPanelConfig::MethodType::Claim;
  config->Offer = std::make_shared<Logic::Offer>(Json::Clone(record));
  if (!PanelsManager::EnqueuePopup(PanelType::SeasonPassBuyPanel, config)) closed.Resolve();
  return closed;
}

Promise<> ShowCollectedRewards(const Configs& rewards, bool canShowChainedOffer) {
  const Promise<> closed;
  const auto onClose = [closed, canShowChainedOffer] {
    if (Services::Initialized()) {
      Services::Core()->EventsHub->Rise(std::make_shared<PurchaseRewardsClaimedEventData>(canShowChainedOffer));
    }
    closed.Resolve();
  };
  auto* localization = FindService<ILocalization>();
  const auto config = std::make_shared<RewardsPopupConfig>(
      ItemConfigs(rewards.begin(), rewards.end()),
      localization ? localization->Translate("T_EXTERNAL_SHOP_PURCHASE") : "", onClose, true);
  if (!PanelsManager::EnqueuePopup(PanelType::RewardsPopup, config)) closed.Resolve();
  return closed;
}

}  // namespace

bool ZemloTarnwickStoreInitializer::IsPlayerLoggedIn() {
  const auto* gameplay = FindService<Gameplay>();
  return gameplay != nullptr && gameplay->PlayerActions->IsPlayerLoggedIn();
}

Data::Root* ZemloTarnwickStoreInitializer::GetDataRoot() {
  return GameServices::Data();
}

std::shared_ptr<Bridge> ZemloTarnwickStoreInitializer::GetExternalShopOffer() {
  const Root* root = GameServices::Data();
  return root ? root->ExternalShopOffer : nullptr;
}

bool ZemloTarnwickStoreInitializer::CanShowExternalOffer() {
  return !PanelsManager::IsPanelVisible(PanelType::Loading) && !IsOfferRewardsPanelVisible();
}

bool ZemloTarnwickStoreInitializer::IsOfferRewardsPanelVisible() {
  const PanelsManager* panels = PanelsManager::Instance();
  return std::ranges::any_of(std::array{PanelType::RewardsPopup, PanelType::SeasonPassBuyPanel}, [&](const auto& type) {
    return PanelsManager::IsPanelVisible(type) || (panels != nullptr && panels->IsQueued(type));
  });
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
  const auto offer = std::make_shared<Logic::Offer>(record);
  if (offer->Type() == "SeasonPass") return ClaimSeasonPass(*record);
  const Configs rewards = GrantedRewards(*offer);
  if (rewards.empty()) return skip("offer to collect has no rewards");
  return ShowCollectedRewards(rewards, offer->Type() != "SeasonDay");
}

}  // namespace Zemlo
