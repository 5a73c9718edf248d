#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/base/FunctionRef.h"
#include "engine/scene/Component.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/flow/chat/IChatController.h"
#include "game/shell/binding/ChatProperties.h"
#include "game/shell/utils/AgeTimer.h"

namespace Engine {
class Label;
}
namespace Halvik {
class TextSetter;
}

namespace Zemlo {

// A channel in a list of chats, with the beginning of its last message.
class ChatsListSlot : public Component {
 public:
  using ChannelConfig = std::shared_ptr<const ChatConfig>;
  using OnClickAction = std::function<void(const ChannelConfig& channel)>;

  virtual void Setup(IChatTabController* controller, const ChannelConfig& config, OnClickAction onClick);
  const ChannelConfig& Config() const { return _config->Value(); }

  bool IsSelected() const { return _selected; }
  void SetSelected(bool isSelected) { _selected = isSelected; }

 protected:
  void OnEnable() override { UpdateTime(); }
  void OnDisable() override { _age.Stop(); }

 private:
  friend struct ChatsListSlotType;

  void ShowPreview(const ChatEntry* entry);
  void UpdateTime();
  void OnClick();

  Ref<ChatTabControllerProperty> _controller;
  Ref<ChatTabConfigProperty> _config;
  Ref<Label> _message;
  Ref<TextSetter> _time;
  BoolMultiSwitchProperty _selected;

  OnClickAction _onClick;
  std::int64_t _timestamp = 0;  // of the shown message
  AgeTimer _age;
};

// One row for each of the player's chats, in the order of the chat controller.
class ChatsListSlots : public Component {
 public:
  using Filter = FunctionRef<bool(IChatTabController* controller, const ChatConfig& config)>;

  // Returns the number of rows that pass the filter. The others are hidden.
  int RefreshList(const ChatsListSlot::OnClickAction& onSlotClick, Filter shouldSlotBeEnabled);
  void ExecuteOnEach(FunctionRef<void(ChatsListSlot& slot)> action, bool includeInactive);

 private:
  friend struct ChatsListSlotsType;

  ChatsListSlot* Spawn(const ChatConfig& config);

  Ref<SceneObject> _slotsParent;

  std::map<std::string, Ref<ChatsListSlot>> _spawned;  // by channel key
};

}  // namespace Zemlo
