#pragma once

#include <vector>

#include "framework/ui/switches/MultiSwitch.h"

namespace Halvik {

// Resolves conflicts when several switches activate and deactivate the same object.
class MultiSwitchResolver : public Component {
 public:
  void SafeSetState(MultiSwitch& setter, bool value);
  void RemoveSwitch(MultiSwitch& multiSwitch);

 private:
  friend struct MultiSwitchResolverType;

  struct Request {
    Ref<MultiSwitch> Switch;
    bool Value = false;
  };

  bool _valueOnConflict = false;  // true: active if any switch requests it
  std::vector<Request> _requests;
};

// Shows the objects of one state and hides all others.
class MultiSwitchSceneObjectActive : public MultiSwitchWithArray<Ref<SceneObject>> {
 protected:
  void SetObject(const Ref<SceneObject>& object, bool value, MultiSwitchAnimationMode animationMode) override;
  bool SkipSetWhenSwitchingToSameObject() const override { return _skipSetWhenSwitchingToSameObject; }
  void OnDestroy() override;

 private:
  friend struct MultiSwitchSceneObjectActiveType;

  bool _skipSetWhenSwitchingToSameObject = true;
};

}  // namespace Halvik
