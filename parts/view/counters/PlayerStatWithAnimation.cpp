/*
 * Connects animated counters to player stats. The base class subscribes to whichever processor its
 * subclass creates; the energy counter supplies the energy processor, reads the current value from
 * the player model and shows it against the limit.
 */
#include "parts/view/counters/PlayerStatWithAnimation.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/progress/ProgressBarBase.h"
#include "parts/core/contracts/PlayerContracts.h"
#include "parts/core/contracts/SeasonContracts.h"
#include "parts/core/controller/PartsContainer.h"

namespace Parts {

TYPE(PlayerStatWithAnimation, CounterWithAnimation) {}
TYPE(EnergyStatWithAnimation, PlayerStatWithAnimation) {
  Field("_progress", &EnergyStatWithAnimation::_progress).Optional();
}

void PlayerStatWithAnimation::Start() {
  // A virtual call from the constructor would not reach the subclass's override, so the processor
  // is created here.
  _updateProcessor = CreateProcessor();
  _updateProcessor->OnStateUpdatedEvent().Subscribe(this, &PlayerStatWithAnimation::OnStateUpdated);
}

std::shared_ptr<IPlayerUpdateProcessor> EnergyStatWithAnimation::CreateProcessor() {
  return std::make_shared<PlayerEnergyUpdatesProcessor>(Services::Log());
}

std::int64_t EnergyStatWithAnimation::GetValue() const {
  const auto player = PartsContainer::GetModelAdapter().Gameplay().Player();
  return player ? player->Energy.Value() : 0;
}

void EnergyStatWithAnimation::SetLabel(TextSetter* label, std::int64_t amount) {
  const GameplayModel& model = PartsContainer::GetModelAdapter().Gameplay();
  const auto seasonPass = model.PlayerSeasonPassData();
  const auto setup = model.Setup();
  const bool hasPass = seasonPass && seasonPass->IsPremiumActive(PartsContainer::GetCurrentTimestamp());
  const std::int32_t limit = setup ? setup->GetEnergyLimit(hasPass) : 0;
  if (label != nullptr) label->SetText(amount, limit);
  if (_progress) {
    // With a limit of 100, an amount of 50 fills half the bar and 150 stops at 1. A limit of 0, as
    // without a setup, gives an empty bar instead of a division by zero.
    _progress->SetValue(limit == 0 ? 0 : std::min(static_cast<float>(amount) / static_cast<float>(limit), 1.f));
  }
}

}  // namespace Parts
