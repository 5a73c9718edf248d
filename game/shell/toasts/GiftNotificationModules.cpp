/*
 * Decides which gifts are announced. Each module accepts a single gift group and a different one
 * from the others, so a gift is queued by at most one of them.
 */
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/player/Player.h"
#include "game/shell/toasts/LocalNotificationModule.h"

// The modules that announce gifts, which include notices of losses.

namespace Zemlo {

class LocalNotificationNormalGiftModule : public LocalNotificationModule {
  bool ShouldQueueNotification(const Gift& gift) override {
    // A gift of 0 or less is not worth a toast and is dropped.
    return gift.GetGroup() == GiftGroup::Normal && gift.Amount.Value() > 0;
  }
};

class LocalNotificationGoldLostModule : public LocalNotificationModule {
  bool ShouldQueueNotification(const Gift& gift) override {
    return gift.GetGroup() == GiftGroup::XpLost && gift.Amount.Value() > 0;
  }
};

class LocalNotificationShieldLostModule : public LocalNotificationModule {
  // The amount is not checked here, so the group alone decides.
  bool ShouldQueueNotification(const Gift& gift) override { return gift.GetGroup() == GiftGroup::ShieldLost; }
};

class LocalNotificationGoldProtectionModule : public LocalNotificationModule {
  bool ShouldQueueNotification(const Gift& gift) override {
    const Root& root = Live();
    // The gift's own amount plays no part. The protection has to end later than now, so one that
    // ends at this very moment is not announced, nor is one without a loaded player.
    return gift.GetGroup() == GiftGroup::XpProtect && root.Player &&
           root.Player->XpSaveTimestamp.Value() > GameServices::GetCurrentTimestamp();
  }
};

TYPE(LocalNotificationNormalGiftModule, LocalNotificationModule) {}
TYPE(LocalNotificationGoldLostModule, LocalNotificationModule) {}
TYPE(LocalNotificationShieldLostModule, LocalNotificationModule) {}
TYPE(LocalNotificationGoldProtectionModule, LocalNotificationModule) {}

}  // namespace Zemlo
