#include "game/shell/payments/PurchaseRewards.h"

#include <algorithm>
#include <array>

#include "framework/data/Json.h"
#include "game/config/texts/ClientStringsExt.h"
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

// The panel stack would refuse a popup that is already open.
Sequence OpenNext(std::function<void()> open) {
  co_await Until([] {
    const PanelsManager* panels = PanelsManager::Instance();
    return panels != nullptr && panels->IsFirstPanelDisplayed() && !PurchaseRewards::IsAnyShown();
  });
  open();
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
    return Promise<PanelEnd>::Resolved(PanelEnd::Closed);
  }
  return Show(rewards, titleTag, {.CanShowChainedOffer = offer.Type() != "SeasonDay"});
}

Promise<PanelEnd> PurchaseRewards::Show(const Configs& rewards, std::string_view titleTag, Options options) {
  const ItemConfigs items(rewards.begin(), rewards.end());
  HeldRewards held = options.Held ? *std::move(options.Held) : HeldRewards::Pushed(items);
  const auto config =
      std::make_shared<RewardsPopupConfig>(items, ClientStringsExt::Translate(titleTag), nullptr, std::move(held));
  const Promise<PanelEnd> over;
  over.Then([canShowChainedOffer = options.CanShowChainedOffer] {
    if (!Services::Initialized()) return;
    Services::Core()->EventsHub->Rise(std::make_shared<PurchaseRewardsClaimedEventData>(canShowChainedOffer));
  });
  const auto open = [config, over, priority = options.Priority] {
    PanelsManager::Open(PanelType::RewardsPopup, config, priority).Then([over](PanelEnd end) { over.Resolve(end); });
  };
  ICoroutineRunner* runner = IsAnyShown() ? GameServices::CoroutineRunner() : nullptr;
  if (runner != nullptr) {
    runner->Run(OpenNext(open));
  } else {
    open();
  }
  return over;
}

}  // namespace Zemlo
