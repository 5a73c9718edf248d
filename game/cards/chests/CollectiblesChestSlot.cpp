/*
 * Fills the tile of a card chest from its static definition, and supplies the lookups of exchange
 * cooldowns and offered chests that other card code shares. Setup hands the chest to the base slot
 * and then writes name, prices, level and cooldown; a change of language rewrites only the name. A
 * click marks the chest as seen and passes its id on through an event. A separate component
 * refreshes a whole list of chests when card events or exchanges change.
 */
#include "engine/scene/Event.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/text/ILocalization.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/cards/chests/CardChests.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/model/CardEventUpdates.h"
#include "game/cards/core/model/CardTrades.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/Root.h"
#include "game/model/player/Player.h"
#include "game/shell/help/Qmark.h"
#include "game/shell/utils/TextSetterExtensions.h"
#include "game/shop/chests/logic/ChestsLogic.h"
#include "game/shop/chests/model/StaticChests.h"
#include "game/shop/chests/section/ChestSlot.h"
#include "game/shop/chests/section/Chests.h"

namespace Zemlo {

// Callers test whether the current time is before this end, so the 0 for missing data or a missing
// entry means no cooldown. With an end of 1600, the cooldown holds at 1599 and is over at 1600.
std::int64_t DuplicatesExchangeCooldownEnd(std::int64_t chestId) {
  const auto exchanges = CollectiblesDataProvider::PlayerDuplicatesExchanges();
  const auto exchange = exchanges ? exchanges->Get(chestId) : nullptr;
  return exchange ? exchange->NextOpenTimestamp : 0;
}

std::vector<std::shared_ptr<SeasonChest>> OfferedChests(bool ignoreLevel) {
  const auto* logic = FindService<ChestsLogic>();
  return logic == nullptr ? std::vector<std::shared_ptr<SeasonChest>>() : logic->Get(ignoreLevel);
}

// A card chest, which can be bought with gems or with duplicates. A tap raises its key.
class CollectiblesChestSlot : public ListeningTo<ChestSlot, LocalizationChangedEvent> {
 public:
  void Setup(const std::shared_ptr<SeasonChest>& chest, std::function<void()> onChestTimeEnd) override;
  void OnClick() override;
  void OnEvent(LocalizationChangedEvent&) override { SetupName(); }

 private:
  friend struct CollectiblesChestSlotType;

  // 0 stands for a slot without a definition; OnClick ignores such a slot.
  std::int64_t ChestId() const { return Definition() ? Definition()->Key() : 0; }
  void SetupName() const;
  void SetupLevelRequirement() const;
  void SetupCooldown();

