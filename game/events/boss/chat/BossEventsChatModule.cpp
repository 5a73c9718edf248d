/*
 * Provides the chat tab of the current boss battle. The battle id that the boss battle logic
 * reports decides what exists: GetAll keeps one config for that id and drops both config and
 * controller when the id changes. CreateControllerForTab goes through GetAll first, so it never
 * hands out a controller for an outdated battle.
 */
#include "game/chat/logic/ChatModule.h"
#include "game/chat/logic/ChatTabControllerBase.h"
#include "game/events/boss/logic/BossEventBattleLogicModule.h"
#include "game/flow/GameServices.h"
#include "game/model/chat/Chat.h"

namespace Zemlo {

// The channel that the players of a boss battle share.
class BossEventsChatTabController final : public ChatTabControllerById {
 public:
  explicit BossEventsChatTabController(std::int64_t battleId)
      : ChatTabControllerById(battleId, "rush_battle_id",
                              {&LocalDataManager::SaidEventChatHello, &LocalDataManager::SeenEventChatWelcome}) {}

 private:
  ChatChannel Channel() const override { return {ChatChannel::Kinds::Event, Id()}; }
};

class BossEventsChatModule : public ChatModule {
 public:
  Configs GetTabConfigs() override { return GetAll(); }

  Configs GetAll() override {
    const std::int64_t current = CurrentBattleId();
    // Without a battle the id is 0 and _config stays empty, so the list is empty too. The
    // controller is dropped together with the config because it is bound to the old id.
    if (!_config || _config->EventId != current) {
      ClearCache();
      if (current != 0) _config = std::make_shared<EventChatConfig>(current);
    }
    return _config ? Configs{_config} : Configs();
  }

  IChatTabController* CreateControllerForTab(const ChatConfig& config) override {
    const auto* channel = dynamic_cast<const EventChatConfig*>(&config);
    // GetAll is called here for its side effect as well: it refreshes _config and may drop the
    // controller. It also has to come before _config is dereferenced. A tab of battle 7 gets null
    // once battle 8 is current.
    if (channel == nullptr || GetAll().empty() || channel->EventId != _config->EventId) return nullptr;
    if (!_tabController) _tabController = std::make_unique<BossEventsChatTabController>(channel->EventId);
    // The module keeps ownership, so the pointer is valid until the next ClearCache.
    return _tabController.get();
  }

  std::optional<PlayerIsTyping> SomeoneIsTyping(const ChatWriting& writing) override {
    const auto battle = writing.GetExtensionData<std::int64_t>("rsh");
    if (battle < 1) return {};
    return TypingIn(EventChatConfig(battle), writing);
  }

  bool IsValid(const ChatConfig& config) const override {
    return dynamic_cast<const EventChatConfig*>(&config) != nullptr;
  }

  void ClearCache() override {
    _config.reset();
    _tabController.reset();
  }

 private:
  static std::int64_t CurrentBattleId() {
    const auto* bosses = FindService<BossEventBattleLogicModule>();
    return bosses == nullptr ? 0 : bosses->GetBossEventIdForChatTab(GameServices::GetCurrentTimestamp()).value_or(0);
  }

  std::shared_ptr<const EventChatConfig> _config;
  std::unique_ptr<BossEventsChatTabController> _tabController;
};

TYPE(BossEventsChatModule, ChatModule) {}

}  // namespace Zemlo
