#include "server/features/chat/Chats.h"

#include <fmt/format.h>

namespace Server {

namespace {

constexpr std::size_t MaxStoredMessages = 100;

}  // namespace

std::string Channel::Key() const {
  if (Kind == Kind::Guild) return fmt::format("guild {}", One);
  return fmt::format("{} {} {}", Kind == Kind::Guilds ? "guilds" : "players", std::min(One, Other),
                     std::max(One, Other));
}

std::vector<Int> Channel::Listeners(Game& game) const {
  if (Kind == Kind::Private) return {One, Other};
  std::vector<Int> listeners;
  for (Int id : {One, Other})
    if (auto guild = game.FindGuild(id))
      listeners.insert(listeners.end(), guild->Members.begin(), guild->Members.end());
  return listeners;
}

Json& Messages(Game& game, const Channel& channel) {
  Int owner = channel.Kind == Channel::Kind::Guild ? channel.One : std::min(channel.One, channel.Other);
  auto& history = channel.Kind == Channel::Kind::Private ? game.PlayerOf(owner).State<ChatHistoryState>()
                                                         : game.GuildOf(owner).State<ChatHistoryState>();
  Json& messages = history.Channels[channel.Key()];
  if (messages.is_null()) messages = Json::object();
  return messages;
}

namespace {

// Stores the latest message of a private chat for both players' chat lists.
void UpdatePrivateChatList(Game& game, const Channel& channel, const Json& entry) {
  PrivateChatSummary latest{channel.One, channel.Other, game.Now(), entry.value("msg", "")};
  for (auto [one, other] : {std::pair(channel.One, channel.Other), std::pair(channel.Other, channel.One)}) {
    auto player = game.FindPlayer(one);
    if (!player || player->IsBot()) continue;
    player->State<PrivateChatState>().Latest[other] = latest;
    game.MarkChanged(one);
  }
}

// In a chat between guilds, each side's message names the other guild, so it is built once per side.
template <class MakeMessage>
void PushToBothSides(Game& game, const Channel& channel, Int except, MakeMessage makeMessage) {
  if (channel.Kind != Channel::Kind::Guilds) {
    game.Push(channel.Listeners(game), makeMessage(0), except);
    return;
  }
  for (auto [one, other] : {std::pair(channel.One, channel.Other), std::pair(channel.Other, channel.One)})
    if (auto guild = game.FindGuild(one)) game.Push(guild->Members, makeMessage(other), except);
}

}  // namespace

Json PostMessage(Game& game, const Channel& channel, Int writer, Json entry) {
  entry["p"] = writer;
  if (channel.Kind == Channel::Kind::Private) entry["p2"] = channel.Other;
  std::string key = fmt::format("_{}", game.Stamp());
  Json& messages = Messages(game, channel);
  messages[key] = entry;
  while (messages.size() > MaxStoredMessages) messages.erase(messages.begin());
  if (channel.Kind == Channel::Kind::Private) UpdatePrivateChatList(game, channel, entry);

  auto makeMessage = [&](Int guild2) {
    Json seen = entry;
    if (guild2 != 0) seen["g2"] = guild2;
    return Json{{"chat", {{key, seen}}}};
  };
  PushToBothSides(game, channel, writer, makeMessage);
  return makeMessage(channel.Kind == Channel::Kind::Guilds ? channel.Other : 0);
}

void PushTyping(Game& game, const Channel& channel, Int writer) {
  PushToBothSides(game, channel, writer, [&](Int guild2) {
    Json writing = {{"p", writer}};
    if (guild2 != 0) writing["g2"] = guild2;
    if (channel.Kind == Channel::Kind::Private) writing["p2"] = channel.Other;
    return Json{{"chat_writing", writing}};
  });
}

void Announce(Game& game, const Guild& guild, Int player, const char* what) {
  PostMessage(game, {Channel::Kind::Guild, guild.Id}, player, {{"msg", ""}, {"t", "Special"}, {"t2", what}});
}

}  // namespace Server
