/*
 * Runs two popups about energy: one sells a product for gems and closes when the purchase ends,
 * the other shows a countdown and closes when it is over. The first reads its product from the
 * panel's config, both when it is filled and when the player buys. The second asks PlayerHandler
 * for its target time on each refresh. Their callbacks capture the popup and run later, so they
 * are wrapped in WhileAlive.
 */
#include "engine/scene/SceneObject.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/config/shop/StaticShops.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/player/PlayerHandler.h"
#include "game/model/Root.h"
#include "game/shell/contracts/configs/EnergyBattleOfferConfig.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/payments/GemPurchases.h"
#include "game/shop/offers/slots/EnergyOfferSlot.h"

namespace Zemlo {

// Sells the promoted energy to a player who has run out of it in a battle.
class EnergyBattleOffer : public ConfiguredPanel<EnergyBattleOfferConfig> {
  friend struct EnergyBattleOfferType;

  void OnSetup(const Config& config, int /*tabIndex*/) override {
    const ShopProduct& product = *config.Offer;
    const std::int64_t oldEnergy = ReplacedEnergyOf(product);
    _price->SetText(product.Product->GemsPrice.Value());
    _energyValue->SetText(EnergyIn(*product.Product));
    _oldEnergyValue->SetText(oldEnergy);
    // The old energy is 0 when the product replaces no other, and then the switch goes off.
    _oldValueSwitch->SetState(oldEnergy > 0);
  }

  void Buy() {
    const ShopProduct& product = *CurrentConfig().Offer;
    // The two refusals end differently: a player short of gems keeps the popup, while a product
    // that is no longer on sale closes it.
    if (!GemPurchases::IsAffordable(product)) return;
    if (!GemPurchases::IsOnSale(product)) {
      Close();
      return;
    }
    // The result is ignored, so the popup closes after a failure as well.
    GemPurchases::Buy(product, _energyValue->Host().Rect().WorldPosition(),
                      WhileAlive(this, [this](bool) { Close(); }));
  }

  Ref<TextSetter> _price;
  Ref<TextSetter> _energyValue;
  Ref<TextSetter> _oldEnergyValue;
  Ref<MultiSwitch> _oldValueSwitch;
};

TYPE(EnergyBattleOffer, GamePanel) {
  Field("_price", &EnergyBattleOffer::_price);
  Field("_energyValue", &EnergyBattleOffer::_energyValue);
  Field("_oldEnergyValue", &EnergyBattleOffer::_oldEnergyValue);
  Field("_oldValueSwitch", &EnergyBattleOffer::_oldValueSwitch);
  Handler("Buy", &EnergyBattleOffer::Buy);
}

// Counts down to the next point of energy.
class EnergyRefillInfoPopup : public RefreshedOn<GamePanel, Player> {
  friend struct EnergyRefillInfoPopupType;

  void Refresh() override {
    const auto* player = FindService<PlayerHandler>();
    if (player == nullptr) return;
    // The clock is passed as a function, not as a value, so the timer can read the time again as
    // it counts. Setting it on each refresh follows the next point of energy when the player's
    // data changes.
    _timer->SetTimer(GameServices::GetCurrentTimestamp, player->NextEnergyTimestamp(),
                     WhileAlive(this, [this] { Close(); }));
  }

  Ref<GenericTimerBehaviour> _timer;
};

TYPE(EnergyRefillInfoPopup, GamePanel) {
  Field("_timer", &EnergyRefillInfoPopup::_timer);
}

}  // namespace Zemlo
