#include "game/chat/logic/private_chat/PrivateChatTabController.h"

#include "game/chat/logic/private_chat/PrivateChats.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/flow/Gameplay.h"
#include "game/flow/chat/ChatActions.h"
#include "game/model/Root.h"

namespace Zemlo {

// What others write during a reconnection does not arrive by itself.
void PrivateChatTabController::OnEvent(GameStateEventData& state) {
  if (state.Is<GameStateBackgroundRestoreStarted>() || state.Is<GameStateSoftReloadStarted>()) _downloaded = false;
}

ChatChannel PrivateChatTabController::Channel() const {
  return ChatChannel::Between(MyPlayerId(), Id());
}

void PrivateChatTabController::Init() {
  UpdateSayHello();
  // Joining a guild clears the chat, which leaves only the summary.
  const bool isKnown = _downloaded && GetLastMessage() == Messages().GetLastMessage();
  if (_downloading || isKnown) return;
  _downloading = true;
  const auto answer = GameServices::Game()->ChatActions->GetGuildChat("", this);
  answer.Then(this, [this] { OnDownloaded(true); });
  answer.Catch(this, [this] { OnDownloaded(false); });
}

void PrivateChatTabController::OnDownloaded(bool isSuccess) {
  _downloading = false;
  _downloaded = isSuccess;
  if (isSuccess) {
    UpdateSayHello();
  } else if (const auto& chat = Live().Chat) {
    Services::Core()->EventsHub->RiseAs(chat);  // the tab still shows that it is loading
  }
}

// After a reconnection only the summary has it.
IChatTabController::Entry PrivateChatTabController::GetLastMessage() {
  const auto chats = PrivateChatDataProvider::Chats();
  const Entry summary = chats ? chats->GetLastMessage(Id()) : nullptr;
  const Entry last = Messages().GetLastMessage();
  return summary && (!last || last->TimestampSeconds < summary->TimestampSeconds) ? summary : last;
}

// The newest message also counts if it is not downloaded yet, or if the player has never opened the chat.
std::int32_t PrivateChatTabController::GetUnreadMessagesCount() {
  const std::int32_t count = ChatTabControllerById::GetUnreadMessagesCount();
  const Entry last = GetLastMessage();
  if (count > 0 || !last || last->SenderId.Value() == MyPlayerId()) return count;
  return GetLastReadMessageTimestamp().value_or(0) < last->TimestampNano ? 1 : 0;
}

}  // namespace Zemlo
