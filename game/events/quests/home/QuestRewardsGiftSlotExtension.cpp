#include "game/home/gifts/slots/GiftSlotExtension.h"

namespace Zemlo {

// Collects what the player had earned with quests that have ended.
class QuestRewardsGiftSlotExtension : public RewardsGiftSlotExtension {
 public:
  void Collect() override {
    if (CanBeCollected()) CollectInternal();
  }
};

TYPE(QuestRewardsGiftSlotExtension, RewardsGiftSlotExtension) {}

}  // namespace Zemlo
