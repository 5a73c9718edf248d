/*
 * Fills the toasts whose config carries a gift: a received gift, lost experience, the remaining
 * protection and a broken shield. The first two name the sender through SenderName, which looks
 * the id up in the live model. The protection toast reads the player's own data instead, and the
 * shield toast has nothing to fill in.
 */
#include "game/shell/toasts/GiftLocalNotification.h"

#include "framework/ui/base/TimeFormatter.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/utils/TextSetterExtensions.h"

namespace Zemlo {

std::string SenderName(const Gift& gift) {
  const Root& root = Live();
  const std::int64_t id = gift.SenderId.Value();
  // The known players are asked first, so their entry wins if the id also belongs to a guild
  // member.
  if (const auto player = root.PlayersInfo ? root.PlayersInfo->GetPlayer(id) : nullptr) {
    return PlayerText(player->Name());
  }
  if (const auto member = root.Guilds ? root.Guilds->FindGuildMember(id) : nullptr) return PlayerText(member->Name());
  return GameServices::Localization()->Translate("T_TOAST_GIFT_SENDER_UNKNOWN");
}

TYPE(GiftLocalNotification, LocalNotificationSlotBase) {
  Field("_title", &GiftLocalNotification::_title).Optional();
  Field("_label", &GiftLocalNotification::_label);
  Field("_type", &GiftLocalNotification::_type).Optional();
}
// The string has to match the name under which the field is registered above, so rename both
// together.
static const SwitchStates giftLocalNotificationType(typeid(GiftLocalNotification), "_type", StatesOf<GiftType>());

void GiftLocalNotification::OnSetup(const NotificationSlotGiftConfig* config) {
  if (config == nullptr || !config->Gift) return;
  const Gift& gift = *config->Gift;
  // GetAmount is virtual, so a derived slot can change the number, which is then used in the title
  // and the label alike.
  SafeSetText(_title, GetAmount(gift));
  // A sender id of 0 stands for the game itself. It gets the coach's name, since a search for that
  // id would end in the text for an unknown sender.
  const bool isFromGame = gift.SenderId.Value() == 0;
  const std::string sender =
      isFromGame ? GameServices::Localization()->Translate("T_TUTORIAL_COACH") : SenderName(gift);
  SafeSetText(_label, sender, GetAmount(gift));
  SetStateSafe(_type, gift.Type.Value());
}

// Experience that an opponent has taken, as a negative number.
class GoldLocalNotificationSlot : public LocalNotificationSlot<NotificationSlotGiftConfig> {
  friend struct GoldLocalNotificationSlotType;

  void OnSetup(const NotificationSlotGiftConfig* config) override {
    if (config == nullptr || !config->Gift) return;
    // The gift carries the loss as a positive amount, so 25 is shown as -25.
    SafeSetText(_label, SenderName(*config->Gift), -config->Gift->Amount.Value());
  }

  Ref<TextSetter> _label;
};

TYPE(GoldLocalNotificationSlot, LocalNotificationSlotBase) {
  Field("_label", &GoldLocalNotificationSlot::_label);
}

// How long the player's experience is still safe.
class GoldProtectionLocalNotificationSlot : public LocalNotificationSlot<NotificationSlotGiftConfig> {
  friend struct GoldProtectionLocalNotificationSlotType;

  void OnSetup(const NotificationSlotGiftConfig*) override {
    const auto& player = Live().Player;
    const std::int64_t end = player ? player->XpSaveTimestamp.Value() : 0;
    // Never negative: an end of 1000 leaves 60 at 940 and 0 at 1005. This matters if the
    // protection runs out before the toast is set up. Without a player the end is 0, which also
    // leaves 0.
    const std::int64_t left = std::max<std::int64_t>(0, end - GameServices::GetCurrentTimestamp());
    SafeSetText(_label, TimeFormatter::FormatToHumanReadable(left, 2, GameServices::Localization()));
  }

  Ref<TextSetter> _label;
};

TYPE(GoldProtectionLocalNotificationSlot, LocalNotificationSlotBase) {
  Field("_label", &GoldProtectionLocalNotificationSlot::_label);
}

// An opponent has broken one of the player's shields.
class ShieldLocalNotificationSlot : public LocalNotificationSlot<NotificationSlotGiftConfig> {
  // Empty because this toast binds no fields, so the gift changes nothing in it.
  void OnSetup(const NotificationSlotGiftConfig*) override {}
};

TYPE(ShieldLocalNotificationSlot, LocalNotificationSlotBase) {}

}  // namespace Zemlo
