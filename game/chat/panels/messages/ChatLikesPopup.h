/*
 * Declares the likes popup, its config and its row. The popup follows changes of the chat and
 * decides which rows exist, while each row follows changes of the player data and decides how it
 * looks.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/graphic/Label.h"
#include "framework/core/IEventListener.h"
#include "game/chat/panels/messages/ChatSlotConfig.h"
#include "game/flow/RefreshedOn.h"
#include "game/shell/panels/GamePanel.h"

namespace Halvik {
class MultiSwitch;
class Slots;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class Chat;
class PlayersInfo;
class UserAvatar;

struct ChatLikesPopupConfig : PanelConfig {
  std::shared_ptr<const ChatSlotConfig> SlotConfig;  // the liked message
  std::function<void()> LikeMessageAction;           // withdraws the player's like
};

// A player who likes the message.
class ChatLikeSlot : public ListeningTo<Component, PlayersInfo> {
 public:
  using DeleteLikeAction = std::function<void(std::int64_t playerId)>;

  // Called again when the list is rebuilt, so it replaces the player, the divider and the callback
  // together.
  void Setup(std::int64_t playerId, bool showDivider, DeleteLikeAction deleteLikeAction);
  void OnEvent(PlayersInfo&) override { Refresh(); }

  // Static because the popup asks it as well, to decide which profiles to request.
  static bool HasDataAboutPlayer(std::int64_t id);

 private:
  friend struct ChatLikeSlotType;

  void Refresh();
  bool IsMissing() const;  // a deleted player, whose profile has no name
  void DeleteLike();

  Ref<UserAvatar> _avatar;
  Ref<Label> _name;
  Ref<MultiSwitch> _divider;
  Ref<MultiSwitch> _missingPlayer;
  Ref<MultiSwitch> _loading;
  Ref<MultiSwitch> _isMyPlayer;

  std::int64_t _playerId = 0;
  // Captures the popup that made the row, and may be empty before the first Setup.
  DeleteLikeAction _deleteLikeAction;
};

// Lists the players who like a message, the player first.
class ChatLikesPopup : public ListeningTo<ConfiguredPanel<ChatLikesPopupConfig>, Chat> {
 public:
  // Rebuilds without comparing, unlike the Chat event, which skips an unchanged list.
  void RequestRefreshedData() override { Refresh(); }
  void OnEvent(Chat&) override;

 private:
  friend struct ChatLikesPopupType;

  void OnSetup(const Config& config, int tabIndex) override;
  std::vector<std::int64_t> FindPlayers() const;
  void Refresh();
  void DeleteLike(std::int64_t playerId);

  Ref<Slots> _slots;
  Ref<TextSetter> _likesCount;
  Ref<MultiSwitch> _listState;  // ListState

  // The ids that the rows were last built from, in row order; the Chat event compares against
  // them.
  std::vector<std::int64_t> _ids;
};

}  // namespace Zemlo
