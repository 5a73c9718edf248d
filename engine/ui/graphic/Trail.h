#pragma once

#include <deque>
#include <vector>

#include "engine/ui/graphic/Graphic.h"

namespace Engine {

// Draws a fading line along the object's recent path.
class Trail : public Graphic {
 public:
  Trail() { SetRaycastTarget(false); }

  bool IsEmitting() const { return _isEmitting; }
  void SetEmitting(bool isEmitting) { _isEmitting = isEmitting; }
  void SetLife(float seconds) { _life = seconds; }
  void SetWidth(float atObject, float atEnd);
  // Evenly spaced colours from head to tail.
  void SetGradient(std::vector<Color> colors);
  void Clear();

 protected:
  void Draw(DrawList& list, const Paint& paint) override;
  Rect DrawnArea() const override { return {-1e5f, -1e5f, 2e5f, 2e5f}; }
  void OnDisable() override;
  void LateUpdate() override;

 private:
  friend struct TrailType;

  // Stored in canvas space, so that the trail moves with the canvas but not with the object.
  struct Point {
    Vector2 Position;
    float Age = 0;
  };

  bool _isEmitting = true;
  float _life = 0.5f;
  float _width = 20;
  float _endWidth = 0;
  std::vector<Color> _gradient;
  std::deque<Point> _points;  // newest first
};

}  // namespace Engine
