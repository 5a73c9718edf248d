/*
 * Shows a completed set with its rewards, and lets the home screen open such popups one at a time.
 * The opener asks the tracker service to display the next set; the popup then gets a set id in its
 * config. The rewards are read from the matching gift in the inventory, not from the static data
 * of the set.
 */
#include <algorithm>

#include "framework/core/FindService.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/cards/core/logic/CollectiblesSetsTrackerService.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/cards/views/set/CollectiblesSetBehaviour.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/gifts/GiftsInventory.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/contracts/configs/CollectiblesSetFinishedPopupConfig.h"
#include "game/shell/items/ItemSpawner.h"
#include "game/shell/panels/HomePopup.h"

namespace Zemlo {

// Celebrates a set that the player has completed. Its reward waits among the gifts.
class CollectiblesSetFinishedPopup : public ConfiguredPanel<CollectiblesSetFinishedPopupConfig, HomePopup> {
 public:
  using Config = CollectiblesSetFinishedPopupConfig;

 private:
  friend struct CollectiblesSetFinishedPopupType;

  void OnSetup(const Config& config, int /*tabIndex*/) override {
    _set->Setup(config.SetId);
    const ItemConfigs rewards = RewardsOf(config.SetId);
    _rewards->RebuildSlots<ItemSpawner>(rewards, [&](ItemSpawner& slot, const auto& item) { slot.Setup(item); });
  }

  // Takes the first CardDeck gift that belongs to the set. If there is none, for example because
  // it is no longer in the inventory, the list is empty and the popup shows no reward slots.
  static ItemConfigs RewardsOf(std::uint64_t setId) {
    const auto gifts = GameServices::Game()->GiftsInventory->GetGifts(GiftGroup::CardDeck);
    const auto found = std::ranges::find_if(
        gifts, [&](const auto& gift) { return GiftsExtensions::CollectibleSetId(gift.get()) == setId; });
    return found == gifts.end() ? ItemConfigs() : (*found)->GetRewards();
  }

  Ref<CollectiblesSetBehaviour> _set;
  Ref<Slots> _rewards;
};

TYPE(CollectiblesSetFinishedPopup, HomePopup) {
  Field("_set", &CollectiblesSetFinishedPopup::_set);
  Field("_rewards", &CollectiblesSetFinishedPopup::_rewards).ListOf<ItemSpawner>();
}

// Celebrates finished sets on the home screen.
class CollectiblesSetFinishedPopupOpener : public HomePopupOpener {
  void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) override {
    auto* tracker = FindService<CollectiblesSetsTrackerService>();
    // The checks stop at the first that fails, so DisplayNext isn't called during a tutorial.
    // onOpen still gets false then, and onClose is not handed on. DisplayNext returns before
    // onOpen is called.
    onOpen(tracker != nullptr && !IsAnyTutorialActive() && tracker->DisplayNext(std::move(onClose)));
  }
};

TYPE(CollectiblesSetFinishedPopupOpener, HomePopupOpener) {}

}  // namespace Zemlo
