/*
 * Feeds the animated counter with the soft currency balance from the gameplay model, and gives it
 * the processor for updates of that currency. The value is 0 as long as there is no player.
 */
#include "engine/base/Type.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/dormant/cooking/model/idle/SoftCurrencyUpdates.h"
#include "parts/view/counters/PlayerStatWithAnimation.h"

namespace Parts {

// The player's soft currency.
class SoftCurrencyStats : public PlayerStatWithAnimation {
 protected:
  std::shared_ptr<IPlayerUpdateProcessor> CreateProcessor() override {
    return std::make_shared<PlayerSoftCurrencyUpdateProcessor>(Services::Log());
  }
  std::int64_t GetValue() const override {
    const auto player = PartsContainer::GetModelAdapter().Gameplay().Player();
    return player ? player->SoftCurrency.Value() : 0;
  }
};

TYPE(SoftCurrencyStats, PlayerStatWithAnimation) {}

}  // namespace Parts
