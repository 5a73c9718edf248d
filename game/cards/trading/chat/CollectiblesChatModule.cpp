/*
 * Connects the card channel to the chat. It supplies one cached config, hands the tab controller
 * to tabs with a config of that type, and picks the special slot for shared sets. For messages
 * that share a set, it requests the set's data from the sender's album, and _requested stops
 * repeats until the next initial setup.
 */
#include "game/cards/trading/chat/CollectiblesChatModule.h"

#include "engine/scene/SceneObject.h"
#include "framework/net/SendRequest.h"
#include "game/cards/core/logic/CardRequests.h"
#include "game/flow/GameServices.h"
#include "game/model/chat/Chat.h"

namespace Zemlo {

TYPE(CollectiblesChatModule, ChatModule) {
  Field("_sharedSetSlot", &CollectiblesChatModule::_sharedSetSlot);
}

void CollectiblesChatTabController::AddCustomParams(NetworkMessage& message) {
  message.Add("is_cards", 1);
}

Ref<SceneObject> CollectiblesChatModule::GetCustomChatSlot(const ChatEntry& entry) {
  return entry.Type.Value() == ChatMessageType::DeckInfo ? _sharedSetSlot : Ref<SceneObject>();
}

ChatModule::Configs CollectiblesChatModule::GetAll() {
  // Made on first use, then handed out again until ClearCache drops it.
  if (!_config) _config = std::make_shared<CollectiblesChatConfig>();
  return {_config};
}

IChatTabController* CollectiblesChatModule::CreateControllerForTab(const ChatConfig& config) {
  return IsValid(config) ? &_tabController : nullptr;
}

std::optional<PlayerIsTyping> CollectiblesChatModule::SomeoneIsTyping(const ChatWriting& writing) {
  if (!writing.GetExtensionData<bool>("ic")) return {};
  return TypingIn(CollectiblesChatConfig(), writing);
}

void CollectiblesChatModule::DownloadInfoForMessages(const Entries& messages, bool initialSetup) {
  if (initialSetup) _requested.clear();
  for (const auto& entry : messages) {
    if (!entry || entry->Type.Value() != ChatMessageType::DeckInfo) continue;
    const std::uint64_t setId = entry->GetDeckInfoMessage();
    const std::int64_t playerId = entry->SenderId.Value();
    // The insertion comes last, so a zero set id or invalid sender is not recorded. A pair that is
    // already there fails to insert and is skipped.
    if (setId == 0 || playerId < 1 || !_requested.emplace(setId, playerId).second) continue;
    SendRequest<Messages::CardsGetMessage>(playerId, setId);
  }
}

}  // namespace Zemlo
