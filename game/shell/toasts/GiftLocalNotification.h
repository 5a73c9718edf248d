#pragma once

#include <cstdint>
#include <string>

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/shell/toasts/LocalNotificationSlot.h"

namespace Zemlo {

// The sender's name, escaped for a rich text, or "Someone" if the client does not know the player.
std::string SenderName(const Gift& gift);

// Announces a gift: its sender and amount.
class GiftLocalNotification : public LocalNotificationSlot<NotificationSlotGiftConfig> {
 protected:
  void OnSetup(const NotificationSlotGiftConfig* config) override;
  virtual std::int64_t GetAmount(const Gift& gift) const { return gift.Amount.Value(); }

 private:
  friend struct GiftLocalNotificationType;

  Ref<TextSetter> _title;  // {0}: amount
  Ref<TextSetter> _label;  // {0}: sender, {1}: amount
  Ref<MultiSwitch> _type;  // GiftType
};

}  // namespace Zemlo
