/*
 * Answers the questions about unread messages that are alike for all kinds of channels, by asking
 * the controller of each channel the derived module lists.
 */
#include "game/chat/logic/ChatModule.h"

#include "engine/scene/SceneObject.h"
#include "game/flow/GameServices.h"
#include "game/model/chat/Chat.h"

namespace Zemlo {

TYPE(ChatModule, Component) {
  // A module may leave templates unset; the getters then return an empty reference.
  Field("_chatTabTemplate", &ChatModule::_chatTabTemplate).Optional();
  Field("_buttonTemplate", &ChatModule::_buttonTemplate).Optional();
  Field("_listSlotTemplate", &ChatModule::_listSlotTemplate).Optional();
}

bool ChatModule::IsSomethingNew(bool all) {
  return std::ranges::any_of(all ? GetAll() : GetTabConfigs(), [&](const Config& config) {
    // A channel without a controller counts as having nothing new.
    auto* channel = CreateControllerForTab(*config);
    return channel != nullptr && channel->IsUnseen();
  });
}

std::int32_t ChatModule::GetAnyUnreadMessagesCount(bool all) {
  std::int32_t count = 0;
  for (const Config& config : all ? GetAll() : GetTabConfigs()) {
    if (auto* channel = CreateControllerForTab(*config)) count += channel->GetUnreadMessagesCount();
  }
  return count;
}

PlayerIsTyping ChatModule::TypingIn(const ChatConfig& config, const ChatWriting& writing) {
  // Stamped with the time of handling, not one from the notice.
  return {config.Key(), writing.PlayerId.Value(), GameServices::GetCurrentTimestamp()};
}

}  // namespace Zemlo
