/*
 * Holds the player's outgoing messages until the server has them or they are given up. Send
 * prepares a message and Post hands it to ChatActions; the answer leads to Remove or to Fail, and
 * a failed message waits for SendAgain or Discard. Because an answer can get lost, each change of
 * the chat also compares failed messages with the channel's history. That search accepts only
 * entries later than the message's _after, so an older equal text is not mistaken for it.
 */
#include "game/chat/logic/ChatOutbox.h"

#include "engine/base/Type.h"
#include "engine/math/Saturated.h"
#include "game/flow/Actions.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/flow/Gameplay.h"
#include "game/flow/chat/ChatActions.h"
#include "game/model/Root.h"
#include "game/model/chat/ChatConfig.h"
#include "game/model/player/Player.h"

namespace Zemlo {

TYPE(ChatOutbox, Component) {}

namespace {

constexpr std::string_view ToAllPrefix = "/all ";
constexpr std::string_view Blanks = " \n\t";

void RaiseOutboxChanged() {
  Services::Core()->EventsHub->Rise(std::make_shared<ChatOutboxEventData>());
}

// The server may remove spaces and line breaks.
bool IsSameText(std::string one, std::string other) {
  const auto isBlank = [](char c) { return Blanks.find(c) != Blanks.npos; };
  std::erase_if(one, isBlank);
  std::erase_if(other, isBlank);
  return one == other;
}

std::shared_ptr<ChatEntry> MakeEntry(const ChatConfig& channel, std::string_view text) {
  constexpr std::int64_t NanosecondsPerSecond = 1'000'000'000;
  const Root& root = Live();
  auto entry = std::make_shared<ChatEntry>();
  // The time in seconds becomes nanoseconds, so 1700000000 gives "_1700000000000000000". The
  // product stops at the limit of its type and does not overflow.
  entry->SetKey("_" + std::to_string(SaturatedProduct(GameServices::GetCurrentTimestamp(), NanosecondsPerSecond)));
  entry->SenderId.Update(MyPlayerId());
  entry->Type.Update(ChatMessageType::Normal);
  // The prefix works only in a MyChatConfig channel; elsewhere it stays part of the text. It is
  // removed from the entry alone: _text keeps "/all hi" for the server, while the entry shows
  // "hi", which is also what FindSent compares.
  if (text.starts_with(ToAllPrefix) && dynamic_cast<const MyChatConfig*>(&channel) != nullptr) {
    text.remove_prefix(ToAllPrefix.size());
    const bool isMaster = root.Player && root.Player->AmIGuildMaster(root.Guilds.get());
    entry->Type.Update(isMaster ? ChatMessageType::GmAll : ChatMessageType::DeputyAll);
  }
  entry->Message.Update(std::string(text));
  return entry;
}

// Decides which messages are tied to the current guild; only those get a _guildId and can be
// dropped after a change of guild.
bool IsOfGuild(const ChatConfig& channel) {
  return ChatConfigExtensions::GuildId(&channel) || dynamic_cast<const CollectiblesChatConfig*>(&channel) != nullptr;
}

}  // namespace

void ChatOutbox::Awake() {
  Services::Core()->AddSceneService<ChatOutbox>(this);
  GameServices::Subscribe<Chat>(this);
  GameServices::Subscribe<Player>(this);
  GameServices::Subscribe<GameStateEventData>(this);
}

void ChatOutbox::Send(IChatController::Config channel, std::string_view text, std::vector<std::int64_t> mentionTags) {
  const std::size_t first = text.find_first_not_of(Blanks);
  if (first == text.npos || !channel) return;
  // For "  hi \n" the first character is at 2 and the last at 3, so 3 + 1 - 2 = 2 characters
  // remain. The check above ensures that there is a last one.
  text = text.substr(first, text.find_last_not_of(Blanks) + 1 - first);
  const auto message = std::make_shared<OutgoingChatMessage>();
  message->Entry = MakeEntry(*channel, text);
  message->_channel = std::move(channel);
  message->_text = text;
  // `channel` has been moved from by now, so the test reads the message's own copy.
  if (IsOfGuild(*message->_channel)) message->_guildId = MyGuildId();
  message->_mentionTags = std::move(mentionTags);
  // Listed before posting, because Post can fail at once and views must then find the message.
  _messages.push_back(message);
  Post(message);
}

void ChatOutbox::Post(const Outgoing& message) {
  auto* tab = FindService<IChatController>()->GetControllerForTab(*message->_channel);
  if (tab == nullptr) {
    Fail(message);
    return;
  }
  const auto newest = tab->GetLastMessage();
  message->HasFailed = false;
  // With a newest message at 900, only entries after 900 can count as this one. Sending again may
  // raise the limit but never lowers it.
  message->_after = std::max(message->_after, newest ? newest->TimestampNano : 0);
  const std::optional mentions = message->_mentionTags.empty() ? std::nullopt : std::optional(message->_mentionTags);
  const auto answer = GameServices::Game()->ChatActions->SendGuildChat(message->_text, tab, mentions);
  // The callbacks share ownership of the message, so an answer that comes after it has left the
  // list is harmless: Remove finds nothing to erase and stops.
  answer.Then(this, [this, message](ChatMessageStatus status) {
    status == ChatMessageStatus::Ok ? Remove(message) : Fail(message);
  });
  answer.Catch(this, [this, message](const std::exception_ptr& error) {
    // The first refusal leaves the message as failed, so it can be sent once more; the second
    // removes it. Other errors, such as a lost connection, do not reach the exchange and are not
    // counted.
    const bool isHopeless = IsRefusal(error) && std::exchange(message->_wasRefused, true);
    isHopeless ? Remove(message) : Fail(message);
  });
  RaiseOutboxChanged();
}

void ChatOutbox::Fail(const Outgoing& message) {
  message->HasFailed = true;
  RaiseOutboxChanged();
}

// An equal text that is still listed belongs to a later copy.
void ChatOutbox::Remove(const Outgoing& message) {
  if (std::erase(_messages, message) == 0) return;
  if (const auto sent = FindSent(*message)) {
    // Say "ok" was sent twice, both with _after 900, and the history holds one "ok" at 950. It
    // belongs to the removed message, so the other's _after becomes 950 and only a later "ok" can
    // match it.
    for (const Outgoing& other : _messages) {
      if (FindSent(*other) == sent) other->_after = sent->TimestampNano;
    }
  }
  RaiseOutboxChanged();
}

std::shared_ptr<ChatEntry> ChatOutbox::FindSent(const OutgoingChatMessage& message) const {
  auto* tab = FindService<IChatController>()->GetControllerForTab(*message._channel);
  if (tab == nullptr) return nullptr;
  const auto messages = tab->GetAll();
  const auto sent = std::ranges::find_if(messages, [&](const auto& entry) {
    return entry->TimestampNano > message._after && entry->SenderId.Value() == MyPlayerId() &&
           IsSameText(entry->Message.Value(), message.Entry->Message.Value());
  });
  return sent == messages.end() ? nullptr : *sent;
}

std::vector<ChatOutbox::Message> ChatOutbox::GetMessages(const ChatConfig& channel) const {
  std::vector<Message> messages;
  // Compared by key, since the same channel may be described by different config objects.
  std::ranges::copy_if(_messages, std::back_inserter(messages),
                       [&](const Outgoing& message) { return message->_channel->Key() == channel.Key(); });
  return messages;
}

void ChatOutbox::SendAgain(const Message& message) {
  const auto found = std::ranges::find(_messages, message);
  // Only a failed message is posted again; one still waiting for its answer would otherwise be
  // sent twice. The copy keeps it alive during Post.
  if (found != _messages.end() && message->HasFailed) Post(Outgoing(*found));
}

void ChatOutbox::Discard(const Message& message) {
  if (message->HasFailed && std::erase(_messages, message) > 0) RaiseOutboxChanged();
}

// The server may have stored a message although its answer was lost.
void ChatOutbox::OnEvent(Chat&) {
  // Goes through a copy, because Remove erases from _messages during the loop.
  for (const Outgoing& message : std::vector(_messages)) {
    if (message->HasFailed && FindSent(*message)) Remove(message);
  }
}

// What was written to a former guild is not meant for the new one.
void ChatOutbox::OnEvent(Player& player) {
  const std::int64_t guild = player.GuildId.Value();
  // Leaving a guild drops nothing yet: going from 12 to 0 and back to 12 keeps the messages, while
  // joining 15 removes those written for 12. Messages without a guild stay.
  if (guild == 0) return;
  const auto isOfFormerGuild = [guild](const Outgoing& message) {
    return message->_guildId != 0 && message->_guildId != guild;
  };
  if (std::erase_if(_messages, isOfFormerGuild) > 0) RaiseOutboxChanged();
}

// Messages survive a restart of the game, but not a change of the player.
void ChatOutbox::OnEvent(GameStateEventData& state) {
  if (!state.Is<GameStatePlayerLoggedIn>()) return;
  std::erase_if(_messages, [](const Outgoing& message) { return message->Entry->SenderId.Value() != MyPlayerId(); });
}

}  // namespace Zemlo
