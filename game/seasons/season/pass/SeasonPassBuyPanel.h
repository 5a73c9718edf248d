#pragma once

#include <memory>

#include "engine/ui/graphic/Label.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/player/Player.h"
#include "game/shell/contracts/configs/SeasonPassBuyPanelConfig.h"
#include "game/shell/panels/GamePanel.h"

namespace Halvik {
class GenericTimerBehaviour;
class Slots;
class TextSetter;
struct StoreProduct;
}  // namespace Halvik

namespace Zemlo {

// Offers the season pass, or shows what a bought pass has brought.
class SeasonPassBuyPanel : public ListeningTo<ConfiguredPanel<SeasonPassBuyPanelConfig>, Player> {
 public:
  void Close() override;
  void OnEvent(Player&) override;

 protected:
  void OnSetup(const Config& config, int tabIndex) override;
  // Whether the headline amounts count only what the player receives at once.
  virtual bool UseCanBeClaimedRewards() const { return false; }

 private:
  friend struct SeasonPassBuyPanelType;

  void SetupRewards();
  void SetupAdvantages();
  void SetupSeason();
  void Refresh();
  const StoreProduct* Product() const;

  void Buy();
  void FinishPurchase();
  void Claim();
  void OnClickTooltip();

  Ref<TextSetter> _title;
  Ref<Label> _price;
  Ref<MultiSwitch> _priceLoading;  // 1 when the price is known
  Ref<TextSetter> _seasonNumber;
  Ref<TextSetter> _seasonName;
  Ref<GenericTimerBehaviour> _timer;
  Ref<MultiSwitch> _hasRewardsToClaimSwitch;
  Ref<Slots> _allRewards;
  Ref<Slots> _rewardsToClaim;
  Ref<TextSetter> _energy;
  Ref<TextSetter> _gems;
  Ref<TextSetter> _attackPoints;
  Ref<TextSetter> _oldTime;
  Ref<TextSetter> _newTime;
  Ref<TextSetter> _oldEnergyLimit;
  Ref<TextSetter> _newEnergyLimit;
  Ref<MultiSwitch> _tooltip;
  EnumMultiSwitchProperty<Config::MethodType> _method;
  BoolMultiSwitchProperty _hasEnergyLimitChange;

  std::shared_ptr<Logic::Offer> _offer;
  bool _bought = false;            // a purchase has started
  std::function<void()> _onClose;  // runs once, if the player declines the offer
};

// Shown to a player who has run out of energy.
class SeasonPassBuyEnergyPanel : public SeasonPassBuyPanel {
 protected:
  bool UseCanBeClaimedRewards() const override { return true; }
};

}  // namespace Zemlo
