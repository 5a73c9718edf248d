#include "game/shell/payments/PurchaseRewards.h"

#include "game/config/season/PlayerSeasonPassData.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/shop/Offers.h"
#include "game/shell/contracts/configs/RewardsPopupConfig.h"
#include "game/shell/contracts/configs/SeasonPassBuyPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

namespace {

// The panel gets a copy, because the next collection reuses the live record while the panel may still be queued.
Promise<PanelEnd> ClaimSeasonPass(const Logic::Offer& offer) {
  auto config = std::make_shared<SeasonPassBuyPanelConfig>();
  config->Method = SeasonPassBuyPanelConfig::MethodType::Claim;
  config->Offer = offer.Copy();
  return PanelsManager::Open(PanelType::SeasonPassBuyPanel, config, 0);
}

bool HasSeasonPass() {
  const Player* player = Live().Player.get();
  return player != nullptr && player->SeasonPassData &&
         player->SeasonPassData->IsPremiumActive(GameServices::GetCurrentTimestamp());
}

// The same panel also sells the pass.
bool IsPassCelebrated(const PanelsManager& panels) {
  const auto config =
      std::dynamic_pointer_cast<const SeasonPassBuyPanelConfig>(panels.FindConfig(PanelType::SeasonPassBuyPanel));
  return config && config->Method == SeasonPassBuyPanelConfig::MethodType::Claim;
}

bool IsAnyOpen() {
  const PanelsManager* panels = PanelsManager::Instance();
  return panels != nullptr &&
         (PanelsManager::IsPanelVisible(PanelType::RewardsPopup) || panels->IsQueued(PanelType::RewardsPopup) ||
          IsPassCelebrated(*panels) || panels->IsQueued(PanelType::SeasonPassBuyPanel));
}

bool IsPlaying() {
  const PanelsManager* panels = PanelsManager::Instance();
  return panels != nullptr && panels->IsFirstPanelDisplayed();
}

// Exists while a popup waits for the one before it.
struct Waiting {
  static inline int Count = 0;

  Waiting() { ++Count; }
  Waiting(const Waiting&) = delete;
  Waiting& operator=(const Waiting&) = delete;
  ~Waiting() { --Count; }
};

// The panel stack would refuse a popup that is already open. Like the queue, a restart drops the popup. One that does
// not wait for others may have been opened from the panel that the queued ones wait for.
Sequence OpenNext(std::function<void()> open, Promise<PanelEnd> over, bool ignoresQueued) {
  const Waiting waiting;
  co_await Until([ignoresQueued] {
    if (!IsPlaying()) return true;
    if (!ignoresQueued) return !IsAnyOpen();
    return !PanelsManager::IsPanelVisible(PanelType::RewardsPopup) && !PanelsManager::Instance()->IsLoadingPanel();
  });
  IsPlaying() ? open() : over.Resolve(PanelEnd::NotShown);
}

}  // namespace

bool PurchaseRewards::IsAnyShown() {
  return IsAnyOpen() || Waiting::Count > 0;
}

Promise<PanelEnd> PurchaseRewards::Show(const Logic::Offer& offer, const Configs& rewards, std::string_view titleTag) {
  // Once its season is over, a pass has brought the rewards that were left, if any.
  if (offer.Type() == "SeasonPass" && HasSeasonPass()) return ClaimSeasonPass(offer);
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
  config->IgnoresQueued = !options.Priority;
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
    runner->Run(OpenNext(open, over, config->IgnoresQueued));
  } else {
    open();
  }
  return over;
}

}  // namespace Zemlo
