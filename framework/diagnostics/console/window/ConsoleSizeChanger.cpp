#include <algorithm>

#include "engine/app/Preferences.h"
#include "engine/base/Type.h"
#include "engine/controls/Pointer.h"
#include "engine/controls/PointerHandlers.h"
#include "engine/scene/SceneObject.h"

namespace Halvik::DevConsole {

// The handle below the console window. Dragging it changes the window's height, which is kept across runs.
class ConsoleSizeChanger : public Component, public IDragHandler {
 public:
  static constexpr std::string_view SETTING_KEY = "Halvik.Console.Size";

  void OnDrag(Pointer& pointer) override {
    const RectTransform& rect = _content->Rect();
    const float movement = rect.ToLocal(pointer.Position).Y - rect.ToLocal(pointer.Position - pointer.Delta).Y;
    SetHeight(rect.Height() - movement);
    Preferences::SetInt(SETTING_KEY, static_cast<int>(rect.Height()));
  }

  // The current height stays until the next start.
  void ResetSetting() { Preferences::Delete(SETTING_KEY); }

 protected:
  void Start() override {
    if (Preferences::Has(SETTING_KEY)) SetHeight(static_cast<float>(Preferences::GetInt(SETTING_KEY)));
  }

 private:
  friend struct ConsoleSizeChangerType;

  // Keeps the handle on the screen, so that every height can be undone.
  void SetHeight(float height) {
    if (const SceneObject* parent = _content->Parent()) height = std::min(height, parent->Rect().Height());
    _content->Rect().SetHeight(std::max(height, _minHeight));
  }

  Ref<SceneObject> _content;
  float _minHeight = 240;
};

TYPE(ConsoleSizeChanger, Component) {
  Field("_content", &ConsoleSizeChanger::_content);
  Field("_minHeight", &ConsoleSizeChanger::_minHeight);
  Handler("ResetSetting", &ConsoleSizeChanger::ResetSetting);
}

}  // namespace Halvik::DevConsole