  Ref<TextSetter> _gemsPrice;
  Ref<TextSetter> _pointsPrice;
  Ref<TextSetter> _exchangePrice;
  Ref<Label> _name;
  Ref<MultiSwitch> _levelRequirementSwitch;
  Ref<TextSetter> _levelRequirement;
  Ref<Qmark> _qmark;
  Ref<MultiSwitch> _cooldownSwitch;
  Ref<GenericTimerBehaviour> _cooldownTimer;
  Ref<TextSetter> _cooldownSkipPrice;
  Ref<TextSetter> _quantity;
  Event<std::int64_t> _onChestClick;
};

TYPE(CollectiblesChestSlot, ChestSlot) {
  // A layout may leave out the optional parts, so the code below writes to them through the safe
  // setters or tests them first.
  Field("_gemsPrice", &CollectiblesChestSlot::_gemsPrice).Optional();
  Field("_pointsPrice", &CollectiblesChestSlot::_pointsPrice).Optional();
  Field("_exchangePrice", &CollectiblesChestSlot::_exchangePrice).Optional();
  Field("_name", &CollectiblesChestSlot::_name).Optional();
  Field("_levelRequirementSwitch", &CollectiblesChestSlot::_levelRequirementSwitch).Optional();
  Field("_levelRequirement", &CollectiblesChestSlot::_levelRequirement).Optional();
  Field("_qmark", &CollectiblesChestSlot::_qmark).Optional();
  Field("_cooldownSwitch", &CollectiblesChestSlot::_cooldownSwitch).Optional();
  Field("_cooldownTimer", &CollectiblesChestSlot::_cooldownTimer).Optional();
  Field("_cooldownSkipPrice", &CollectiblesChestSlot::_cooldownSkipPrice).Optional();
  Field("_quantity", &CollectiblesChestSlot::_quantity).Optional();
  Event("_onChestClick", &CollectiblesChestSlot::_onChestClick);
}

void CollectiblesChestSlot::Setup(const std::shared_ptr<SeasonChest>& chest, std::function<void()> onChestTimeEnd) {
  // A null chest leaves the slot as it was.
  if (!chest) return;
  // The base class takes the chest before Definition() is read for the texts below.
  ChestSlot::Setup(chest, std::move(onChestTimeEnd));
  // Stands in for a missing definition, so that the price texts need no null checks of their own.
  static const StaticChest none;
  const StaticChest& known = Definition() ? *Definition() : none;
  SetupName();
  SafeSetText(_gemsPrice, known.Price);
  SafeSetText(_exchangePrice, known.PriceExchange);
  SafeSetText(_pointsPrice, known.SpecialCurrencyPrice);
  SafeSetText(_cooldownSkipPrice, known.PriceExchangeReset);
  SafeSetText(_quantity, Definition() ? known.Quantity : 1);
  // Chest 42 gets the tag Q_LOOT_CHANCES_42; without a definition the tag ends in 0.
  if (_qmark) _qmark->SetupTag(Format("Q_LOOT_CHANCES_{0}", ChestId()));
  SetupLevelRequirement();
  SetupCooldown();
  if (Definition()) ChestsLogic::MarkAsSeen(ChestId());  // a tap would buy it
}

void CollectiblesChestSlot::SetupName() const {
  // The name is translated on each call, so calling this again is enough after a change of
  // language. That event may also find a slot without a definition, which gets an empty name.
  if (_name) _name->SetText(Definition() ? ClientStringsExt::Translate(Definition()->Name.Value()) : std::string());
}

void CollectiblesChestSlot::SetupLevelRequirement() const {
  const Root& root = Live();
  const std::int32_t required = Definition() ? Definition()->RequiredLevel : 0;
  // On when the player's level suffices: level 10 meets a requirement of 10, level 9 does not. A
  // missing definition or player turns it off.
  SetStateSafe(_levelRequirementSwitch, Definition() && root.Player && root.Player->Level.Value() >= required);
  SafeSetText(_levelRequirement, required);
}

void CollectiblesChestSlot::SetupCooldown() {
  const std::int64_t end = DuplicatesExchangeCooldownEnd(ChestId());
  // Set before the test for a timer, so a layout without one still shows whether the cooldown
  // runs.
  SetStateSafe(_cooldownSwitch, GameServices::GetCurrentTimestamp() < end);
  if (!_cooldownTimer) return;
  // The timer gets the clock function, not a fixed time. Its callback runs this method again,
  // which looks the end up anew and sets the switch to match.
  _cooldownTimer->SetTimer(GameServices::GetCurrentTimestamp, end, WhileAlive(this, [this] { SetupCooldown(); }));
}

void CollectiblesChestSlot::OnClick() {
  if (ChestId() == 0) return;
  // Marked before Refresh, so that the slot is refreshed with the chest already seen.
  ChestsLogic::MarkAsSeen(ChestId());
  Refresh();
  _onChestClick.Invoke(ChestId());
}

// Keeps a list of card chests up to date with the card events and with the player's exchanges.
class CollectiblesChestsRefresher
    : public ListeningTo<Component, CollectibleEventUpdateData, PlayerDuplicatesExchanges> {
 public:
  void OnEvent(CollectibleEventUpdateData&) override { _chests->Refresh(); }
  void OnEvent(PlayerDuplicatesExchanges&) override { _chests->Refresh(); }

 private:
  friend struct CollectiblesChestsRefresherType;

  Ref<Chests> _chests;
};

TYPE(CollectiblesChestsRefresher, Component) {
  Field("_chests", &CollectiblesChestsRefresher::_chests);
}

}  // namespace Zemlo
