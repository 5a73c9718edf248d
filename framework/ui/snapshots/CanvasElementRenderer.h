#pragma once

#include <deque>
#include <memory>

#include "engine/base/Promise.h"
#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"

namespace Engine {
class Sprite;
}

namespace Halvik {

// A scene service that renders expensive elements to sprites, so that an image can replace each. It handles one element
// every two frames.
class CanvasElementRenderer : public Component, public ICustomService {
 public:
  // Moves the element to a hidden parent, where it stays for later renders.
  Promise<std::shared_ptr<Sprite>> RequestCanvasElementRender(SceneObject& canvasElement);

 protected:
  void Awake() override;
  void OnEnable() override { StartRendering(); }
  void OnDestroy() override;

 private:
  friend struct CanvasElementRendererType;

  struct RenderRequest {
    Ref<SceneObject> ObjectToRender;
    Promise<std::shared_ptr<Sprite>> RenderPromise;
  };
  void StartRendering();
  Sequence RenderAll();
  static std::shared_ptr<Sprite> Render(const SceneObject& object);

  Ref<SceneObject> _objectsCacheParent;  // created if not set
  std::deque<RenderRequest> _renderQueue;
  SequenceHandle _rendering;
};

}  // namespace Halvik
