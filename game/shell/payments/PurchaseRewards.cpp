#include "game/shell/payments/PurchaseRewards.h"

#include <algorithm>
#include <array>

#include "framework/data/Json.h"
#include "framework/ui/text/ILocalization.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/model/shop/Offers.h"
#include "game/shell/contracts/configs/RewardsPopupConfig.h"
#include "game/shell/contracts/configs/SeasonPassBuyPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/payments/GrantedRewards.h"

namespace Zemlo {

namespace {

// The panel gets a copy, because the next collection reuses the live record while the panel may still be queued.
Promise<PanelEnd> ClaimSeasonPass(const Model::Offer& record) {
  auto config = std::make_shared<SeasonPassBuyPanelConfig>();
  config->Method = SeasonPassBuyPanelConfig::MethodType::Claim;
  config->Offer = std::make_shared<Logic::Offer>(Json::Clone(record));
  return PanelsManager::Open(PanelType::SeasonPassBuyPanel, config, 0);
}

Promise<PanelEnd> ShowCollected(const Configs& rewards, std::string_view titleTag, bool canShowChainedOffer) {
  const auto onClose = [canShowChainedOffer] {
    if (!Services::Initialized()) return;
    Services::Core()->EventsHub->Rise(std::make_shared<PurchaseRewardsClaimedEventData>(canShowChainedOffer));
  };
  auto* localization = FindService<ILocalization>();
  const auto config =
      std::make_shared<RewardsPopupConfig>(ItemConfigs(rewards.begin(), rewards.end()),
                                           localization ? localization->Translate(titleTag) : "", onClose, true);
  return PanelsManager::Open(PanelType::RewardsPopup, config, 0);
}

}  // namespace

bool PurchaseRewards::IsAnyShown() {
  const PanelsManager* panels = PanelsManager::Instance();
  return std::ranges::any_of(std::array{PanelType::RewardsPopup, PanelType::SeasonPassBuyPanel}, [&](const auto& type) {
    return PanelsManager::IsPanelVisible(type) || (panels != nullptr && panels->IsQueued(type));
  });
}

Promise<PanelEnd> PurchaseRewards::Show(const Model::Offer& record, std::string_view titleTag) {
  if (record.Type.Value() == "SeasonPass") return ClaimSeasonPass(record);
  const Logic::Offer offer(Json::Clone(record));
  const Configs rewards = GrantedRewards(offer);
  if (rewards.empty()) {
    Services::Log()->Warning(Format("offer {0} has brought nothing", offer.Id()));
    return Promise<PanelEnd>::Resolved(PanelEnd::NotShown);
  }
  return ShowCollected(rewards, titleTag, offer.Type() != "SeasonDay");
}

}  // namespace Zemlo
