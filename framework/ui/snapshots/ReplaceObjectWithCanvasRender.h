#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "framework/core/WeakEvent.h"

namespace Engine {
class Image;
}

namespace Halvik {

class MultiSwitch;

// A component whose content loads asynchronously, such as a card with images.
class IDelayedSetup {
 public:
  virtual IWeakObservable<>& SetupComplete() = 0;
  virtual bool IsLoading() const = 0;

 protected:
  ~IDelayedSetup() = default;
};

// Replaces an element with a rendered snapshot, and renders it again once its content has loaded.
class ReplaceObjectWithCanvasRender : public Component {
 public:
  void Refresh();

 protected:
  void Start() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  friend struct ReplaceObjectWithCanvasRenderType;
  std::vector<IDelayedSetup*> DelayedParts() const;
  bool IsLoading() const;
  void OnSetupComplete();

  Ref<Image> _image;
  Ref<SceneObject> _objectToRender;
  Ref<MultiSwitch> _isRenderReady;  // state 1 once the snapshot is ready
  bool _replaceOnEnable = false;

  std::vector<Ref<Component>> _scriptsWithDelayedSetup;
  bool _initialized = false;
  bool _objectReplaced = false;
  bool _refreshPending = false;
};

}  // namespace Halvik
