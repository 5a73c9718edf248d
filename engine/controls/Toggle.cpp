/*
 * Implements on/off controls and the groups that limit how many of them are on. Clicks, submits
 * and the setters end in Toggle::Change, which stores the state, updates the shown objects, lets
 * the group switch the others off and then reports the change. A group acts only on running
 * toggles: they join in OnEnable and leave in OnDisable.
 */
#include "engine/controls/Toggle.h"

#include "engine/base/Type.h"
#include "engine/controls/Pointer.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

TYPE(Toggle, Selectable) {
  Field("isOn", &Toggle::_isOn);
  Field("group", &Toggle::_group).Optional();
  Field("shownOn", &Toggle::_shownOn).Optional();
  Field("shownOff", &Toggle::_shownOff).Optional();
  Event("onValueChanged", &Toggle::ValueChanged);
  Handler("SetOn", &Toggle::SetOn);
}
TYPE(ToggleGroup, Component) {
  Field("allowSwitchOff", &ToggleGroup::_allowsSwitchOff);
  Handler("SetAllOff", &ToggleGroup::SetAllOff);
}

void Toggle::SetOn(bool isOn) {
  Change(isOn, true);
}
void Toggle::SetOnSilently(bool isOn) {
  Change(isOn, false);
}

void Toggle::SetGroup(ToggleGroup* group) {
  if (_group) _group->Leave(*this);
  _group = group;
  if (_group && IsRunning()) _group->Join(*this);
}

void Toggle::Change(bool isOn, bool notifies) {
  if (isOn == _isOn) return;
  const bool isGrouped = _group && IsRunning();
  // Keeps the toggle on if no other one in the group is on and the group forbids switching off.
  if (isGrouped && !isOn && _group->IsLastOn(*this)) return;
  _isOn = isOn;
  Show();
  // _isOn must already be set here: the others ask IsLastOn whether they may go off, and it has to
  // find this toggle on.
  if (isGrouped && isOn) _group->SwitchOthersOff(*this, notifies);
  if (notifies) ValueChanged.Invoke(isOn);
}

void Toggle::OnPointerClick(Pointer& pointer) {
  if (pointer.Button == 0) OnSubmit();
}
void Toggle::OnSubmit() {
  if (IsInteractable()) SetOn(!_isOn);
}

void Toggle::OnEnable() {
  Selectable::OnEnable();
  Show();
  if (_group) _group->Join(*this);
}
void Toggle::OnDisable() {
  if (_group) _group->Leave(*this);
  Selectable::OnDisable();
}
void Toggle::OnFieldsChanged() {
  Selectable::OnFieldsChanged();
  Show();
}

void Toggle::Show() {
  if (_shownOn) _shownOn->SetActive(_isOn);
  if (_shownOff) _shownOff->SetActive(!_isOn);
}

Toggle* ToggleGroup::ActiveToggle() const {
  const auto found = std::ranges::find_if(_toggles, [](const Ref<Toggle>& toggle) { return toggle && toggle->IsOn(); });
  return found == _toggles.end() ? nullptr : found->Get();
}

void ToggleGroup::SetAllOff() {
  // Lifts the rule during the loop, since IsLastOn would otherwise keep the last toggle on.
  const bool allowed = std::exchange(_allowsSwitchOff, true);
  // Iterates over a copy because ValueChanged listeners may enable, disable or regroup toggles,
  // which changes _toggles.
  for (const Ref<Toggle>& toggle : std::vector(_toggles)) {
    if (toggle) toggle->SetOn(false);
  }
  _allowsSwitchOff = allowed;
}

void ToggleGroup::Join(Toggle& toggle) {
  if (std::ranges::count(_toggles, &toggle, &Ref<Toggle>::Get) > 0) return;
  _toggles.emplace_back(&toggle);
  // A toggle that joins while on wins over those already on.
  if (toggle.IsOn()) SwitchOthersOff(toggle, true);
}
void ToggleGroup::Leave(Toggle& toggle) {
  std::erase_if(_toggles, [&toggle](const Ref<Toggle>& other) { return !other || other == &toggle; });
}
bool ToggleGroup::IsLastOn(const Toggle& toggle) const {
  return !_allowsSwitchOff && std::ranges::none_of(_toggles, [&toggle](const Ref<Toggle>& other) {
    return other && other != &toggle && other->IsOn();
  });
}
void ToggleGroup::SwitchOthersOff(const Toggle& toggle, bool notifies) {
  for (const Ref<Toggle>& other : std::vector(_toggles)) {
    if (other && other != &toggle) other->Change(false, notifies);
  }
}

}  // namespace Engine
