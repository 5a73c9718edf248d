/*
 * Chooses what to show to a player who lacks the energy for a roll. The rate-us popup comes first;
 * after it, an offer already on the screen ends the search; then come the season pass and last the
 * energy offer or the shop. The season pass depends on premium status, a stored cooldown and a
 * random draw. If a popup cannot be shown, the next choice gets its turn. OnMissingEnergy returns
 * true on each path, so the caller drops the roll.
 */
#include "game/battle/roll/button/MissingEnergyLogic.h"

#include <algorithm>
#include <numeric>

#include "engine/base/Format.h"
#include "engine/math/Random.h"
#include "game/config/shop/StaticShops.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/seasons/PlayerSeasonPass.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/shop/PlayerOffers.h"
#include "game/shell/contracts/configs/EnergyBattleOfferConfig.h"
#include "game/shell/contracts/configs/SeasonPassBuyPanelConfig.h"
#include "game/shell/contracts/configs/ShopPanelConfig.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/rateus/RateUsPopupHomeOpener.h"
#include "game/shell/utils/GameSettingsAccess.h"

namespace Zemlo {

namespace {

// The setting that names hours counts in minutes.
constexpr std::int64_t CooldownUnit = 60;

bool IsAnyOfferShown() {
  return std::ranges::any_of(
      std::array{PanelType::SeasonPassBuyEnergyPanel, PanelType::EnergyBattleOffer, PanelType::Shop},
      [](PanelType type) { return PanelsManager::IsPanelShowed(type); });
}

// Gems or a price that have not been sent count as affordable, so missing data does not bring in
// the few-gems chance.
bool CannotAfford(const ShopProduct& offer) {
  const auto& player = Live().Player;
  const auto& price = offer.Product->GemsPrice;
  return player && player->Gems.IsSent() && price.IsSent() && player->Gems.Value() < price.Value();
}

// Shows the popup that offers the season pass. Returns false if this build has none.
bool ShowSeasonPassPopup(const std::shared_ptr<ShopProduct>& offer) {
  const auto config = std::make_shared<SeasonPassBuyPanelConfig>();
  if (IsSettingOn(&StaticGameSettings::ShowOfferPopupAfterSeasonPass)) {
    // The lambda holds a shared pointer, which keeps the offer alive until the panel closes.
    config->OnClose = [offer] { MissingEnergyLogic::ShowOfferPopup(offer); };
  }
  config->OnBought = [] { PanelsManager::Show(PanelType::SeasonPassPanel); };
  // A popup that did not open must leave the cooldown and the forced chance as they were.
  if (!PanelsManager::Show(PanelType::SeasonPassBuyEnergyPanel, config)) return false;

  // A setting of 90 gives 5400 seconds.
  const std::int64_t cooldown = CooldownUnit * SettingValue(&StaticGameSettings::SeasonPassNoEnergyCooldownHours);
  LocalDataManager& localData = *GameServices::LocalData();
  localData.SeasonPassNoEnergyPopupCooldownTs->Set(GameServices::GetCurrentTimestamp() + cooldown);
  localData.SeasonPassNoEnergyForceChance->Set(0);
  return true;
}

}  // namespace

bool MissingEnergyLogic::OnMissingEnergy(const RateUsOpenRequirementsProvider* requirements) {
  if (TryShouldShowRateUsPopup(requirements) && PanelsManager::Show(PanelType::RateUsPopup)) return true;
  if (IsAnyOfferShown()) return true;
  const auto offer = GameServices::Game()->PlayerOffers->EnergyOffers.GetPromoOffer();
  if (!ShouldShowSeasonPassPopup(offer.get()) || !ShowSeasonPassPopup(offer)) ShowOfferPopup(offer);
  return true;
}

bool MissingEnergyLogic::TryShouldShowRateUsPopup(const RateUsOpenRequirementsProvider* requirements) {
  return requirements != nullptr && requirements->AreMet();
}

bool MissingEnergyLogic::ShouldShowSeasonPassPopup(const ShopProduct* promoOffer) {
  ILogger& log = *Services::Log();
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  const auto& player = Live().Player;
  if (player && player->SeasonPassData && player->SeasonPassData->IsPremiumActive(now)) {
    log.Info("premium is active, dont show season pass popup");
    return false;
  }
  const LocalDataManager& localData = *GameServices::LocalData();
  const std::int64_t cooldown = localData.SeasonPassNoEnergyPopupCooldownTs->Get();
  if (now < cooldown) {
    log.Info(Format("cooldown: {0}, current: {1}", cooldown, now));
    return false;
  }

  const std::int32_t count = GameServices::Game()->PlayerSeasonPass->GetReachedPremiumTiersWithEnergyCount();
  log.Info(Format("reached premium tiers with energy count: {0}", count));
  StaticGameSettings& settings = *FindStaticGameSettings();
  std::vector<std::int32_t> chances = settings.SeasonPassNoEnergyChances();
  if (chances.empty()) chances = {0};
  const std::int32_t fewGems = settings.SeasonPassNoEnergyFewGemsChance.Value();
  const std::int32_t forced = localData.SeasonPassNoEnergyForceChance->Get();

  // The count of tiers is the index, and the last entry serves all higher counts. With four
  // chances, a count of 2 takes index 2 and a count of 6 takes index 3.
  std::int32_t chance = chances[std::min(static_cast<std::size_t>(std::max(count, 0)), chances.size() - 1)];
  if (promoOffer != nullptr && promoOffer->Product->IsPromo.Value() && count > 0 && CannotAfford(*promoOffer)) {
    log.Info(Format("set up few gems chance for season pass popup, {0}", fewGems));
    chance = fewGems;
  }
  // Checked last, so a forced chance also replaces the one for few gems. ShowSeasonPassPopup sets
  // it back to 0 once the popup has opened.
  if (forced > 0 && count > 0) {
    log.Info(Format("set up force chance for season pass popup, {0}", forced));
    chance = forced;
  }

  // The draw ranges over the listed chances only, but the special ones take part in the walk.
  std::int32_t drawn = Random::Shared().Integer(0, std::accumulate(chances.begin(), chances.end(), 0));
  chances.push_back(fewGems);
  chances.push_back(forced);
  // The list may be sorted only now, because the count has used its configured order as an index.
  std::ranges::sort(chances);
  // The popup is shown if, at an entry equal to chance, less than chance is left of drawn. Take
  // 10, 20 and 30 with both special chances 0 and chance 20: a draw of 45 leaves 35 after the 10
  // and 15 after the 20, so it shows; a draw of 55 leaves 25 there, so it does not.
  for (const std::int32_t entry : chances) {
    drawn -= entry;
    if (entry != chance || drawn >= chance) continue;
    log.Info(Format("show season pass popup with chance {0}", chance));
    return true;
  }
  log.Info(Format("dont show season pass popup, chance {0}", chance));
  return false;
}

void MissingEnergyLogic::ShowOfferPopup(const std::shared_ptr<ShopProduct>& promoOffer) {
  if (promoOffer && promoOffer->Product->IsPromo.Value() &&
      PanelsManager::Show(PanelType::EnergyBattleOffer, std::make_shared<EnergyBattleOfferConfig>(promoOffer))) {
    return;
  }
  // Reached without a promo offer, or when its panel could not be shown.
  ErrorNotifier::ShowAlert("I_NOT_ENOUGH_ENERGY");
  const auto config = std::make_shared<ShopPanelConfig>();
  if (GameServices::Game()->PlayerOffers->GetSpecialOffers(false).empty()) {
    config->SetScrollTo<ScrollToEnergyElement>();
  } else {
    config->SetScrollTo<ScrollToSpecialElement>();
  }
  PanelsManager::Show(PanelType::Shop, config);
}

}  // namespace Zemlo
