#pragma once

#include "framework/core/IEventListener.h"
#include "framework/net/GameState.h"
#include "game/chat/logic/ChatTabControllerBase.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

// The private channel with another player. Its messages are downloaded when its tab is opened; until then only the
// newest one is known.
class PrivateChatTabController final : public ChatTabControllerById, public IEventListener<GameStateEventData> {
 public:
  explicit PrivateChatTabController(std::int64_t playerId)
      : ChatTabControllerById(playerId, "player2_id",
                              {&LocalDataManager::SaidPrivateChatHello, &LocalDataManager::SeenPrivateChatWelcome}) {
    GameServices::Subscribe<GameStateEventData>(this);
  }

  void OnEvent(GameStateEventData& state) override;

  bool SayHelloIsEnabled() const override { return false; }
  bool IsLoading() const override { return _downloading; }
  void Init() override;
  bool DidSeeChatTab() override { return DidSayHello() || ChatTabControllerById::DidSeeChatTab(); }
  Entry GetLastMessage() override;
  std::int32_t GetUnreadMessagesCount() override;

 private:
  ChatChannel Channel() const override;
  void OnDownloaded(bool isSuccess);

  bool _downloading = false;
  bool _downloaded = false;
};

}  // namespace Zemlo
