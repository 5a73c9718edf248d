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

// Draws costly elements once, so that one image can stand for each. A service that stands in the scene; it renders one
// element at a time, over two frames.
class CanvasElementRenderer : public Component, public ICustomService {
 public:
  // The element moves out of sight, and stays there to be drawn again.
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

  Ref<SceneObject> _objectsCacheParent;  // none: it makes one
  std::deque<RenderRequest> _renderQueue;
  SequenceHandle _rendering;
};

}  // namespace Halvik
