#include "game/chat/logic/private_chat/PrivateChatTabController.h"

#include "game/chat/logic/private_chat/PrivateChats.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/flow/Gameplay.h"
#include "game/flow/chat/ChatActions.h"
#include "game/model/Root.h"

namespace Zemlo {

namespace {

ChatMessages::Entry SummaryOf(std::int64_t playerId) {
  const auto chats = PrivateChatDataProvider::Chats();
  return chats ? chats->GetLastMessage(playerId) : nullptr;
}

}  // namespace

// After a reconnection the server sends only the newest message of each private chat. Its time may be a second later
// than that of the message itself.
bool PrivateChatTabController::HasNewestMessage() {
  const Entry last = ChatTabControllerById::GetLastMessage();
  const Entry newest = SummaryOf(Id());
  return last && (!newest || last->TimestampSeconds + 1 >= newest->TimestampSeconds);
}

// What others write during a reconnection does not arrive by itself.
void PrivateChatTabController::OnEvent(GameStateEventData& state) {
  if (state.Is<GameStateBackgroundRestoreStarted>() || state.Is<GameStateSoftReloadStarted>()) _downloaded = false;
}

ChatChannel PrivateChatTabController::Channel() const {
  return ChatChannel::Between(MyPlayerId(), Id());
}

void PrivateChatTabController::Init() {
  UpdateSayHello();
  // Joining a guild clears the chat, so a channel can be empty again.
  const bool isKnown = _downloaded && HasNewestMessage();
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

IChatTabController::Entry PrivateChatTabController::GetLastMessage() {
  return HasNewestMessage() ? ChatTabControllerById::GetLastMessage() : SummaryOf(Id());
}

IChatTabController::Entry PrivateChatTabController::GetLastMessageForPreview() {
  return HasNewestMessage() ? ChatTabControllerById::GetLastMessageForPreview() : SummaryOf(Id());
}

// What another player writes first counts as one message until the chat has been opened.
std::int32_t PrivateChatTabController::GetUnreadMessagesCount() {
  const auto lastRead = GetLastReadMessageTimestamp();
  if (lastRead && HasNewestMessage()) return ChatTabControllerById::GetUnreadMessagesCount();
  const Entry last = GetLastMessage();
  if (!last || last->SenderId.Value() == MyPlayerId()) return 0;
  return lastRead.value_or(0) < last->TimestampNano ? 1 : 0;
}

}  // namespace Zemlo
