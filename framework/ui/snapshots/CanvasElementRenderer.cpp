/*
 * Turns UI elements into sprites, one at a time, through a queue of promises. A request moves its
 * element under an invisible parent, joins the queue and starts the rendering sequence if none is
 * running. The sequence waits a frame, takes the oldest request and settles its promise with a
 * sprite or an error. Requests made while the component is not running stay queued until OnEnable
 * starts the sequence again, and OnDestroy rejects those still waiting.
 */
#include "framework/ui/snapshots/CanvasElementRenderer.h"

#include <cmath>
#include <stdexcept>

#include "engine/base/Type.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Screen.h"
#include "framework/core/ServiceLocator.h"

namespace Halvik {

TYPE(CanvasElementRenderer, Component) {
  Field("_objectsCacheParent", &CanvasElementRenderer::_objectsCacheParent).Optional();
}

void CanvasElementRenderer::Awake() {
  if (Services::Initialized()) Services::Core()->AddSceneService<CanvasElementRenderer>(this);
  // A parent from the template is used as it is: the invisible group below is set up only on a
  // parent created here.
  if (_objectsCacheParent) return;
  _objectsCacheParent = &SceneObject::Create("cache", &Host());
  // Only active objects can be rendered, so keep them active but invisible and non-interactive.
  auto& group = _objectsCacheParent->AddComponent<CanvasGroup>();
  group.SetAlpha(0);
  group.SetBlocksRaycasts(false);
  group.SetInteractable(false);
}

Promise<std::shared_ptr<Sprite>> CanvasElementRenderer::RequestCanvasElementRender(SceneObject& canvasElement) {
  canvasElement.SetParentInPlace(_objectsCacheParent.Get());
  _renderQueue.push_back({&canvasElement, {}});
  // Taken out of the queue entry now, because RenderAll pops the entry before it settles the
  // promise.
  const Promise<std::shared_ptr<Sprite>> promise = _renderQueue.back().RenderPromise;
  StartRendering();
  return promise;
}

void CanvasElementRenderer::OnDestroy() {
  const auto error = std::make_exception_ptr(std::runtime_error("object to render has been destroyed"));
  // Emptying the queue first keeps the iterated list unchanged if a handler queues something.
  // RenderAll settles each request it pops before it suspends again, so the queue holds all that
  // are still pending.
  for (const RenderRequest& request : std::exchange(_renderQueue, {})) request.RenderPromise.Reject(error);
}

void CanvasElementRenderer::StartRendering() {
  // One sequence serves the whole queue, so a request made while it runs is simply picked up by
  // its loop.
  if (IsRunning() && !_rendering.IsRunning()) _rendering = StartSequence(RenderAll());
}

Sequence CanvasElementRenderer::RenderAll() {
  while (!_renderQueue.empty()) {
    co_await NextFrame();  // wait for layout; the request stays queued in case the renderer is disabled
    const RenderRequest request = _renderQueue.front();
    _renderQueue.pop_front();
    // An error goes to the promise of its own request, and the loop carries on with the next one.
    try {
      // The element can be destroyed during the frames its request spends in the queue.
      if (!request.ObjectToRender || request.ObjectToRender->IsDestroyed()) {
        throw std::runtime_error("object to render has been destroyed");
      }
      request.RenderPromise.Resolve(Render(*request.ObjectToRender));
    } catch (...) {
      request.RenderPromise.Reject(std::current_exception());
    }
    // If the loop starts in frame 10 with three requests, they render in frames 11, 13 and 15.
    co_await NextFrame();  // rendering every frame would stutter
  }
}

std::shared_ptr<Sprite> CanvasElementRenderer::Render(const SceneObject& object) {
  const RectTransform& rect = object.Rect();
  // Render at the on-screen pixel size.
  const Matrix& place = rect.ToWorld();
  // The axis lengths are the world scale, so rotation does not affect the size. A width of 150.5
  // at scale 0.5 gives 75.25, which becomes 75 whole pixels.
  const Vector2 size{std::floor(rect.Width() * place.Right.Length()), std::floor(rect.Height() * place.Up.Length())};
  // A collapsed element ends up here, and RenderAll turns the exception into a rejection.
  if (size.X < 1 || size.Y < 1) throw std::runtime_error("object to render has no size");
  auto texture = std::make_shared<Texture>(Screen::TakePictureOf(object, size), object.Name());
  return std::make_shared<Sprite>(object.Name(), std::move(texture), Rect{0, 0, size.X, size.Y}, Border{},
                                  rect.Pivot());
}

}  // namespace Halvik
