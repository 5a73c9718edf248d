#pragma once

#include <string>
#include <vector>

#include "engine/math/Color.h"
#include "engine/scene/Component.h"
#include "engine/ui/graphic/Label.h"
#include "framework/diagnostics/console/window/MessageType.h"

namespace Halvik::DevConsole {

// One output line. It is as tall as its text.
class ConsoleTextSlot : public Component {
 public:
  struct PriorityColor {
    Engine::Color Color = Colors::White;
    MessageType Type = MessageType::Debug;
  };

  void Set(MessageType type, const std::string& text);
  void SetFontSize(int size);
  Color GetColor(MessageType type) const;  // white if the type has no colour
  void ResizeSlot();

 protected:
  void OnRectChanged() override { ResizeSlot(); }  // the text wraps differently at a new width

 private:
  friend struct ConsoleTextSlotType;

  Ref<Label> _text;
  std::vector<PriorityColor> _colors;
};

}  // namespace Halvik::DevConsole
