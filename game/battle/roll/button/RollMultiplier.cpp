/*
 * Keeps the index of the chosen multiplier and asks the battle logic for the number behind it, so
 * the index has a meaning only together with _battle. Setup starts from the battle's default
 * index, and Next moves it with regard to the player's energy and saves it as the new default.
 * Energy updates move only the highest affordable index, which decides about the tooltip.
 */
#include "game/battle/roll/button/RollMultiplier.h"

#include "engine/base/Format.h"
#include "game/flow/GameServices.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/shell/overlays/Refusal.h"
#include "game/shell/utils/TextSetterExtensions.h"

namespace Zemlo {

TYPE(RollMultiplier, BattleCollectable) {
  Field("_number", &RollMultiplier::_number);
  Field("_price", &RollMultiplier::_price).Optional();
  Field("_tooltipSwitch", &RollMultiplier::_tooltipSwitch);
  Field("_tooltip", &RollMultiplier::_tooltip);
  Handler("Next", &RollMultiplier::Next);
}

namespace {

constexpr double TooltipSeconds = 3;

std::int64_t MyEnergy() {
  const auto& player = Live().Player;
  return player ? player->Energy.Value() : 0;
}

}  // namespace

std::int32_t RollMultiplier::MultiplierAt(std::int32_t index) const {
  return GameServices::BattleLogic()->GetMultiplierByIndex(_battle, index);
}
std::int32_t RollMultiplier::GetMultiplier() const {
  return MultiplierAt(_index);
}
std::int32_t RollMultiplier::GetMaxMultiplier() const {
  return MultiplierAt(_maxIndex);
}

void RollMultiplier::OnDisable() {
  HideTooltip();
  ListeningWhileEnabled::OnDisable();
}

void RollMultiplier::Setup(const BattlePtr& battle, bool /*init*/) {
  _battle = battle;
  _index = GameServices::BattleLogic()->GetDefaultMultiplierIndex(battle);
  ShowNumber();
}

void RollMultiplier::Next() {
  IBattleLogic& battles = *GameServices::BattleLogic();
  const std::int32_t before = std::exchange(_index, battles.GetNextMultiplierIndex(_battle, _index, MyEnergy()));
  // If the index stayed although the multiplier after it is higher, energy is what is missing. If
  // the next one is not higher, nothing is said.
  if (_index == before && MultiplierAt(before + 1) > GetMultiplier()) ShowRefusal("I_STAKE_NEEDS_ENERGY");
  battles.SaveDefaultMultiplierIndex(_battle, _index);
  ShowNumber();
}

void RollMultiplier::ShowNumber() {
  _number->SetText(GetMultiplier());
  SafeSetText(_price, GetMultiplier());
}

void RollMultiplier::OnEvent(EnergyUpdateExecute&) {
  if (!_battle) return;
  _maxIndex = GameServices::BattleLogic()->GetMaxMultiplierIndexByEnergy(_battle, MyEnergy());
  const std::int32_t showed = std::exchange(_showedIndex, _maxIndex);
  if (showed == _maxIndex) return;  // one roll updates the energy more than once
  HideTooltip();
  // Going from 2 to 3 while 1 is chosen shows the tooltip, and going from 3 to 2 only hides it.
  // _showedIndex follows the drop too, so a later refill is announced again.
  if (showed < _maxIndex && _index < _maxIndex) _hidingTooltip = StartSequence(ShowTooltip());
}

Sequence RollMultiplier::ShowTooltip() {
  _tooltipSwitch->SetState(1);
  _tooltip->SetText(Format("\n×{0}", GetMaxMultiplier()));
  co_await Seconds(TooltipSeconds);
  _tooltipSwitch->SetState(0);
}

void RollMultiplier::HideTooltip() {
  // Stopped first, or an earlier ShowTooltip could close a newer tooltip before its time is over.
  StopSequence(_hidingTooltip);
  if (_tooltipSwitch) _tooltipSwitch->SetState(0);
}

}  // namespace Zemlo
