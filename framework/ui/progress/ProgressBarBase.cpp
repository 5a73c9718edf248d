/*
 * Stores a clamped value, notifies the subclass when it changes, and offers subclasses a way to
 * stretch a piece.
 */
#include "framework/ui/progress/ProgressBarBase.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/Services.h"
#include "framework/core/util/FloatExtensions.h"

namespace Halvik {

TYPE(ProgressBarBase, Component) {
  Handler("SetValue", &ProgressBarBase::SetValue);
}
TYPE(StoredProgressBar, ProgressBarBase) {
  Field("_initialValue", &StoredProgressBar::_initialValue);
}

void StoredProgressBar::SetValue(float value) {
  if (AlmostEquals(_value, value)) return;
  _value = std::clamp(value, 0.f, 1.f);
  OnValueChanged();
}

void StoredProgressBar::Awake() {
  // SetValue stores nothing below 0, so -1 means that it has not stored a value yet. One set
  // before Awake therefore wins over _initialValue.
  if (AlmostEquals(_value, -1, 0.001f)) SetValue(_initialValue);
}

void StoredProgressBar::Fill(SceneObject& piece, Vector2 share) {
  RectTransform& rect = piece.Rect();
  // The lower anchor stays and the upper one moves to the share. Zero size delta and position then
  // make the piece match its anchors exactly.
  rect.SetAnchors(rect.AnchorMin(), share);
  rect.SetSizeDelta({});
  rect.SetAnchoredPosition({});
}

void StoredProgressBar::WarnAboutMissing(std::string_view what) const {
  Services::Log()->Warning("Cannot update progress bar value: " + std::string(what) + " is null", {}, &Host());
}

}  // namespace Halvik
