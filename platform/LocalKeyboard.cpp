/*
 * Shows a placeholder keyboard while an input field has the focus and reports how much of the
 * screen it covers. The view exists only while the keyboard is enabled.
 */
#include "platform/LocalKeyboard.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/template/Templates.h"
#include "framework/ui/base/RectTransformExtensions.h"
#include "framework/ui/input/MarletInputField.h"

namespace Halvik {

TYPE(TestKeyboard, Component) {
  Field("_keys", &TestKeyboard::_keys);
}

void TestKeyboard::Update() {
  _keys->SetActive(MarletInputField::FocusedMarletInputField() != nullptr);
}

int TestKeyboard::Height() const {
  // The top edge serves as the height, measured from world y = 0. Hidden keys take no room.
  return _keys->IsActiveInHierarchy() ? static_cast<int>(RectTransformExtensions::WorldRect(*_keys).Top()) : 0;
}

void LocalKeyboard::SetEnabled(bool isEnabled) {
  // Without this check, enabling twice would create a second view, and disabling twice would use
  // one that is gone.
  if (isEnabled == static_cast<bool>(_view)) return;
  if (isEnabled) {
    _view = &Templates::CreateInactive<TestKeyboard>("TestKeyboard");
    _view->Host().KeepAlive();
    _view->Host().SetActive(true);
  } else {
    _view->Host().Destroy();
  }
}

}  // namespace Halvik
