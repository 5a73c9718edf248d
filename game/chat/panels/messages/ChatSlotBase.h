#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"
#include "game/chat/panels/messages/ChatSlotConfig.h"
#include "game/shell/binding/ChatProperties.h"
#include "game/shell/utils/AgeTimer.h"

namespace Engine {
class Label;
}
namespace Halvik {
class MultiSwitch;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

// Shows one chat message and keeps its age current.
class ChatSlotBase : public Component {
 public:
  using ConfigPtr = std::shared_ptr<const ChatSlotConfig>;

  virtual void Setup(const ConfigPtr& config);
  // In screen pixels. Nullopt if the slot has no pin button.
  virtual std::optional<Vector2> GetGmPinButtonPosition() const = 0;
  virtual void HideMenus() = 0;

  void ShowLoading(bool isLoading);
  std::uint64_t TimestampNano() const;  // identifies the message; 0 without one

 protected:
  void OnEnable() override { UpdateTime(); }
  void OnDisable() override { _age.Stop(); }

  const ConfigPtr& Config() const { return _config->Value(); }
  const std::shared_ptr<ChatEntry>& Entry() const;
  void UpdateTime();
  // Returns markup.
  std::string FormatText(const std::string& text) const;

  Ref<Label> _message;

 private:
  friend struct ChatSlotBaseType;

  Ref<ChatSlotConfigProperty> _config;
  Ref<TextSetter> _time;
  Ref<MultiSwitch> _loadingSwitch;  // 1: being sent

  std::int64_t _timestamp = 0;
  AgeTimer _age;
};

}  // namespace Zemlo
