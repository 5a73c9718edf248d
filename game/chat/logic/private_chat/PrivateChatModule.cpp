/*
 * Maintains the list of private channels, one config per other player, and decides which of them
 * get a tab. UpdateChannels merges two sources into the configs, the loaded messages and the
 * server's summary, and then sorts them by newest message. GetAll returns them all, while
 * GetTabConfigs picks the recent and the temporary ones. Configs are reused between updates,
 * because they also carry state that the sources lack, such as a ban by the other player.
 * Temporary channels stay on top until the chat panel is closed for good.
 */
#include "game/chat/logic/private_chat/PrivateChatModule.h"

#include "framework/ui/panels/GamePanelBase.h"
#include "game/chat/logic/private_chat/PrivateChatLogic.h"
#include "game/chat/logic/private_chat/PrivateChatTabController.h"
#include "game/chat/logic/private_chat/PrivateChats.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(PrivateChatModule, ChatModule) {}

PrivateChatModule::PrivateChatModule() = default;
PrivateChatModule::~PrivateChatModule() = default;

bool PrivateChatModule::IsValid(const ChatConfig& config) const {
  return dynamic_cast<const PrivateChatConfig*>(&config) != nullptr;
}

PrivateChatModule::Channel PrivateChatModule::Find(std::int64_t playerId) const {
  const auto found = std::ranges::find(_configs, playerId, [](const Channel& channel) { return channel->PlayerId; });
  return found == _configs.end() ? nullptr : *found;
}

// New configs are added here and nowhere else, after a search, so a player never has two.
PrivateChatModule::Channel PrivateChatModule::Obtain(std::int64_t playerId) {
  if (Channel channel = Find(playerId)) return channel;
  _configs.push_back(std::make_shared<PrivateChatConfig>(playerId));
  return _configs.back();
}

IChatTabController* PrivateChatModule::CreateControllerForTab(const ChatConfig& config) {
  const auto* channel = dynamic_cast<const PrivateChatConfig*>(&config);
  if (channel == nullptr) return nullptr;
  // Keyed by player and not by config object, so different configs for the same player share one
  // controller.
  auto& controller = _controllers[channel->PlayerId];
  if (!controller) controller = std::make_unique<PrivateChatTabController>(channel->PlayerId);
  return controller.get();
}

std::optional<PlayerIsTyping> PrivateChatModule::SomeoneIsTyping(const ChatWriting& writing) {
  // The notice names both players. This one is the receiver.
  if (writing.GetExtensionData<std::int64_t>("p2") < 1) return {};
  // The channel is named by the writer's id. This config only serves the comparison and does not
  // join the list.
  return TypingIn(PrivateChatConfig(writing.PlayerId.Value()), writing);
}

void PrivateChatModule::ClearCache() {
  _configs.clear();
  _controllers.clear();
  _temporaryPrivateChats.clear();
}

// The list of channels.

void PrivateChatModule::ReadLiveChat() {
  const auto& chat = Live().Chat;
  const std::int64_t me = MyPlayerId();
  if (!chat || me < 1) return;
  for (const auto& [channel, messages] : chat->Channels()) {
    // The player's own id can stand on either side of the channel.
    const bool isMine = channel.Id == me || channel.OtherId == me;
    if (channel.Kind != ChatChannel::Kinds::Private || !isMine || channel.Id == channel.OtherId) continue;
    // Takes the side that is not this player: for player 5, both 5 with 9 and 9 with 5 lead to the
    // config of player 9.
    const Channel config = Obtain(channel.Id == me ? channel.OtherId : channel.Id);
    const std::int64_t newest = messages.GetLastMessage()->TimestampSeconds;
    // Moves the time forward only, so the older of the two sources cannot set it back: with 900
    // stored and no temporary time, 850 changes nothing.
    if (config->LastMessageTimestamp() < newest) config->SetLastMessageTimestamp(newest);
    // A later message shows that the ban is over: a ban noted at 1000 is cleared by a message of
    // 1001 but not by one of 1000. Without a ban the comparison is also true, and the reset does
    // nothing.
    if (config->BannedTimestamp < newest) config->BannedTimestamp.reset();
  }
}

void PrivateChatModule::ReadSummary() {
  const auto summary = PrivateChatDataProvider::Chats();
  // Before the summary has arrived, the list rests on the loaded messages alone.
  if (!summary) return;
  const PrivateChatLogic& logic = *FindService<PrivateChatLogic>();
  for (const auto& [player, newest] : summary->Value()) {
    if (!newest) continue;
    const Channel config = Obtain(player);
    const bool isOnTop = IsTemporaryChat(player) || logic.IsPinnedChat(player);
    // Renewed with each update, so pinned and temporary channels stay above the others. Once a
    // channel is neither, it falls back to the time of its last message.
    config->TemporaryMessageTimestamp = isOnTop ? std::optional(GameServices::GetCurrentTimestamp()) : std::nullopt;
    if (config->LastMessageTimestamp() < newest->Timestamp.Value())
      config->SetLastMessageTimestamp(newest->Timestamp.Value());
  }
}

