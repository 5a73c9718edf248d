#pragma once

#include <cstdint>
#include <memory>

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/RefreshedOn.h"
#include "game/home/battles/BattleCollectable.h"
#include "parts/core/counters/PlayerStats.h"

namespace Zemlo {

// Chooses how much energy a roll costs, which multiplies what it wins. When an energy refill opens a higher multiplier,
// a tooltip says so.
class RollMultiplier : public ListeningTo<BattleCollectable, EnergyUpdateExecute> {
 public:
  std::int32_t GetMultiplier() const;
  std::int32_t GetMaxMultiplier() const;  // with the player's energy
  void Next();

  void Setup(const BattlePtr& battle, bool init) override;
  using BattleCollectable::OnEvent;
  void OnEvent(EnergyUpdateExecute& update) override;

 protected:
  void OnDisable() override;

 private:
  friend struct RollMultiplierType;

  std::int32_t MultiplierAt(std::int32_t index) const;
  void ShowNumber();
  Sequence ShowTooltip();
  void HideTooltip();

  Ref<TextSetter> _number;
  Ref<TextSetter> _price;  // the energy that a roll costs
  Ref<MultiSwitch> _tooltipSwitch;
  Ref<TextSetter> _tooltip;

  BattlePtr _battle;
  std::int32_t _index = 0;
  std::int32_t _maxIndex = 0;
  std::int32_t _showedIndex = 0;  // the highest one that the tooltip has announced
  SequenceHandle _hidingTooltip;
};

}  // namespace Zemlo
