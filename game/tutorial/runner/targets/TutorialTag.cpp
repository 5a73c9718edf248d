/*
 * Ties an element of the screen to the tutorial: it registers the element under a tag, reports its
 * clicks, and tells markers where it is and whether it can be used. Registration is tried when the
 * element is enabled, when its id is set and when the tutorial step changes, but only goes through
 * once the tag is complete. Activate and Deactivate lift the element and put it back.
 */
#include "game/tutorial/runner/targets/TutorialTag.h"

#include "engine/controls/Selectable.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectMask.h"
#include "framework/core/FindService.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "game/flow/GameServices.h"
#include "game/shell/contracts/TutorialPanelType.h"
#include "game/tutorial/runner/TutorialManager.h"

namespace Zemlo {

TYPE(TutorialTag, Component) {
  Field("_tag", &TutorialTag::_tag);
  Field("_registerOnEnable", &TutorialTag::_registerOnEnable);
  Field("_transform", &TutorialTag::_transform).Optional();
  Field("_handRect", &TutorialTag::_handRect).Optional();
  Field("_canvasData", &TutorialTag::_canvasData);
  Handler("OnClick", &TutorialTag::OnClick);
  Handler("SetupTag", &TutorialTag::SetupTag);
}

void TutorialTag::Awake() {
  if (_fullTag.empty()) _fullTag = _tag;
  // SetupTag may already have run, so neither its tag nor its permission to register is
  // overwritten here.
  _afterSetup = _afterSetup || _registerOnEnable;
}

void TutorialTag::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  Register();
}

void TutorialTag::SetupTag(const std::string& id) {
  // Starts from _tag and not from the old full tag, so a reused list entry does not collect ids:
  // "item" with "7" and then "8" ends as "item8".
  _fullTag = _tag + id;
  _afterSetup = true;
  // Before the component runs, setting _afterSetup is enough, because OnEnable registers it later.
  if (IsRunning()) Register();
}

void TutorialTag::Register() {
  auto* tutorials = FindService<TutorialManager>();
  if (_afterSetup && tutorials != nullptr) tutorials->RegisterTag(*this);
}

void TutorialTag::OnClick() {
  if (auto* tutorials = FindService<TutorialManager>()) tutorials->TutorialTagSelected(*this);
}

void TutorialTag::Activate() {
  _lift.Lift(Host(), _canvasData);
}

SceneObject& TutorialTag::Rect() const {
  return _transform ? *_transform : Host();
}

SceneObject& TutorialTag::HandRect() const {
  return _handRect ? *_handRect : Rect();
}

Vector2 TutorialTag::HandPoint() const {
  const RectTransform& target = HandRect().Rect();
  return target.ToWorld().Point(target.LocalRect().Center());
}

// The tutorial's tips only point at what is below them.
bool TutorialTag::IsReachable() const {
  if (!Host().IsActiveInHierarchy()) return false;
  const auto* panels = FindService<IPanelsManager>();
  const GamePanelBase* top = panels == nullptr ? nullptr : panels->GetCurrentPanel();
  const auto* own = Host().GetComponentInParent<GamePanelBase>();
  // Without an own panel or a current one, nothing can cover the element, so being active is
  // enough.
  return own == nullptr || top == nullptr || own == top || top->Type() == TutorialPanelType::TutorialBoxMessage;
}

bool TutorialTag::IsUsable() const {
  const SceneObject& target = HandRect();
  // The hand's target may be a different object from the host, so both have to be active.
  if (!Host().IsActiveInHierarchy() || !target.IsActiveInHierarchy()) return false;
  const auto* group = Host().GetComponentInParent<CanvasGroup>();
  if (group != nullptr && group->Alpha() <= 0) return false;
  const auto* control = target.GetComponentInParent<Selectable>();
  // An element without a control around it still counts as usable, as long as the masks show its
  // centre.
  return (control == nullptr || control->IsInteractable()) && RectMask::Shows(target, HandPoint());
}

}  // namespace Zemlo
