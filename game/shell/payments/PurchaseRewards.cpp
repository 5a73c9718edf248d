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

bool isAnyLost = false;

Promise<PanelEnd> NotingLoss(const Promise<PanelEnd>& over) {
  over.Then([](PanelEnd end) { isAnyLost |= end != PanelEnd::Closed; });
  return over;
}

// The panel gets a copy, because the next collection reuses the live record while the panel may still be queued.
Promise<PanelEnd> ClaimSeasonPass(const Model::Offer& record) {
  auto config = std::make_shared<SeasonPassBuyPanelConfig>();
  config->Method = SeasonPassBuyPanelConfig::MethodType::Claim;
  config->Offer = std::make_shared<Logic::Offer>(Json::Clone(record));
  return NotingLoss(PanelsManager::Open(PanelType::SeasonPassBuyPanel, config, 0));
}

bool IsAnyOpen() {
  const PanelsManager* panels = PanelsManager::Instance();
  return std::ranges::any_of(std::array{PanelType::RewardsPopup, PanelType::SeasonPassBuyPanel}, [&](const auto& type) {
    return PanelsManager::IsPanelVisible(type) || (panels != nullptr && panels->IsQueued(type));
  });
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

// The panel stack would refuse a popup that is already open. Like the queue, a restart drops the popup.
Sequence OpenNext(std::function<void()> open, Promise<PanelEnd> over) {
  const Waiting waiting;
  co_await Until([] { return !IsPlaying() || !IsAnyOpen(); });
  IsPlaying() ? open() : over.Resolve(PanelEnd::NotShown);
}

}  // namespace

bool PurchaseRewards::IsAnyShown() {
  return IsAnyOpen() || Waiting::Count > 0;
}

bool PurchaseRewards::TakeLoss() {
  return std::exchange(isAnyLost, false);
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
  const Promise<PanelEnd> over = NotingLoss({});
  over.Then([canShowChainedOffer = options.CanShowChainedOffer] {
    if (!Services::Initialized()) return;
    Services::Core()->EventsHub->Rise(std::make_shared<PurchaseRewardsClaimedEventData>(canShowChainedOffer));
  });
  const auto open = [config, over, priority = options.Priority] {
    PanelsManager::Open(PanelType::RewardsPopup, config, priority).Then([over](PanelEnd end) { over.Resolve(end); });
  };
  ICoroutineRunner* runner = IsAnyShown() ? GameServices::CoroutineRunner() : nullptr;
  if (runner != nullptr) {
    runner->Run(OpenNext(open, over));
  } else {
    open();
  }
  return over;
}

}  // namespace Zemlo
