#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/chat/IChatController.h"
#include "game/shell/panels/GamePanel.h"

namespace Engine {
class Label;
}

namespace Zemlo {

class ChatsListSlots;

enum class ChatsListTab { MyChats, Unanswered };

// A tab of the list of chats, with a badge that counts the unread messages of its channels.
class ChatsListCategory : public Component {
 public:
  virtual ChatsListTab Tab() const = 0;
  virtual bool IsMetRequirement(IChatTabController* controller, const ChatConfig& config) const = 0;

  void Refresh();
  void ChangeActive(ChatsListTab current);

 private:
  friend struct ChatsListCategoryType;

  void UpdateBadge(bool exclamation, std::int32_t count);

  Ref<MultiSwitch> _switch;  // takes the current ChatsListTab
  Ref<MultiSwitch> _badgeSwitch;
  Ref<Label> _unreadCount;
  Ref<MultiSwitch> _exclamationSwitch;  // on while the player has not opened one of the channels
};

// Lists all chats of the player. A tap opens one in the chat's screen.
class ChatsListPanel : public RefreshedAfter<GamePanel, ChatChannelsChangedEventData> {
 public:
  void ChangeTab(ChatsListTab tab);
  void Refresh() override;

 protected:
  void OnEnable() override;

 private:
  friend struct ChatsListPanelType;

  bool ShouldBeEnabled(IChatTabController* controller, const ChatConfig& config) const;
  void OpenChat(const std::shared_ptr<const ChatConfig>& config);

  Ref<ChatsListSlots> _slots;
  Ref<MultiSwitch> _listState;  // takes a ListState
  std::vector<Ref<ChatsListCategory>> _tabs;

  ChatsListTab _currentTab = ChatsListTab::MyChats;
};

}  // namespace Zemlo
