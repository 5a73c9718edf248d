/*
 * Shows how many keys the player has, less those whose arrival is still delayed. Setup creates the
 * processor that tracks delayed inventory updates, and each of its state changes draws the count
 * again through SetupKeys. OnDisable drops the processor, so Setup must be called again before the
 * count follows updates.
 */
#include "game/events/lottery/keys/LotteryEventKeys.h"

#include "framework/core/Services.h"
#include "framework/ui/base/TextSetter.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/events/lottery/model/LotteryEventsDataProvider.h"
#include "game/shell/items/ItemSlot.h"

namespace Zemlo {

TYPE(LotteryEventKeys, Component) {
  Field("_keys", &LotteryEventKeys::_keys);
}

class LotteryEventKeysUpdatesProcessor
    : public UpdatesProcessorBase<InventoryDiff, InventoryUpdatedEventData, InventoryUpdateDelay,
                                  LotteryEventKeys::UpdateExecute> {
 public:
  using UpdatesProcessorBase::UpdatesProcessorBase;

  // Adds up the item's changes over all delayed updates, so +3 and -1 give 2.
  std::int64_t GetDelayedAmount(std::uint64_t itemId) const {
    std::int64_t amount = 0;
    for (const InventoryDiff& diff : DelayedUpdates()) amount += diff.Of(itemId);
    return amount;
  }
};

// Constructor and destructor are defined here because the header only declares the processor, and
// unique_ptr needs the full type to delete it.
LotteryEventKeys::LotteryEventKeys() = default;
LotteryEventKeys::~LotteryEventKeys() = default;

void LotteryEventKeys::Setup(std::uint64_t eventKeysId) {
  // A repeated Setup keeps the processor with its delayed updates and does not subscribe twice.
  if (!_updatesProcessor) {
    _updatesProcessor = std::make_unique<LotteryEventKeysUpdatesProcessor>(Services::Log());
    _updatesProcessor->OnStateUpdatedEvent().Subscribe(this, &LotteryEventKeys::OnStateUpdated);
  }
  _eventKeysId = eventKeysId;
  SetupKeys(eventKeysId);
}

void LotteryEventKeys::OnDisable() {
  _updatesProcessor.reset();
}

void LotteryEventKeys::SetupKeys(std::uint64_t keysSkinId) {
  // With 10 keys in the inventory and 3 of them delayed, the slot shows 7.
  const std::int64_t held = _updatesProcessor ? _updatesProcessor->GetDelayedAmount(keysSkinId) : 0;
  const auto keys = std::make_shared<ItemConfig>(keysSkinId, LotteryEventsDataProvider::KeysAmount(keysSkinId) - held);
  keys->ShowSingleAmount = true;
  _keys->Setup(*keys);
}

// Says how much energy a key is worth that is left at the end of an event.
class LotteryEventKeysEnergyExchangeRate : public Component {
  friend struct LotteryEventKeysEnergyExchangeRateType;

  // The rate is read again on each enable.
  void OnEnable() override { _text->SetText(LotteryEventsDataProvider::GameSettings()->LotteryKeyToEnergy.Value()); }

  Ref<TextSetter> _text;
};

TYPE(LotteryEventKeysEnergyExchangeRate, Component) {
  Field("_text", &LotteryEventKeysEnergyExchangeRate::_text);
}

}  // namespace Zemlo
