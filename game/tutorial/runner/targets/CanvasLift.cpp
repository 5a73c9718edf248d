/*
 * Lets several users raise one object's canvas at the same time, and puts it back when the last
 * one is done. A CanvasLift is a user's handle. The handles share a LiftedCanvas component on the
 * object, which keeps the lifts in order of arrival and applies the newest.
 */
#include "game/tutorial/runner/targets/CanvasLift.h"

#include <algorithm>
#include <vector>

#include "engine/base/Type.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

namespace Zemlo {

TYPE(TutorialCanvasData, void) {
  Field("OverrideSorting", &TutorialCanvasData::OverrideSorting);
  Field("SortingOrder", &TutorialCanvasData::SortingOrder);
  Field("SortingLayerName", &TutorialCanvasData::SortingLayerName);
}

// The lifts of one object. They may overlap and end in any order; the latest one applies.
class LiftedCanvas : public Component {
 public:
  void Add(const CanvasLift& lift, const TutorialCanvasData& data) {
    // The canvas is read once, before the first lift changes it. Later, _saved would pick up
    // lifted values.
    if (_lifts.empty()) FindCanvas();
    _lifts.push_back({&lift, data});
    Apply(data);
  }

  void Remove(const CanvasLift& lift) {
    std::erase_if(_lifts, [&](const Entry& entry) { return entry.Lift == &lift; });
    // With lifts of order 10 and then 20, removing the first keeps 20, while removing the second
    // brings back 10.
    if (!_lifts.empty()) {
      Apply(_lifts.back().Data);
      return;
    }
    // A canvas that was there before gets its values back, and one added for the lift is removed.
    if (!_isCanvasCreated) {
      Apply(_saved);
    } else if (_canvas) {
      Host().RemoveComponent(*_canvas);
    }
    Host().RemoveComponent(*this);
  }

 private:
  struct Entry {
    // An address, so the CanvasLift must stay where it is between Lift() and Drop().
    const CanvasLift* Lift;  // only compared
    TutorialCanvasData Data;
  };

  void FindCanvas() {
    _canvas = Host().GetComponent<Canvas>();
    _isCanvasCreated = !_canvas;
    if (_isCanvasCreated) _canvas = &Host().AddComponent<Canvas>();
    _saved = {_canvas->OverridesSorting(), _canvas->SortingOrder(), _canvas->SortingLayer()};
  }

  void Apply(const TutorialCanvasData& data) {
    if (!_canvas) return;
    _canvas->SetSortingLayer(data.SortingLayerName);
    _canvas->SetSortingOrder(data.SortingOrder);
    _canvas->SetOverridesSorting(data.OverrideSorting);
  }

  std::vector<Entry> _lifts;
  Ref<Canvas> _canvas;
  bool _isCanvasCreated = false;
  TutorialCanvasData _saved;  // of the object's own canvas
};
TYPE(LiftedCanvas, Component) {}

void CanvasLift::Lift(SceneObject& object, const TutorialCanvasData& data) {
  Drop();
  // Data that does not override sorting just ends the previous lift.
  if (!data.OverrideSorting) return;
  _lifted = object.GetComponent<LiftedCanvas>();
  if (!_lifted) _lifted = &object.AddComponent<LiftedCanvas>();
  _lifted->Add(*this, data);
  _isLifted = true;
}

void CanvasLift::Drop() {
  // The flag is cleared before the call, so a second Drop() does nothing.
  if (std::exchange(_isLifted, false) && _lifted) _lifted->Remove(*this);
}

}  // namespace Zemlo
