/*
 * Runs one panel in two modes: Buy sells the season pass through the store, and Claim collects the
 * premium rewards that a new owner has already reached. OnSetup picks the offer and fills the
 * texts, and the price follows when the store is ready. A purchase ends in FinishPurchase, either
 * from the store's answer or from a player update that shows the pass as owned. The flag _bought
 * ties these paths together: it blocks a second purchase and tells Close whether the player
 * declined, so it has to be set before Close runs.
 */
#include "game/seasons/season/pass/SeasonPassBuyPanel.h"

#include <algorithm>

#include "engine/ui/graphic/Label.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/config/StaticData.h"
#include "game/config/season/StaticSeasons.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/seasons/PlayerSeasonPass.h"
#include "game/flow/seasons/SeasonActions.h"
#include "game/flow/shop/PlayerOffers.h"
#include "game/model/league/Season.h"
#include "game/model/session/Setup.h"
#include "game/seasons/season/SeasonData.h"
#include "game/shell/contracts/HeldRewards.h"
#include "game/shell/items/RebuildRewards.h"
#include "game/shell/payments/GrantedRewards.h"
#include "game/shell/payments/PurchaseRewards.h"
#include "game/shell/payments/UnseenPurchases.h"
#include "game/shell/utils/DateTexts.h"
#include "game/shell/utils/TextSetterExtensions.h"
#include "services/payments/IStoreClient.h"

