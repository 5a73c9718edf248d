#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "engine/ui/layout/Layout.h"
#include "framework/core/ServiceLocator.h"
#include "framework/diagnostics/console/ConsoleEvents.h"
#include "framework/diagnostics/console/window/ConsoleFontChanger.h"

namespace Halvik::DevConsole {

// Scales the input field with the console's font.
class ConsoleInputFieldScaler : public Component, public IEventListener<ConsoleFontSizeChangedEvent> {
 public:
  void OnEvent(ConsoleFontSizeChangedEvent& event) override {
    const float factor = static_cast<float>(event.FontSize) / ConsoleFontChanger::DEFAULT_FONT_SIZE;
    _text->SetFontSize(factor * _defaultFontSize);
    _placeholder->SetFontSize(factor * _defaultFontSize);
    _rect->Rect().SetHeight(factor * _defaultRectSize);
    Layout::MarkDirty(*_rect);
  }

 protected:
  void Awake() override {
    if (Services::Initialized()) Services::Core()->EventsHub->Subscribe<ConsoleFontSizeChangedEvent>(this);
  }

 private:
  friend struct ConsoleInputFieldScalerType;

  Ref<Label> _text;
  Ref<Label> _placeholder;
  Ref<SceneObject> _rect;
  // The field's font size and height at the console's default font size.
  float _defaultFontSize = 14;
  float _defaultRectSize = 45;
};

TYPE(ConsoleInputFieldScaler, Component) {
  Field("_text", &ConsoleInputFieldScaler::_text);
  Field("_placeholder", &ConsoleInputFieldScaler::_placeholder);
  Field("_defaultFontSize", &ConsoleInputFieldScaler::_defaultFontSize);
  Field("_rect", &ConsoleInputFieldScaler::_rect);
  Field("_defaultRectSize", &ConsoleInputFieldScaler::_defaultRectSize);
}

}  // namespace Halvik::DevConsole
