/*
 * Adapts gift slots to cards: one extension shows the set that a gift belongs to, the other
 * decides how a gift is collected. The first resolves the gift to a static set and hands its key
 * to the set view. The second chooses by the gift's group whether to collect it plainly, to
 * collect it with a panel of the cards, or to do nothing.
 */
#include "framework/ui/base/TextSetter.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/cards/views/set/CollectiblesSetBehaviour.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/home/gifts/slots/GiftSlotExtension.h"
#include "game/shell/contracts/CollectiblesPanelType.h"
#include "game/shell/contracts/configs/CollectiblesSummaryPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/TextSetterExtensions.h"
#include "parts/core/items/ItemConfig.h"

// What is particular to gifts with cards and to the rewards for finished sets.

namespace Zemlo {

// Shows the finished set.
class FinishedCollectibleSetGiftSlotExtension : public GiftSlotExtension {
 public:
  void Setup(const std::shared_ptr<Gift>& gift) override {
    const auto set = FindCardSet(GiftsExtensions::CollectibleSetId(gift.get()));
    if (!set) return;
    SafeSetText(_setFinishedInfo, ClientStringsExt::Translate(set->Name.Value()));
    // This overload shows the progress of the logged-in player.
    _collectiblesSet->Setup(set->Key);
  }

 private:
  friend struct FinishedCollectibleSetGiftSlotExtensionType;

  Ref<CollectiblesSetBehaviour> _collectiblesSet;
  Ref<TextSetter> _setFinishedInfo;  // {0}: the set's name
};

TYPE(FinishedCollectibleSetGiftSlotExtension, GiftSlotExtension) {
  Field("_collectiblesSet", &FinishedCollectibleSetGiftSlotExtension::_collectiblesSet);
  Field("_setFinishedInfo", &FinishedCollectibleSetGiftSlotExtension::_setFinishedInfo).Optional();
}

class CollectibleRewardsGiftSlotExtension : public RewardsGiftSlotExtension {
  // CardDeck and CardEvent gifts are collected without a callback and leave at the next check.
  // Groups other than these two and ItemSent aren't collected here.
  void Collect() override {
    if (!CanBeCollected()) return;
    const GiftGroup group = Gift->GetGroup();
    if (group == GiftGroup::CardDeck || group == GiftGroup::CardEvent) CollectInternal();
    if (group != GiftGroup::ItemSent) return;
    std::vector<std::uint64_t> cardIds;
    for (const auto& card : Gift->GetItemRewards()) cardIds.push_back(card->Id);
    // The ids are read from the gift before it is collected, and the callback holds its own copy,
    // so it needs neither the gift nor the local vector.
    CollectInternal([cardIds] {
      PanelsManager::Show(CollectiblesPanelType::CollectiblesClaim,
                          std::make_shared<CollectiblesSummaryPanelConfig>(cardIds));
    });
  }
};

TYPE(CollectibleRewardsGiftSlotExtension, RewardsGiftSlotExtension) {}

}  // namespace Zemlo
