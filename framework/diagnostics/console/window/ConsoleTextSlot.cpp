#include "framework/diagnostics/console/window/ConsoleTextSlot.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Halvik::DevConsole {

ENUM(MessageType, Debug, Trace, Info, Warning, Error, Exception, Input);

using PriorityColor = ConsoleTextSlot::PriorityColor;

TYPE(PriorityColor, void) {
  Field("Color", &PriorityColor::Color);
  Field("Type", &PriorityColor::Type);
}

TYPE(ConsoleTextSlot, Component) {
  Field("_text", &ConsoleTextSlot::_text);
  Field("_colors", &ConsoleTextSlot::_colors);
}

void ConsoleTextSlot::Set(MessageType type, const std::string& text) {
  _text->SetTint(GetColor(type));
  if (!text.empty() && text == _text->Text()) return;  // all slots are set again whenever a line is added
  _text->SetText(text);
  ResizeSlot();
}

void ConsoleTextSlot::SetFontSize(int size) {
  _text->SetFontSize(static_cast<float>(size));
  ResizeSlot();
}

Color ConsoleTextSlot::GetColor(MessageType type) const {
  const auto found = std::ranges::find(_colors, type, &PriorityColor::Type);
  return found == _colors.end() ? Colors::White : found->Color;
}

void ConsoleTextSlot::ResizeSlot() {
  Host().Rect().SetHeight(std::max(_text->PreferredHeight(), 1.f));
}

}  // namespace Halvik::DevConsole
