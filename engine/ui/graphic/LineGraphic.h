#pragma once

#include <vector>

#include "engine/ui/graphic/Graphic.h"

namespace Engine {

// A line through points of its own space.
class LineGraphic : public Graphic {
 public:
  const std::vector<Vector2>& Points() const { return _points; }
  void SetPoints(std::vector<Vector2> points);
  void SetWidth(float width);
  void SetClosed(bool isClosed);
  // Runs along the line.
  void SetSprite(std::shared_ptr<Sprite> sprite);
  // From the start to the end of the line, in place of the graphic's own colour.
  void SetEndTint(const Color& tint);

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
