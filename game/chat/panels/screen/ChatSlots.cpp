/*
 * Rebuilds a chat's list so that each entry gets a slot whose template fits its type. Setup gives
 * the base list two callbacks by index: the caller's, which fills a slot, and one that asks
 * TemplateOf for the template. TemplateOf goes from the template for the type through a custom one
 * to the plain slot.
 */
#include "game/chat/panels/screen/ChatSlots.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "game/chat/panels/messages/ChatSlot.h"
#include "game/flow/GameServices.h"
#include "game/flow/chat/IChatController.h"
#include "game/model/chat/ChatEntry.h"

namespace Zemlo {

TYPE(ChatSlots, SlotsWithDifferentTemplates) {
  Field("_chatSlot", &ChatSlots::_chatSlot);
  Field("_chatInfoSlot", &ChatSlots::_chatInfoSlot).Optional();
  Field("_chatSharedPlayerInfoSlot", &ChatSlots::_chatSharedPlayerInfoSlot).Optional();
  Field("_chatSharedGuildInfoSlot", &ChatSlots::_chatSharedGuildInfoSlot).Optional();
  Field("_chatSharedBattleInfoSlot", &ChatSlots::_chatSharedBattleInfoSlot).Optional();
}

void ChatSlots::Setup(const Entries& entries, FunctionRef<void(ChatSlotBase& slot, int index)> setupSlot) {
  RebuildSlots<ChatSlotBase>(static_cast<int>(entries.size()), setupSlot,
                             [&](int index) { return TemplateOf(entries[static_cast<std::size_t>(index)].get()); });
}

ChatSlotBase* ChatSlots::TemplateOf(const ChatEntry* entry) const {
  const auto slotOf = [](const Ref<SceneObject>& object) {
    return object ? object->GetComponent<ChatSlotBase>() : nullptr;
  };
  ChatSlotBase* own = nullptr;
  switch (entry == nullptr ? ChatMessageType::Normal : entry->Type.Value()) {
    case ChatMessageType::Special:
      own = slotOf(_chatInfoSlot);
      break;
    case ChatMessageType::PlayerInfo:
      own = slotOf(_chatSharedPlayerInfoSlot);
      break;
    case ChatMessageType::GuildInfo:
      own = slotOf(_chatSharedGuildInfoSlot);
      break;
    case ChatMessageType::BattleInfo:
      own = slotOf(_chatSharedBattleInfoSlot);
      break;
    default:
      break;
  }
  if (own != nullptr) return own;
  // Reached by types without a template of their own and by those whose optional field yields no
  // ChatSlotBase. A GuildInfo entry without _chatSharedGuildInfoSlot may thus still get a custom
  // slot, or else _chatSlot. A null entry skips the service and gets _chatSlot.
  ChatSlotBase* custom = entry == nullptr ? nullptr : slotOf(FindService<IChatController>()->GetCustomChatSlot(*entry));
  return custom == nullptr ? slotOf(_chatSlot) : custom;
}

}  // namespace Zemlo
