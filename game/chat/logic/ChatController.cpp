/*
 * Connects the chat views with the modules that each serve one kind of channel. A question about
 * one channel goes to the module that accepts it, and the answer is null if none does; lists and
 * unread counts are gathered from all modules in their order. Shares are passed to ChatActions
 * together with the channel's controller. The service also requests the guilds, players and
 * battles that messages refer to, and notes their ids in _requested so that repeated refreshes do
 * not ask again.
 */
#include "game/chat/logic/ChatController.h"

#include "game/chat/logic/GuildChatModules.h"
#include "game/chat/logic/private_chat/PrivateChatLogic.h"
#include "game/chat/logic/private_chat/PrivateChats.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/flow/Gameplay.h"
#include "game/flow/battle/BattleActions.h"
#include "game/flow/chat/ChatActions.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/player/PlayerActions.h"
#include "game/flow/player/PlayersCache.h"
#include "game/flow/utils/EventThrottler.h"
#include "game/model/Root.h"
#include "game/model/battle/Battle.h"
#include "game/model/chat/Chat.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/Player.h"

namespace Zemlo {

TYPE(ChatController, Component) {
  Field("_modules", &ChatController::_modules);
}

void ChatController::Awake() {
  // Registered under the interface, which is how other code such as ChatOutbox finds it with
  // FindService<IChatController>().
  Services::Core()->AddSceneService<IChatController>(this);
  GameServices::Subscribe<GameStateEventData>(this);
  GameServices::Subscribe<Player>(this);
}

// Built anew for each call, without the empty references, so callers need no null checks. The
// pointers are borrowed and meant for use at once.
std::vector<ChatModule*> ChatController::Modules() const {
  std::vector<ChatModule*> modules;
  for (const auto& module : _modules) {
    if (module) modules.push_back(module.Get());
  }
  return modules;
}

// The first match wins, so the order of _modules decides when two modules accept the same channel.
// Callers must expect null.
ChatModule* ChatController::ModuleOf(const ChatConfig& config) const {
  const auto modules = Modules();
  const auto module = std::ranges::find_if(modules, [&](const ChatModule* one) { return one->IsValid(config); });
  return module == modules.end() ? nullptr : *module;
}

// Channels.

IChatController::Configs ChatController::GetChats() {
  Configs chats;
  for (ChatModule* module : Modules()) std::ranges::copy(module->GetTabConfigs(), std::back_inserter(chats));
  return chats;
}

IChatController::Configs ChatController::GetAllChats() {
  Configs chats;
  for (ChatModule* module : Modules()) std::ranges::copy(module->GetAll(), std::back_inserter(chats));
  return chats;
}

// Null can come from here or from the module itself. A controller lives only until the cache is
// cleared, so callers should ask again and not keep the pointer.
IChatTabController* ChatController::GetControllerForTab(const ChatConfig& config) {
  ChatModule* module = ModuleOf(config);
  return module == nullptr ? nullptr : module->CreateControllerForTab(config);
}

// An empty config and a channel that no module accepts are both ignored.
void ChatController::AddTemporaryChat(Config config) {
  if (ChatModule* module = config ? ModuleOf(*config) : nullptr) module->AddTemporaryChat(config);
}

// Stops at the first module with news. With `all` the modules look at each of their channels,
// otherwise only at those with a tab.
bool ChatController::IsSomethingNew(bool all) {
  return std::ranges::any_of(Modules(), [&](ChatModule* module) { return module->IsSomethingNew(all); });
}

std::int32_t ChatController::GetAnyUnreadMessagesCount(bool all) {
  std::int32_t count = 0;
  for (ChatModule* module : Modules()) count += module->GetAnyUnreadMessagesCount(all);
  return count;
}

// The guild's own module accepts every notice, so it is asked last.
std::optional<PlayerIsTyping> ChatController::SomeoneIsTyping(const ChatWriting& notice) {
  // Guild modules met on the way are put aside, and the first of them is asked after the loop.
  // Wherever it stands in _modules, it cannot take a notice that another module would claim.
  MyGuildChatModule* myGuild = nullptr;
  for (ChatModule* module : Modules()) {
    if (auto* own = dynamic_cast<MyGuildChatModule*>(module)) {
      if (myGuild == nullptr) myGuild = own;
    } else if (auto typing = module->SomeoneIsTyping(notice)) {
      return typing;
    }
  }
  return myGuild == nullptr ? std::nullopt : myGuild->SomeoneIsTyping(notice);
}

// Each event type that the base class listens to can lead here, several of them in one frame, so
// the announcement goes through the throttler and not straight to the hub.
void ChatController::Refresh() {
  const auto announce = [] { Services::Core()->EventsHub->Rise(std::make_shared<ChatChannelsChangedEventData>()); };
  EventThrottler::OncePerFrame<ChatChannelsChangedEventData>(announce, this);
}

// Channels of a former guild's battles mean nothing to the new guild.
void ChatController::OnEvent(Player& player) {
  if (std::exchange(_guildId, player.GuildId.Value()) != _guildId) ClearCache();
}

void ChatController::OnEvent(GameStateEventData& state) {
  if (state.Is<GameStateStartup>() || state.Is<GameStatePlayerLoggedIn>()) ClearCache();
}

// Clears both levels together: the ids already requested and whatever the modules hold, including
// the controllers they have handed out.
void ChatController::ClearCache() {
  _requested.clear();
  for (ChatModule* module : Modules()) module->ClearCache();
}

// Templates.

Ref<SceneObject> ChatController::GetChatTabTemplate(const ChatConfig& config) {
  // The result is empty in two cases: no module accepts the channel, or its module has no such
  // template, as templates are optional. The two methods below work alike.
  const ChatModule* module = ModuleOf(config);
  return module == nullptr ? nullptr : module->ChatTabTemplate();
}

Ref<SceneObject> ChatController::GetChatTabButtonTemplate(const ChatConfig& config) {
  const ChatModule* module = ModuleOf(config);
  return module == nullptr ? nullptr : module->ButtonTemplate();
}

Ref<SceneObject> ChatController::GetChatsListSlotTemplate(const ChatConfig& config) {
  const ChatModule* module = ModuleOf(config);
  return module == nullptr ? nullptr : module->ListSlotTemplate();
}

Ref<SceneObject> ChatController::GetCustomChatSlot(const ChatEntry& entry) {
  // An entry does not name its channel's module, so all are asked in order until one returns a
  // slot.
  for (ChatModule* module : Modules()) {
    if (auto slot = module->GetCustomChatSlot(entry)) return slot;
  }
  return {};
}

// Sharing.

namespace {

// T is deduced from both the method and the id, so the two types must agree exactly: std::int64_t
// for players, guilds and battles, std::uint64_t for decks.
template <class T>
IChatController::Shared ShareWith(IChatTabController* tab,
                                  IChatController::Shared (ChatActions::*share)(T, ChatActions::Tab), T id) {
  // Smart pointers have no ->* operator, hence the get().
  return (GameServices::Game()->ChatActions.get()->*share)(id, tab);
}

}  // namespace

IChatController::Shared ChatController::SharePlayerInfo(std::int64_t playerId, const ChatConfig& config) {
  return ShareWith(GetControllerForTab(config), &ChatActions::SharePlayerInfo, playerId);
}

IChatController::Shared ChatController::ShareGuildInfo(std::int64_t guildId, const ChatConfig& config) {
  return ShareWith(GetControllerForTab(config), &ChatActions::ShareGuildInfo, guildId);
}

IChatController::Shared ChatController::ShareBattleInfo(std::int64_t battleId, const ChatConfig& config) {
  return ShareWith(GetControllerForTab(config), &ChatActions::ShareBattleInfo, battleId);
}

IChatController::Shared ChatController::ShareDeckInfo(std::uint64_t deckId, const ChatConfig& config) {
  return ShareWith(GetControllerForTab(config), &ChatActions::ShareDeckInfo, deckId);
}

void ChatController::DownloadInfoForMessages(const std::vector<std::shared_ptr<ChatEntry>>& messages,
                                             bool initialSetup) {
  // Opening a tab gives ids that were not found another chance. The marks are not kept per tab, so
  // those of other tabs go too.
  if (initialSetup) _requested.clear();
  const Gameplay& game = *GameServices::Game();
  const Root& root = Live();
  // This runs on every refresh of a tab, so what the server cannot find is requested only once.
  std::map<ChatMessageType, std::vector<std::int64_t>> missing;
  // Collects an id unless it was requested before. If guild 12 is unknown, the first pass requests
  // it and later passes skip it, even if no answer comes, until a tab is opened again.
  const auto request = [&](ChatMessageType type, std::int64_t id) {
    if (id > 0 && !_requested[type].contains(id)) missing[type].push_back(id);
  };
  for (const auto& entry : messages) {
    if (!entry || !entry->Type.IsSent()) continue;
    const ChatMessageType type = entry->Type.Value();
    if (type == ChatMessageType::GuildInfo) {
      const std::int64_t id = entry->GetGuildInfoMessage();
      if (!GetOrDefault(root.Guilds, id)) request(type, id);
    } else if (type == ChatMessageType::PlayerInfo) {
      const std::int64_t id = entry->GetPlayerInfoMessage();
      // The cache answers with an empty name for a player it does not know, so the name serves as
      // the test.
      if (game.PlayersCache->GetPlayerName(id).empty()) request(type, id);
    } else if (type == ChatMessageType::BattleInfo) {
      const std::int64_t id = entry->GetBattleInfoMessage();
      if (!GetOrDefault(root.BattleLog, id)) request(type, id);
    }
  }
  // Marked before the requests go out, so a refresh that happens while they are under way finds
  // the ids already noted.
  for (const auto& [type, ids] : missing) _requested[type].insert(ids.begin(), ids.end());
  // For a kind with nothing missing, [] creates an empty list, so the three calls are made on each
  // pass, sometimes without ids.
  game.PlayerActions->GetPlayersProfile(missing[ChatMessageType::PlayerInfo], {});
  game.GuildActions->GetGuilds(missing[ChatMessageType::GuildInfo], {});
  game.BattleActions->GetBattles(missing[ChatMessageType::BattleInfo], {});
  // Modules get the whole list, not just what was missing, and decide themselves what else to
  // request.
  for (ChatModule* module : Modules()) module->DownloadInfoForMessages(messages, initialSetup);
}

}  // namespace Zemlo
