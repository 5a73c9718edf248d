#include <cmath>

#include "engine/app/Preferences.h"
#include "engine/base/Command.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneTree.h"

namespace Halvik::DevConsole {

// Scales the console's buttons and keeps the scale across runs.
class ConsoleButtonScaleChanger : public Component {
 public:
  static constexpr std::string_view SETTING_KEY = "Halvik.Console.ButtonScale";

  static void SetScaleInScene(float scale) {
    if (auto* changer = SceneTree::Find<ConsoleButtonScaleChanger>(true)) changer->SetButtonsScale(scale);
  }

  void SetButtonsScale(float scale) {
    if (!std::isfinite(scale) || scale <= 0) scale = 1;
    Preferences::SetFloat(SETTING_KEY, scale);
    for (const Ref<SceneObject>& object : _objectsToScale) {
      if (object) object->Rect().SetScale(scale);
    }
  }

 protected:
  void Start() override { SetButtonsScale(Preferences::GetFloat(SETTING_KEY)); }

 private:
  friend struct ConsoleButtonScaleChangerType;

  std::vector<Ref<SceneObject>> _objectsToScale;
};

TYPE(ConsoleButtonScaleChanger, Component) {
  Field("_objectsToScale", &ConsoleButtonScaleChanger::_objectsToScale);
}

COMMANDS_AS(ConsoleButtonCommands, "console.") {
  Command("buttons.scale", &ConsoleButtonScaleChanger::SetScaleInScene, {}, {"scale"});
}

}  // namespace Halvik::DevConsole
