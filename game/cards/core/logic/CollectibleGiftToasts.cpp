#include "game/shell/toasts/GiftLocalNotification.h"
#include "game/shell/toasts/LocalNotificationModule.h"
#include "parts/core/items/ItemConfig.h"

namespace Zemlo {

// Announces cards that another player has sent.
class CollectibleGiftLocalNotification : public LocalNotificationModule {
  bool ShouldQueueNotification(const Gift& gift) override {
    return gift.GetGroup() == GiftGroup::ItemSent && !gift.GetItemRewards().empty();
  }
};

// Shows the sender and the number of cards.
class CollectibleGiftNotification : public GiftLocalNotification {
  std::int64_t GetAmount(const Gift& gift) const override { return std::ssize(gift.GetItemRewards()); }
};

TYPE(CollectibleGiftLocalNotification, LocalNotificationModule) {}
TYPE(CollectibleGiftNotification, GiftLocalNotification) {}

}  // namespace Zemlo
