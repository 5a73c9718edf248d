#pragma once

#include <memory>

#include "game/flow/RefreshedOn.h"
#include "game/flow/chat/IChatController.h"
#include "game/shell/binding/ChatProperties.h"

namespace Zemlo {

class Guilds;

// The base of views that show something of one chat tab. The template wires them to the tab's properties:
//
//   <ChatTabControllerProperty _onPropertyChanged="#badge.OnControllerChanged"/>
//   <ChatTabConfigProperty _onPropertyChanged="#badge.OnConfigChanged"/>
class ChatTabCollectable : public RefreshedOn<Collectable, ChatChannelsChangedEventData, Guilds> {
 protected:
  Ref<IChatTabController> Controller;
  std::shared_ptr<const ChatConfig> Config;

 private:
  friend struct ChatTabCollectableType;

  void OnControllerChanged(Ref<ChatTabControllerProperty> property);
  void OnConfigChanged(Ref<ChatTabConfigProperty> property);
};

// Decides whether the bar with the pinned message is needed while that message is in the list.
class ChatTabPinnedSlotRequirement : public Component {
 public:
  virtual bool IsMet(const SceneObject* slot, const SceneObject* chatSlot) const = 0;
};

}  // namespace Zemlo
