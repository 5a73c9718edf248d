#include "engine/frame/Time.h"
#include "engine/ui/Screen.h"
#include "framework/core/device/DeviceInfo.h"
#include "framework/ui/base/ResourceManager.h"
#include "framework/ui/base/TextSetter.h"

namespace Zemlo {

// Shows the frame rate, the longest frame in milliseconds and the number of triangles, once a second.
class DebugPanel : public Component {
  friend struct DebugPanelType;

  void Update() override {
    const double frame = Time::UnscaledDeltaTime();
    _elapsed += frame;
    _longestFrame = std::max(_longestFrame, frame);
    ++_frames;
    if (_elapsed < 1) return;
    _text->SetText(std::lround(_frames / _elapsed), std::lround(_longestFrame * 1000), Screen::DrawCounts().Triangles);
    _elapsed = _longestFrame = _frames = 0;
  }

  Ref<TextSetter> _text;

  double _elapsed = 0;
  double _longestFrame = 0;
  int _frames = 0;
};

TYPE(DebugPanel, Component) {
  Field("_text", &DebugPanel::_text);
}

// Starts the debug panel, except in production builds.
class DebuggerLoader : public Component {
  friend struct DebuggerLoaderType;

  void Awake() override {
    if (!DeviceInfo::IsProdBuild()) ResourceManager::Instantiate(*_panel, &Host());
  }

  Ref<SceneObject> _panel;
};

TYPE(DebuggerLoader, Component) {
  Field("_panel", &DebuggerLoader::_panel);
}

}  // namespace Zemlo
