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
Promise<> ClaimSeasonPass(const Model::Offer& record) {
  const Promise<> closed;
  auto config = std::make_shared<SeasonPassBuyPanelConfig>();
  config->OnClose = [closed] { closed.Resolve(); };
  config->Method = SeasonPassBuyPanelConfig::MethodType::Claim;
  config->Offer = std::make_shared<Logic::Offer>(Json::Clone(record));
  if (!PanelsManager::EnqueuePopup(PanelType::SeasonPassBuyPanel, config)) closed.Resolve();
  return closed;
}

Promise<> ShowCollected(const Configs& rewards, std::string_view titleTag, bool canShowChainedOffer) {
  const Promise<> closed;
  const auto onClose = [closed, canShowChainedOffer] {
    if (Services::Initialized()) {
      Services::Core()->EventsHub->Rise(std::make_shared<PurchaseRewardsClaimedEventData>(canShowChainedOffer));
    }
    closed.Resolve();
  };
  auto* localization = FindService<ILocalization>();
  const auto config =
      std::make_shared<RewardsPopupConfig>(ItemConfigs(rewards.begin(), rewards.end()),
                                           localization ? localization->Translate(titleTag) : "", onClose, true);
  if (!PanelsManager::EnqueuePopup(PanelType::RewardsPopup, config)) closed.Resolve();
  return closed;
}

}  // namespace

bool PurchaseRewards::IsAnyShown() {
  const PanelsManager* panels = PanelsManager::Instance();
  return std::ranges::any_of(std::array{PanelType::RewardsPopup, PanelType::SeasonPassBuyPanel}, [&](const auto& type) {
    return PanelsManager::IsPanelVisible(type) || (panels != nullptr && panels->IsQueued(type));
  });
}

Promise<> PurchaseRewards::Show(const Model::Offer& record, std::string_view titleTag) {
  if (record.Type.Value() == "SeasonPass") return ClaimSeasonPass(record);
  const Logic::Offer offer(Json::Clone(record));
  const Configs rewards = GrantedRewards(offer);
  if (rewards.empty()) {
    Services::Log()->Warning(Format("offer {0} has brought nothing", offer.Id()));
    return Promise<>::Resolved();
  }
  return ShowCollected(rewards, titleTag, offer.Type() != "SeasonDay");
}

}  // namespace Zemlo
