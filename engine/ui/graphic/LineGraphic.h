#pragma once

#include <vector>

#include "engine/ui/graphic/Graphic.h"

namespace Engine {

// Draws a polyline through points in local space.
class LineGraphic : public Graphic {
 public:
  const std::vector<Vector2>& Points() const { return _points; }
  void SetPoints(std::vector<Vector2> points);
  void SetWidth(float width);
  void SetClosed(bool isClosed);
  // The sprite is stretched along the line.
  void SetSprite(std::shared_ptr<Sprite> sprite);

  bool Touches(Vector2 point) const override;

 protected:
  void Draw(DrawList& list, const Paint& paint) override;
  Rect DrawnArea() const override;

 private:
  friend struct LineGraphicType;

  std::vector<Vector2> _points;
  float _width = 4;
  bool _isClosed = false;
  std::shared_ptr<Sprite> _sprite;
  std::optional<Color> _endTint;
};

}  // namespace Engine
