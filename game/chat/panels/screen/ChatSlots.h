#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "framework/ui/lists/slots/SlotsWithDifferentTemplates.h"
#include "game/chat/panels/messages/ChatSlotBase.h"

namespace Zemlo {

// The messages of a chat tab, each in the slot for its kind.
class ChatSlots : public SlotsWithDifferentTemplates {
 public:
  using Entries = std::vector<std::shared_ptr<ChatEntry>>;

  void Setup(const Entries& entries, FunctionRef<void(ChatSlotBase& slot, int index)> setupSlot);

 private:
  friend struct ChatSlotsType;

  ChatSlotBase* TemplateOf(const ChatEntry* entry) const;

  Ref<SceneObject> _chatSlot;
  Ref<SceneObject> _chatInfoSlot;
  Ref<SceneObject> _chatSharedPlayerInfoSlot;
  Ref<SceneObject> _chatSharedGuildInfoSlot;
  Ref<SceneObject> _chatSharedBattleInfoSlot;
};

}  // namespace Zemlo
