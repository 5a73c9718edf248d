#pragma once

#include <cstdint>
#include <set>

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"
#include "framework/core/IEventData.h"
#include "framework/core/IEventListener.h"
#include "game/net/Request.h"

namespace Zemlo {

class PlayerChatBanList;
class PrivateChatConfig;
class PrivateChatModule;
struct PrivateChatBlocked;

struct ChatPinnedEvent : IEventData {};    // a private chat was pinned or unpinned
struct PlayerBannedEvent : IEventData {};  // the list of banned players changed

namespace Messages {

struct ChatBanMessage : Request<"chat/ban", Number<"banned_id">> {
  using Request::Request;
};
struct ChatUnbanMessage : Request<"chat/unban", Number<"unbanned_id">> {
  using Request::Request;
};
// The ban list arrives by itself; this asks for it again.
struct ChatGetBansMessage : Request<"chat/getbans"> {};

}  // namespace Messages

// Bans, which the server keeps, and pins, which the device keeps.
class PrivateChatLogic : public Component,
                         public ICustomService,
                         public IEventListener<PlayerChatBanList>,
                         public IEventListener<PrivateChatBlocked> {
 public:
  bool IsPinnedChat(std::int64_t playerId) const;
  void TogglePinChat(std::int64_t playerId);

  bool IsPlayerBanned(std::int64_t playerId) const;               // by this player
  bool IsPlayerBannedBy(const PrivateChatConfig& channel) const;  // this player by the other one
  // The change is shown at once and taken back if the request fails. Ignored while the last one for the same player is
  // unanswered.
  void ToggleBlockUser(std::int64_t playerId);

  void OnEvent(PlayerChatBanList& bans) override;
  void OnEvent(PrivateChatBlocked& blocked) override;

 protected:
  void Awake() override;

 private:
  friend struct PrivateChatLogicType;

  void Ban(std::int64_t playerId);
  void Unban(std::int64_t playerId);

  Ref<PrivateChatModule> _privateChatModule;
  std::set<std::int64_t> _unanswered;  // players whose ban is changing
};

}  // namespace Zemlo