const std::vector<PrivateChatModule::Channel>& PrivateChatModule::UpdateChannels() {
  ReadLiveChat();
  ReadSummary();
  // Has to follow both readers, since they change the times it sorts by. Pinned channels often
  // share the same second; the stable sort keeps their order, so they do not jump about between
  // updates.
  std::ranges::stable_sort(_configs, std::ranges::greater(), &PrivateChatConfig::LastMessageTimestamp);
  return _configs;
}

ChatModule::Configs PrivateChatModule::GetAll() {
  const auto& channels = UpdateChannels();
  return {channels.begin(), channels.end()};
}

ChatModule::Configs PrivateChatModule::GetTabConfigs() {
  // A negative setting becomes 0 here, as the conversion to an unsigned type would turn it into a
  // huge limit.
  const auto limit =
      static_cast<std::size_t>(std::max(GameServices::StaticData()->GameSettings->ChatPlayersPreviewCount.Value(), 0));
  Configs tabs;
  std::size_t place = 0;
  for (const Channel& channel : UpdateChannels()) {
    // Counts every channel, also those that get no tab: with a limit of 3 and the second one
    // banned, two tabs remain and the fourth does not move up.
    const bool isRecent = place++ < limit;
    if (IsTemporaryChat(channel->PlayerId) || (isRecent && ShouldHaveTab(*channel))) tabs.push_back(channel);
  }
  return tabs;
}

bool PrivateChatModule::ShouldHaveTab(const PrivateChatConfig& channel) {
  const PrivateChatLogic& logic = *FindService<PrivateChatLogic>();
  const std::int64_t age = GameServices::GetCurrentTimestamp() - channel.LastMessageTimestamp();
  // With a limit of 3600 seconds, an age of 3599 passes and 3600 does not. The greeting is asked
  // last, so controllers are created only for channels that pass the other tests.
  return age < GameServices::StaticData()->GameSettings->ChatPlayersPreviewTime.Value() &&
         !logic.IsPlayerBanned(channel.PlayerId) && !logic.IsPlayerBannedBy(channel) &&
         CreateControllerForTab(channel)->DidSayHello();
}

void PrivateChatModule::MarkAsBannedBy(std::int64_t playerId) {
  // Brings in channels that are known to the sources but not yet listed, so that the ban finds its
  // config. A player without a channel is ignored.
  UpdateChannels();
  if (const Channel channel = Find(playerId)) channel->BannedTimestamp = GameServices::GetCurrentTimestamp();
}

// Temporary channels.

bool PrivateChatModule::IsTemporaryChat(std::int64_t playerId) const {
  return std::ranges::count(_temporaryPrivateChats, playerId) > 0;
}

void PrivateChatModule::AddTemporaryChat(const Config& config) {
  const auto given = std::dynamic_pointer_cast<const PrivateChatConfig>(config);
  if (!given) return;
  // Must be asked before Obtain, which would add the channel and make it known.
  const bool isKnown = Find(given->PlayerId) != nullptr;
  const Channel channel = Obtain(given->PlayerId);
  // Keeps the flag from an earlier call. On the second call the channel is already known, and
  // would otherwise lose its mark as temporary.
  channel->IsTemporary = channel->IsTemporary || !isKnown;
  channel->TemporaryMessageTimestamp = GameServices::GetCurrentTimestamp();
  if (!IsTemporaryChat(given->PlayerId)) _temporaryPrivateChats.push_back(given->PlayerId);
  if (auto* panels = PanelsManager::Instance()) {
    panels->PanelClosedEvent().Subscribe(this, &PrivateChatModule::OnPanelClosed);
  }
}

void PrivateChatModule::OnPanelClosed(GamePanelBase& panel) {
  if (panel.Type() != Halvik::PanelType(PanelType::GuildChat)) return;
  if (PanelsManager::Instance()->FindConfig(PanelType::GuildChat)) return;  // the player will come back to it
  RemoveTemporaryPrivateChats();
  PanelsManager::Instance()->PanelClosedEvent().Unsubscribe(this, &PrivateChatModule::OnPanelClosed);
}

void PrivateChatModule::RemoveTemporaryPrivateChats() {
  // Empties the list before the first removal, so IsTemporaryChat already answers no for these
  // players.
  for (const std::int64_t playerId : std::exchange(_temporaryPrivateChats, {})) Remove(playerId);
}

void PrivateChatModule::Remove(std::int64_t playerId) {
  const Channel channel = Find(playerId);
  if (!channel) return;
  // A channel that exists only because it was opened disappears. One that was there before just
  // loses its place at the top.
  if (channel->IsTemporary) {
    std::erase(_configs, channel);
  } else {
    channel->TemporaryMessageTimestamp.reset();
  }
}

}  // namespace Zemlo
