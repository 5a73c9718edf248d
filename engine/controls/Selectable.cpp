/*
 * Turns pointer events and interactability into one of three visual states and shows it on the
 * target graphic, the face and the host's scale. Events only set flags; RefreshState derives the
 * state from them and calls DoStateTransition when it differs. The Show methods remember what they
 * changed, so that the next transition can take it back before applying its own look. OnEnable and
 * OnDisable skip the comparison and apply their state at once, without animation.
 */
#include "engine/controls/Selectable.h"

#include "engine/base/Type.h"
#include "engine/controls/Pointer.h"
#include "engine/controls/PointerSystem.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Image.h"

namespace Engine {
namespace {

constexpr float PressSeconds = 0.06f;
constexpr float ReleaseSeconds = 0.22f;

}  // namespace

ENUM(VisualState, Normal, Pressed, Disabled);

TYPE(Selectable, Component) {
  Field("interactable", &Selectable::_isInteractable);
  Field("target", &Selectable::_target).Optional();
  Field("pressedColor", &Selectable::_pressedTint);
  Field("disabledColor", &Selectable::_disabledTint);
  Field("pressedSprite", &Selectable::_pressedSprite);
  Field("disabledSprite", &Selectable::_disabledSprite);
  Field("pressedScale", &Selectable::_pressedScale);
  Field("face", &Selectable::_face).Optional();
  Field("pressedDrop", &Selectable::_pressedDrop);
}

bool Selectable::IsInteractable() const {
  return _isInteractable && CanvasGroup::AllowsInteraction(Host());
}
void Selectable::SetInteractable(bool isInteractable) {
  _isInteractable = isInteractable;
  RefreshState();
}

void Selectable::Select() {
  PointerSystem::Select(&Host());
}

void Selectable::OnPointerDown(Pointer& pointer) {
  if (pointer.Button != 0) return;
  _isPressed = pointer.MayClick;  // a press that only stops a scrolling list does not count
  _isInside = true;
  RefreshState();
}
void Selectable::OnPointerUp(Pointer& pointer) {
  if (pointer.Button != 0) return;
  _isPressed = false;
  RefreshState();
}
void Selectable::OnPointerEnter(Pointer&) {
  _isInside = true;
  RefreshState();
}
void Selectable::OnPointerExit(Pointer&) {
  _isInside = false;
  RefreshState();
}

void Selectable::OnEnable() {
  _isPressed = _isInside = false;
  _state = IsInteractable() ? VisualState::Normal : VisualState::Disabled;
  DoStateTransition(_state, true);
}
void Selectable::OnDisable() {
  _isPressed = _isInside = false;
  // A disabled object must not remain the selected one, but a selection elsewhere is left alone.
  if (PointerSystem::Selected() == &Host()) PointerSystem::Select(nullptr);
  // Going back to Normal also returns the overridden tint and sprite to the target.
  DoStateTransition(_state = VisualState::Normal, true);
}
void Selectable::OnFieldsChanged() {
  RefreshState();
}

void Selectable::RefreshState() {
  // While not running, only the flags change; OnEnable derives the state afresh.
  if (!IsRunning()) return;
  const bool isInteractable = IsInteractable();
  _isPressed &= isInteractable;  // the press is not resumed when the control is re-enabled
  // Sliding off a pressed control shows Normal, and sliding back shows Pressed again, because
  // leaving clears only _isInside.
  const VisualState state = !isInteractable           ? VisualState::Disabled
                            : _isPressed && _isInside ? VisualState::Pressed
                                                      : VisualState::Normal;
  if (state == _state) return;
  _state = state;
  DoStateTransition(state, false);
}

void Selectable::DoStateTransition(VisualState state, bool isInstant) {
  const bool isPressed = state == VisualState::Pressed;
  const bool isDisabled = state == VisualState::Disabled;
  ShowTint(isPressed ? _pressedTint : isDisabled ? _disabledTint : std::nullopt);
  ShowSprite(isPressed ? _pressedSprite : isDisabled ? _disabledSprite : nullptr);
  // Grey is the fallback for a disabled look that has neither its own tint nor its own sprite.
  ShowGrey(isDisabled && !_disabledTint && !_disabledSprite);
  ShowDrop(isPressed ? _pressedDrop : 0);
  // An explicit scale wins. Otherwise a pressed sprite replaces the shrinking, and only without
  // one does the subclass default apply.
  ShowScale(isPressed ? _pressedScale.value_or(_pressedSprite ? 1 : DefaultPressedScale()) : 1, isInstant);
}

Graphic* Selectable::Target() const {
  return _target ? _target.Get() : Host().GetComponent<Graphic>();
}

void Selectable::ShowTint(const std::optional<Color>& tint) {
  Graphic* target = Target();
  if (target == nullptr) return;
  // Restoring comes before recording: going straight from Pressed to Disabled would otherwise
  // store the pressed tint as the original.
  if (_replacedTint && target->Tint() == _replacedTint->Shown) target->SetTint(_replacedTint->Before);
  _replacedTint.reset();
  if (!tint) return;
  _replacedTint = {target->Tint(), *tint};
  target->SetTint(*tint);
}

// Works like ShowTint, but only if the target is an Image.
void Selectable::ShowSprite(const std::shared_ptr<Sprite>& sprite) {
  auto* target = dynamic_cast<Image*>(Target());
  if (target == nullptr) return;
  if (_replacedSprite && target->CurrentSprite() == _replacedSprite->Shown) target->SetSprite(_replacedSprite->Before);
  _replacedSprite.reset();
  if (!sprite) return;
  _replacedSprite = {target->CurrentSprite(), sprite};
  target->SetSprite(sprite);
}

void Selectable::ShowGrey(bool isGrey) {
  if (isGrey == _isGreyed) return;
  _isGreyed = isGrey;
  if (Graphic* target = Target()) target->SetGrey(isGrey);
}

void Selectable::ShowDrop(float drop) {
  if (!_face || drop == _dropped) return;
  // Moves by the difference, so other movement of the face is kept: from a drop of 6 back to 0 it
  // rises by 6.
  _face->Rect().SetAnchoredPosition(_face->Rect().AnchoredPosition() - Vector2{0, drop - _dropped});
  _dropped = drop;
}

// Multiplies the existing scale, so that a press combines with other scale animations.
void Selectable::ShowScale(float share, bool isInstant) {
  // Killed even if nothing else follows, as a running animation would go on writing the scale.
  // _scaleShare keeps the value reached, and the next animation starts there.
  _scaling.Kill();
  const auto set = [this](float next) {
    // Takes out the old share while putting in the new: from 1 to 0.9 multiplies by 0.9, and back
    // by 1 / 0.9.
    Host().Rect().SetScale(Host().Rect().Scale() * (next / _scaleShare));
    _scaleShare = next;
  };
  // A share of zero or less is ignored, since the next change would divide by it.
  if (share == _scaleShare || !(share > 0)) return;
  if (isInstant) {
    set(share);
    return;
  }
  const bool isPress = share < _scaleShare;
  _scaling = Tween::FromTo(this, _scaleShare, share, isPress ? PressSeconds : ReleaseSeconds, set)
                 .SetEase(isPress ? Ease::OutQuad : Ease::OutBack)
                 .SetUnscaled();
}

}  // namespace Engine
