#pragma once

#include <deque>
#include <vector>

#include "engine/ui/graphic/Graphic.h"

namespace Engine {

// The way that its object came, as a line that fades behind it.
class Trail : public Graphic {
 public:
  Trail() { SetRaycastTarget(false); }

  bool IsEmitting() const { return _isEmitting; }
  void SetEmitting(bool isEmitting) { _isEmitting = isEmitting; }
  void SetLife(float seconds) { _life = seconds; }
  void SetWidth(float atObject, float atEnd);
  // From the object to the end, evenly spaced.
  void SetGradient(std::vector<Color> colors);
  void Clear();

 protected:
  void Draw(DrawList& list, const Paint& paint) override;
  Rect DrawnArea() const override { return {-1e5f, -1e5f, 2e5f, 2e5f}; }
  void OnDisable() override;
  void LateUpdate() override;

 private:
  friend struct TrailType;

  // On the canvas, so that the trail stays where it was laid and moves with the whole screen.
  struct Point {
    Vector2 Position;
    float Age = 0;
  };

  bool _isEmitting = true;
  float _life = 0.5f;
  float _width = 20;
  float _endWidth = 0;
  std::vector<Color> _gradient;
  std::deque<Point> _points;  // the newest first
};

}  // namespace Engine
