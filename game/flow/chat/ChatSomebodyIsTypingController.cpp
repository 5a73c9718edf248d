/*
 * Limits how often the player's own typing is reported and keeps, per channel, a list of the
 * others who are typing. ChatWriting events add entries, while Chat events and the passing of time
 * remove them. Changes raise ChatSomebodyIsTypingEventData, on which views ask for the text again;
 * that query drops expired entries and arms the timer for the next expiry. Times are whole seconds
 * of server time.
 */
#include "game/flow/chat/ChatSomebodyIsTypingController.h"

#include "framework/core/FindService.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/TextSetter.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/Game.h"
#include "game/flow/chat/ChatActions.h"
#include "game/flow/player/PlayersCache.h"
#include "game/model/Root.h"
#include "game/model/chat/Chat.h"
#include "game/model/chat/ChatConfig.h"

namespace Zemlo {

namespace {
// Also the minimum gap between the player's own notifications, so a continuous typist is reported
// again just as the previous notice expires.
constexpr std::int64_t TypingSeconds = 2;  // lifetime of a typing notification
}

ChatSomebodyIsTypingController::ChatSomebodyIsTypingController(Zemlo::Game& game) : _game(game) {
  Services::Core()->EventsHub->Subscribe<ChatWriting>(this);
  Services::Core()->EventsHub->Subscribe<Chat>(this);
}

void ChatSomebodyIsTypingController::SendWritingEvent(IChatTabController* tab) {
  if (!tab) return;
  const std::int64_t now = _game.DataProvider->Root->ServerTimestamp.GetCurrentTimestamp();
  // After a notification at 100, keystrokes at 101 and 102 are ignored and one at 103 is sent. The
  // time is shared by all tabs.
  if (_lastEventTime && now - *_lastEventTime <= TypingSeconds) return;
  _game.Gameplay->ChatActions->ReportWriting(tab);
  _lastEventTime = now;
}

void ChatSomebodyIsTypingController::OnEvent(ChatWriting& writing) {
  const std::int64_t id = writing.PlayerId.Value();
  const auto& player = _game.DataProvider->Root->Player;
  // Ids below 1 name no player, and the player's own typing is not shown back to them.
  if (id < 1 || (player && player->GetId() == id)) return;
  auto* chats = FindService<IChatController>();
  const auto notice = chats ? chats->SomeoneIsTyping(writing) : std::nullopt;
  if (!notice) return;
  Notices& notices = _writingByChat[notice->KeyTab];
  RemoveExpired(notices);  // the refresh may be late, and the player may still be typing
  // A repeat does not renew the entry: with one from 100, a notice at 102 is dropped, while at 103
  // the old entry has just been removed and the new one is added.
  if (std::ranges::count(notices, notice->Id, &PlayerIsTyping::Id) > 0) return;
  // Appending keeps the oldest entry in front, where ScheduleRefresh looks for it.
  notices.push_back(*notice);
  Services::Core()->EventsHub->Rise(std::make_shared<ChatSomebodyIsTypingEventData>());
}

// Whoever has just sent a message is no longer typing it.
void ChatSomebodyIsTypingController::OnEvent(Chat& chat) {
  const auto hasWritten = [&](const PlayerIsTyping& notice) {
    const auto message =
        chat.GetLastMessage([&](const ChatEntry& entry) { return entry.SenderId.Value() == notice.Id; });
    // A message from the same second as the notice counts as the one being typed.
    return message && message->TimestampSeconds >= notice.Timestamp;
  };
  std::size_t removed = 0;
  for (auto& [channel, notices] : _writingByChat) removed += std::erase_if(notices, hasWritten);
  if (removed > 0) Services::Core()->EventsHub->Rise(std::make_shared<ChatSomebodyIsTypingEventData>());
}

std::string ChatSomebodyIsTypingController::GetFormattedTypingPlayers(const ChatConfig* config) {
  const auto found = config ? _writingByChat.find(config->Key()) : _writingByChat.end();
  if (found == _writingByChat.end()) return "";
  Notices& notices = found->second;
  RemoveExpired(notices);
  // Called before the check for an empty list, so that a pending refresh is stopped when nobody is
  // left.
  ScheduleRefresh(found->first);

  const auto name = [&](std::size_t at) {
    return PlayerText(_game.Gameplay->PlayersCache->GetPlayerName(notices[at].Id));
  };
  if (notices.empty()) return "";
  if (notices.size() == 1) return ClientStringsExt::Translate("T_CHAT_IS_WRITING", name(0));
  if (notices.size() == 2) return ClientStringsExt::Translate("T_CHAT_TWO_ARE_WRITING", name(0), name(1));
  return ClientStringsExt::Translate("T_CHAT_SEVERAL_ARE_WRITING");
}

void ChatSomebodyIsTypingController::RemoveExpired(Notices& notices) const {
  const std::int64_t now = _game.DataProvider->Root->ServerTimestamp.GetCurrentTimestamp();
  // An entry from 100 still stands at 102 and goes at 103.
  std::erase_if(notices, [&](const PlayerIsTyping& notice) { return now - notice.Timestamp > TypingSeconds; });
}

// Raises the event when the oldest notification expires. Views then query again, which removes it.
void ChatSomebodyIsTypingController::ScheduleRefresh(const std::string& channel) {
  auto* runner = FindService<ICoroutineRunner>();
  if (!runner) return;
  // There is one refresh for all channels, and the latest query decides which channel it serves.
  runner->Stop(_refresh);
  const Notices& notices = _writingByChat[channel];
  if (notices.empty()) return;
  // The extra second matches the strict comparison in RemoveExpired: an entry from 100 is due at
  // 103, whereas a query at 102 would still find it.
  _refresh = runner->ScheduleWithTimestamp(
      [] { Services::Core()->EventsHub->Rise(std::make_shared<ChatSomebodyIsTypingEventData>()); },
      notices.front().Timestamp + TypingSeconds + 1,
      [root = _game.DataProvider->Root] { return root->ServerTimestamp.GetCurrentTimestamp(); });
}

}  // namespace Zemlo
