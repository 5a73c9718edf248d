/*
 * Lists the channels of the player's own guild and of the guilds met in battles, and hands out
 * their controllers. Configs and controllers are made on first use and then reused. For other
 * guilds both are kept by guild id, so a config and its controller match through OtherGuildId.
 * ClearCache drops them, and the next GetAll builds the list again from the battle logic.
 */
#include "game/chat/logic/GuildChatModules.h"

#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/GameServices.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/model/chat/Chat.h"
#include "game/shell/utils/GameSettingsAccess.h"

namespace Zemlo {

TYPE(MyGuildChatModule, ChatModule) {}
TYPE(CrossGuildChatModule, ChatModule) {}

// The player's own guild.

bool MyGuildChatTabController::DidSayHello() {
  return GameServices::LocalData()->SaidMyChatHello->Get();
}

void MyGuildChatTabController::MarkHelloAsSaid() {
  GameServices::LocalData()->SaidMyChatHello->Set(true);
}

ChatModule::Configs MyGuildChatModule::GetAll() {
  if (!_config) _config = std::make_shared<MyChatConfig>();
  return {_config};
}

std::optional<PlayerIsTyping> MyGuildChatModule::SomeoneIsTyping(const ChatWriting& writing) {
  return TypingIn(MyChatConfig(), writing);
}

// Other guilds.

ChatModule::Configs CrossGuildChatModule::GetAll() {
  // Hides the channels without touching the cached ones.
  if (IsSettingOn(&StaticGameSettings::PreBattleChatDisabled)) return {};
  constexpr std::int32_t BattlesAtATime = 2;
  // Tabs are numbered from 1, so this asks for tabs 1 and 2. If they answer 7 and nothing, one
  // channel for guild 7 is added.
  for (std::int32_t tab = 1; tab <= BattlesAtATime; ++tab) {
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    const std::int64_t guild = GameServices::BattleLogic()->GetGuildIdForChatTab(tab, now).value_or(0);
    // Guards against a second entry for the same guild. Guilds of earlier calls stay listed, since
    // nothing here takes them out.
    const bool isKnown = std::ranges::count(_configs, guild, [](const auto& one) { return one->OtherGuildId; }) > 0;
    if (guild != 0 && !isKnown) _configs.push_back(std::make_shared<ChatWithOtherGuildConfig>(guild));
  }
  return {_configs.begin(), _configs.end()};
}

IChatTabController* CrossGuildChatModule::CreateControllerForTab(const ChatConfig& config) {
  const auto* channel = dynamic_cast<const ChatWithOtherGuildConfig*>(&config);
  if (channel == nullptr) return nullptr;
  // Adds an empty slot for a new guild, which the next line fills. The map keeps ownership, so the
  // returned pointer is good until ClearCache.
  auto& controller = _controllers[channel->OtherGuildId];
  if (!controller) controller = std::make_unique<CrossGuildChatTabController>(channel->OtherGuildId);
  return controller.get();
}

std::optional<PlayerIsTyping> CrossGuildChatModule::SomeoneIsTyping(const ChatWriting& writing) {
  const auto guild = writing.GetExtensionData<std::int64_t>("g2");
  // Ids below 1 name no guild, so the notice belongs to no channel of this kind.
  if (guild < 1) return {};
  return TypingIn(ChatWithOtherGuildConfig(guild), writing);
}

void CrossGuildChatModule::ClearCache() {
  _configs.clear();
  _controllers.clear();
}

}  // namespace Zemlo
