#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "engine/scene/Event.h"
#include "game/shell/binding/ChatProperties.h"

namespace Halvik {
class MultiSwitch;
class ScrollRectEx;
}  // namespace Halvik

namespace Zemlo {

class ChatTab;

class ChatTabButton : public Component {
 public:
  using Config = std::shared_ptr<const ChatConfig>;
  using OnClickAction = std::function<void(ChatTab* target, ChatTabButton* button, const Config& config)>;

  virtual void Setup(IChatTabController* controller, const Config& config, ChatTab* target, OnClickAction onClick);
  void Refresh() { _controller->Refresh(); }
  void SetController(IChatTabController* controller) { _controller->SetValue(controller); }
  void ChangeActive(bool isActive);

 private:
  friend struct ChatTabButtonType;

  void OnClick();

  Ref<MultiSwitch> _switch;
  Ref<ChatTabControllerProperty> _controller;
  Ref<ChatTabConfigProperty> _config;

  Ref<ChatTab> _target;
  OnClickAction _onClick;
};

// One tab and one button for each channel that the chat controller offers.
class ChatTabSlots : public Component {
 public:
  using Config = ChatTabButton::Config;

  void Refresh();
  void Leave() { _open = nullptr; }
  // Returns false if the channel has no tab.
  bool Open(const Config& config);
  void OpenMyGuildTab();

  // Called when a tab is shown.
  std::function<void(ChatTab& tab, const Config& config)> OnChatChanged;

 protected:
  void OnEnable() override { ScrollToButton(); }

 private:
  friend struct ChatTabSlotsType;

  struct SpawnedTab {
    Ref<ChatTab> Tab;
    Ref<ChatTabButton> Button;
    bool IsAlive() const;
  };

  bool Spawn(SpawnedTab& spawned, const Config& config);
  void ShowChatTab(ChatTab* tab, ChatTabButton* button, const Config& config);
  void ScrollToButton();
  Sequence ScrollAfterLayout();

  Ref<SceneObject> _tabsParent;
  Ref<SceneObject> _tabButtonsParent;
  Ref<ScrollRectEx> _buttonsScroll;

  std::map<std::string, SpawnedTab> _spawned;  // by channel key
  Config _open;                                // the player may be writing in it, so it keeps its tab
  Ref<ChatTab> _currentTab;
  Ref<ChatTabButton> _currentButton;
};

}  // namespace Zemlo
