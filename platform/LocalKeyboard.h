#pragma once

#include "engine/scene/Component.h"
#include "framework/ui/input/IOnScreenKeyboard.h"

namespace Halvik {

// The keyboard that LocalKeyboard shows on the screen. It only takes up its place; typing needs the real one.
class TestKeyboard : public Component {
 public:
  int Height() const;

 protected:
  void Update() override;

 private:
  friend struct TestKeyboardType;

  Ref<SceneObject> _keys;  // shown while a text is being edited
};

// A computer needs no on-screen keyboard. This one shows how a screen makes room for it on a phone.
class LocalKeyboard : public IOnScreenKeyboard {
 public:
  int Height() const override { return _view ? _view->Height() : 0; }
  void SetEnabled(bool isEnabled);

 private:
  Ref<TestKeyboard> _view;
};

}  // namespace Halvik