namespace Zemlo {

ENUM_AS(SeasonPassMethodNames, SeasonPassBuyPanelConfig::MethodType, Buy, Claim);

TYPE(SeasonPassBuyPanel, GamePanel) {
  // A layout may leave out the fields marked Optional. Code that uses them checks for null first
  // or goes through SafeSetText and SetStateSafe, while the others are used directly.
  Field("_title", &SeasonPassBuyPanel::_title).Optional();
  Field("_price", &SeasonPassBuyPanel::_price);
  Field("_priceLoading", &SeasonPassBuyPanel::_priceLoading);
  Field("_seasonNumber", &SeasonPassBuyPanel::_seasonNumber);
  Field("_seasonName", &SeasonPassBuyPanel::_seasonName);
  Field("_timer", &SeasonPassBuyPanel::_timer);
  Field("_hasRewardsToClaimSwitch", &SeasonPassBuyPanel::_hasRewardsToClaimSwitch).Optional();
  Field("_allRewards", &SeasonPassBuyPanel::_allRewards).Optional().ListOf<ItemSpawner>();
  Field("_rewardsToClaim", &SeasonPassBuyPanel::_rewardsToClaim).Optional().ListOf<ItemSpawner>();
  Field("_energy", &SeasonPassBuyPanel::_energy).Optional();
  Field("_gems", &SeasonPassBuyPanel::_gems).Optional();
  Field("_attackPoints", &SeasonPassBuyPanel::_attackPoints).Optional();
  Field("_oldTime", &SeasonPassBuyPanel::_oldTime).Optional();
  Field("_newTime", &SeasonPassBuyPanel::_newTime).Optional();
  Field("_oldEnergyLimit", &SeasonPassBuyPanel::_oldEnergyLimit).Optional();
  Field("_newEnergyLimit", &SeasonPassBuyPanel::_newEnergyLimit).Optional();
  Field("_tooltip", &SeasonPassBuyPanel::_tooltip).Optional();
  Field("_method", &SeasonPassBuyPanel::_method);
  Field("_hasEnergyLimitChange", &SeasonPassBuyPanel::_hasEnergyLimitChange);
  Handler("Buy", &SeasonPassBuyPanel::Buy);
  Handler("Claim", &SeasonPassBuyPanel::Claim);
  Handler("OnClickTooltip", &SeasonPassBuyPanel::OnClickTooltip);
}
TYPE(SeasonPassBuyEnergyPanel, SeasonPassBuyPanel) {}

namespace {

// Returns the amount of the first reward of the given type and ignores later ones of that type.
// Without a match the result is 0.
template <class TConfig>
std::uint64_t AmountOf(const Configs& rewards) {
  for (const auto& reward : rewards) {
    if (const auto* amount = dynamic_cast<const TConfig*>(reward.get())) return amount->Amount;
  }
  return 0;
}

}  // namespace

void SeasonPassBuyPanel::OnSetup(const Config& config, int /*tabIndex*/) {
  // The same panel object can be shown again, so the result of an earlier purchase must not carry
  // over.
  _bought = false;
  _onClose = config.OnClose;
  _offer = config.Offer;
  // In Buy mode the player's current offer replaces the one from the config. It may be null; then
  // there is no product, the price stays blank and Buy does nothing.
  if (config.Method == Config::MethodType::Buy) {
    _offer = GameServices::Game()->PlayerOffers->GetSeasonPassOffer();
    if (_offer) _offer->SendBiOfferClickMessage();
  }
  _method = config.Method;
  if (_title) {
    _title->ShowTag(config.Method == Config::MethodType::Claim ? "T_SEASON_PASS_YOURS" : "T_SEASON_PASS");
  }
  // The store may become ready while the panel is open, and Refresh then fills in the price. The
  // direct call below covers a store that is ready already. Both need _offer to be set.
  if (auto* store = FindService<IStoreClient>()) {
    store->InitializedEvent().Subscribe({this, &SeasonPassBuyPanel::Refresh});
  }
  Refresh();
  SetupRewards();
  SetupAdvantages();
  SetupSeason();
  SetStateSafe(_tooltip, 0);
}

void SeasonPassBuyPanel::SetupRewards() {
  const PlayerSeasonPass& pass = *GameServices::Game()->PlayerSeasonPass;
  const Configs all = pass.SumPremiumRewards(CurrentSeasonNo(), /*onlyReached=*/false);
  const Configs reached = pass.SumPremiumRewards(CurrentSeasonNo(), /*onlyReached=*/true);
  if (_allRewards) RebuildRewards(*_allRewards, all);
  if (_rewardsToClaim) RebuildRewards(*_rewardsToClaim, reached);
  SetStateSafe(_hasRewardsToClaimSwitch, !reached.empty());
  // The headline sums either the reached tiers or the whole season. If the season holds 500 gems
  // and the reached tiers 120, the energy variant of the panel shows 120 and the plain one 500.
  const Configs& headline = UseCanBeClaimedRewards() ? reached : all;
  SafeSetText(_energy, AmountOf<EnergyConfig>(headline));
  SafeSetText(_gems, AmountOf<GemConfig>(headline));
  SafeSetText(_attackPoints, AmountOf<AttackPointsConfig>(headline));
}

void SeasonPassBuyPanel::SetupAdvantages() {
  const Zemlo::Setup* setup = Live().Setup.get();
  const auto value = [&](Primitive<std::int32_t> Zemlo::Setup::* member) {
    return setup == nullptr ? 0 : (setup->*member).Value();
  };
  SafeSetText(_oldTime, DateTexts::Minutes(value(&Zemlo::Setup::EnergyRenewIntervalSeconds)));
  SafeSetText(_newTime, DateTexts::Minutes(value(&Zemlo::Setup::EnergyRenewIntervalPassSeconds)));
  const std::int32_t oldLimit = value(&Zemlo::Setup::EnergyLimit), newLimit = value(&Zemlo::Setup::EnergyLimitPass);
  // A missing setup gives 0 for both limits and must not look like a change. Limits of 100 and 150
  // count as one, 0 and 150 or 100 and 100 do not.
  _hasEnergyLimitChange = oldLimit > 0 && oldLimit < newLimit;
  SafeSetText(_oldEnergyLimit, oldLimit);
  SafeSetText(_newEnergyLimit, newLimit);
}

void SeasonPassBuyPanel::SetupSeason() {
  const Season* season = Live().Season.get();
  if (season != nullptr && season->No.IsSent()) {
    _seasonNumber->SetText(season->No.Value());
  } else {
    _seasonNumber->SetText("");
  }
  ShowSeasonName(*_seasonName, FindSeason(CurrentSeasonNo()).get());
  const std::int64_t end = season == nullptr ? 0 : season->EndTimestamp.Value();
  // An end that is unknown (0) or already past hides the timer. Otherwise the panel closes itself
  // when time runs out, and without a purchase that counts as declining the offer.
  if (end > GameServices::GetCurrentTimestamp()) {
    _timer->SetTimer(GameServices::GetCurrentTimestamp, end, WhileAlive(this, [this] { Close(); }));
  } else {
    _timer->StopAndHideTimer();
  }
}

// Null if there is no store, no offer, or the store does not know the product. Refresh and Buy
// both rely on this one check.
const StoreProduct* SeasonPassBuyPanel::Product() const {
  auto* store = FindService<IStoreClient>();
  return store == nullptr || !_offer ? nullptr : store->GetProduct(_offer->StoreProductId());
}

void SeasonPassBuyPanel::Refresh() {
  const StoreProduct* product = Product();
  _price->SetText(product == nullptr ? "" : product->FormattedPrice);
  _priceLoading->SetState(product != nullptr);
}

void SeasonPassBuyPanel::Buy() {
  if (CurrentConfig().Method == Config::MethodType::Claim) {
    Close();
    return;
  }
  if (_bought || Product() == nullptr) return;
  // Set before the request goes out, so that a second tap cannot start another purchase. A failed
  // or refused purchase resets it, and the player can try again.
  _bought = true;
  SendBiClickMessage("Buy");
  const auto purchase = FindService<IStoreClient>()->Buy(_offer);
  // The answer may arrive after OnSetup has replaced _offer, so the callback keeps its own copy to
  // show the rewards of what was really bought.
  purchase.Then(this, [this, offer = _offer->Copy()](const PaymentStatusPtr& status) {
    if (!status || !status->IsOk()) {
      _bought = false;
      return;
    }
    FinishPurchase();
    UnseenPurchases::ShownIn(offer->Id(), PurchaseRewards::Show(*offer, GrantedRewards(*offer), "T_YOUR_PURCHASE"));
  });
  purchase.Catch(this, [this] { _bought = false; });
}

void SeasonPassBuyPanel::FinishPurchase() {
  // Read before Close, which may show this panel again with another config. The callback runs
  // after closing, and only if the panel was still open when the purchase finished.
  const auto onBought = CurrentConfig().OnBought;
  const bool isOpen = IsRunning();  // the player of a closed offer may be anywhere
  Close();
  if (isOpen && onBought) onBought();
}

// Collects what the player had already earned. Attack points need a battle and a decision, so they stay in the list.
void SeasonPassBuyPanel::Claim() {
  // The rewards fly from this position, so it is taken while the panel is still on screen.
  const Vector2 from = (_rewardsToClaim ? _rewardsToClaim->Host() : Host()).Rect().WorldPosition();
  Close();
  if (!HasPremiumPass()) return;
  for (const auto& tier : GameServices::StaticData()->StaticSeasonPass->Get(CurrentSeasonNo())) {
    const bool isDue = tier->PremiumRewards && tier->CanRewardBeClaimed(FindMySeasonPass().get(), true);
    if (!isDue || tier->PremiumRewards->AttackPoints.Value() > 0) continue;
    // Each due tier is claimed by its own request; the 0 means that no free reward is claimed with
    // it. The callback captures only the position, so it does not depend on the closed panel.
    GameServices::Game()->SeasonActions->ClaimSeasonPassRewards(
        0, tier->No, [from](ServerAnswer answer) { HeldRewards(answer).Release(from); });
  }
}

// The answer to a purchase may have got lost.
void SeasonPassBuyPanel::OnEvent(Player&) {
  // If _bought is set, the store's answer is still expected and will finish the purchase itself.
  // Otherwise owning the pass in Buy mode is proof enough, and the flag keeps Close from treating
  // this as a refusal.
  if (_bought || CurrentConfig().Method != Config::MethodType::Buy || !HasPremiumPass()) return;
  _bought = true;
  FinishPurchase();
}

// An offer that another screen replaces has not been declined.
void SeasonPassBuyPanel::Close() {
  if (!_bought) SendBiClickMessage("Close");
  const auto onClose = std::exchange(_onClose, nullptr);  // closing may show this panel again, with another action
  // Taken before the base class closes the panel: if that shows the panel again, OnSetup resets
  // _bought and a finished purchase would look declined.
  const bool isDeclined = !_bought;
  GamePanel::Close();
  if (onClose && isDeclined) onClose();
}

void SeasonPassBuyPanel::OnClickTooltip() {
  if (_tooltip) _tooltip->SetState(_tooltip->State() < 1);
}

}  // namespace Zemlo
