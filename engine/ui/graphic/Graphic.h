#pragma once

#include <cstdint>
#include <optional>

#include "engine/draw/DrawList.h"
#include "engine/scene/Component.h"

namespace Engine {

// Base class of everything drawn on a canvas. Redrawn only when it, its transform or an enclosing group changes.
class Graphic : public Component {
 public:
  Color Tint() const { return _tint.value_or(Colors::White); }
  void SetTint(const Color& tint);
  void SetAlpha(float alpha) { SetTint(Tint().WithAlpha(alpha)); }
  bool IsGrey() const { return _isGrey; }
  void SetGrey(bool isGrey);
  void SetBlend(BlendMode blend);

  // Whether it receives pointer input or lets it pass through.
  bool IsRaycastTarget() const { return _isRaycastTarget; }
  void SetRaycastTarget(bool isRaycastTarget) { _isRaycastTarget = isRaycastTarget; }
  // Enlarges the hit area, for small targets.
  const Border& RaycastPadding() const { return _raycastPadding; }
  void SetRaycastPadding(const Border& padding) { _raycastPadding = padding; }
  // Hit tests a point in local space.
  virtual bool Touches(Vector2 point) const;

  // Resizes the object to fit its content.
  virtual void SetNativeSize() {}

 protected:
  // Call when anything that Draw or DrawnArea depends on changes.
  void MarkChanged();

  // Draws in local space. `paint` includes the tint and the alpha of the enclosing groups.
  virtual void Draw(DrawList& list, const Paint& paint) = 0;
  // Conservative bounds of the drawing, used for culling.
  virtual Rect DrawnArea() const;

  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsChanged() override { MarkChanged(); }

  Rect Area() const;

  std::optional<Color> _tint;  // nullopt uses the content's own colour

 private:
  friend class DrawOrder;
  friend struct GraphicType;

  bool _isRaycastTarget = true;
  bool _isGrey = false;
  BlendMode _blend = BlendMode::Normal;
  Border _raycastPadding;

  // The state at the last draw, and its range in the screen's draw list.
  struct Drawn {
    std::uint32_t Version = 0;  // RectTransform version
    float Alpha = 0;
    Rect Clip;
    DrawList::Mark Begin;
    DrawList::Mark End;
  };
  bool _isChanged = true;
  Drawn _drawn;
};

}  // namespace Engine
