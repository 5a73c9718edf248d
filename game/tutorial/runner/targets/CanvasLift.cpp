#include "game/tutorial/runner/targets/CanvasLift.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

namespace Zemlo {

TYPE(TutorialCanvasData, void) {
  Field("OverrideSorting", &TutorialCanvasData::OverrideSorting);
  Field("SortingOrder", &TutorialCanvasData::SortingOrder);
  Field("SortingLayerName", &TutorialCanvasData::SortingLayerName);
}

namespace {

void Apply(const TutorialCanvasData& data, Canvas& canvas) {
  canvas.SetSortingLayer(data.SortingLayerName);
  canvas.SetSortingOrder(data.SortingOrder);
  canvas.SetOverridesSorting(data.OverrideSorting);
}

}  // namespace

void CanvasLift::Lift(SceneObject& object, const TutorialCanvasData& data) {
  Drop();
  if (!data.OverrideSorting) return;
  _canvas = object.GetComponent<Canvas>();
  _isCanvasCreated = !_canvas;
  if (_isCanvasCreated) _canvas = &object.AddComponent<Canvas>();
  _saved = {_canvas->OverridesSorting(), _canvas->SortingOrder(), _canvas->SortingLayer()};
  Apply(data, *_canvas);
  _isLifted = true;
}

void CanvasLift::Drop() {
  if (!std::exchange(_isLifted, false) || !_canvas) return;
  if (_isCanvasCreated) {
    _canvas->Host().RemoveComponent(*_canvas);
  } else {
    Apply(_saved, *_canvas);
  }
}

}  // namespace Zemlo
