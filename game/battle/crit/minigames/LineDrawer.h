#pragma once

#include <vector>

#include "engine/controls/PointerHandlers.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Engine {
class LineGraphic;
}

namespace Zemlo {

// Lets the player draw a line on its object. The points have the same distance, however fast the finger moves.
class LineDrawer : public Component {
 public:
  Event<> OnStartDrawing;
  Event<> OnStopDrawing;

  // Also shows or hides the line.
  void SetDrawingEnabled(bool isEnabled);
  const std::vector<Vector2>& Points() const { return _points; }  // relative to the object's centre
  float Length() const { return _minDistanceBetweenPoints * static_cast<float>(_points.size()); }
  void Clear();

 protected:
  void Update() override;

 private:
  friend struct LineDrawerType;

  void AddPoint(Vector2 point);

  Ref<LineGraphic> _line;
  float _minDistanceBetweenPoints = 5;

  std::vector<Vector2> _points;
  bool _isDrawingEnabled = true;
  bool _isDrawing = false;
};

}  // namespace Zemlo
