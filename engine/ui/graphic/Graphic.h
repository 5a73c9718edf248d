#pragma once

#include <cstdint>
#include <optional>

#include "engine/draw/DrawList.h"
#include "engine/scene/Component.h"

namespace Engine {

// Base of all that shows on a canvas. It is drawn again only when it, its place or a group around it changed.
class Graphic : public Component {
 public:
  Color Tint() const { return _tint.value_or(Colors::White); }
  void SetTint(const Color& tint);
  void SetAlpha(float alpha) { SetTint(Tint().WithAlpha(alpha)); }
  bool IsGrey() const { return _isGrey; }
  void SetGrey(bool isGrey);
  void SetBlend(BlendMode blend);

  // Whether fingers touch it, or what lies below it.
  bool IsRaycastTarget() const { return _isRaycastTarget; }
  void SetRaycastTarget(bool isRaycastTarget) { _isRaycastTarget = isRaycastTarget; }
  // Added around its rectangle, for small things that want to be touched.
  const Border& RaycastPadding() const { return _raycastPadding; }
  void SetRaycastPadding(const Border& padding) { _raycastPadding = padding; }
  // In its own space.
  virtual bool Touches(Vector2 point) const;

  // Its size as its content would have it.
  virtual void SetNativeSize() {}

 protected:
  // Whatever Draw or DrawnArea depend on is another one now.
  void MarkChanged();

  // In its own space. `paint` has its colour, faded by the groups around it.
  virtual void Draw(DrawList& list, const Paint& paint) = 0;
  // Where it draws, at most; outside of masks and the screen it is not asked to.
  virtual Rect DrawnArea() const;

  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsChanged() override { MarkChanged(); }

  Rect Area() const;

  std::optional<Color> _tint;  // none: as its content has it

 private:
  friend class DrawOrder;
  friend struct GraphicType;

  bool _isRaycastTarget = true;
  bool _isGrey = false;
  BlendMode _blend = BlendMode::Normal;
  Border _raycastPadding;

  // How it was drawn last, and where that is in the screen's list.
  struct Drawn {
    std::uint32_t Version = 0;  // of its place
    float Alpha = 0;
    Rect Clip;
    DrawList::Mark Begin;
    DrawList::Mark End;
  };
  bool _isChanged = true;
  Drawn _drawn;
};

}  // namespace Engine
