/*
 * Offers at most one chat tab, for the tournament channel whose key the battle logic gives for the
 * current time. Refresh() compares the cached config with that key, and both GetAll() and
 * CreateControllerForTab() call it first, so the tab follows the key without an event. Config and
 * controller are dropped together, so a cached controller never stays behind for an old key.
 */
#include "game/seasons/tournaments/chat/TournamentChatModules.h"

#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/chat/Chat.h"
#include "game/seasons/tournaments/logic/TournamentsBattleLogicModule.h"

namespace Zemlo {

TYPE(NationalTournamentChatModule, ChatModule) {}

void NationalTournamentChatModule::Refresh() {
  const auto* tournaments = FindService<TournamentsBattleLogicModule>();
  const auto key = tournaments == nullptr
                       ? std::nullopt
                       : tournaments->GetTournamentChatKeyForContinental(GameServices::GetCurrentTimestamp());
  if (_config && key == _config->ChatKey) return;
  ClearCache();
  if (key) _config = std::make_shared<NationalTournamentChatConfig>(*key);
}

ChatModule::Configs NationalTournamentChatModule::GetAll() {
  Refresh();
  return _config ? Configs{_config} : Configs();
}

IChatTabController* NationalTournamentChatModule::CreateControllerForTab(const ChatConfig& config) {
  const auto* channel = dynamic_cast<const NationalTournamentChatConfig*>(&config);
  if (channel == nullptr) return nullptr;
  Refresh();
  // A config taken before the key changed is refused, because the one cached controller serves
  // just the current key.
  if (!_config || channel->ChatKey != _config->ChatKey) return nullptr;
  if (!_tabController) _tabController = std::make_unique<NationalTournamentChatTabController>(_config->ChatKey);
  // The module keeps ownership, so the pointer holds until ClearCache() runs.
  return _tabController.get();
}

std::optional<PlayerIsTyping> NationalTournamentChatModule::SomeoneIsTyping(const ChatWriting& writing) {
  const auto key = writing.GetExtensionData<std::int64_t>("tk");
  if (key < 1) return {};
  return TypingIn(NationalTournamentChatConfig(key), writing);
}

void NationalTournamentChatModule::ClearCache() {
  _config.reset();
  _tabController.reset();
}

}  // namespace Zemlo
