#pragma once

#include "engine/controls/Selectable.h"
#include "engine/scene/Event.h"

namespace Engine {

class ToggleGroup;

// An on/off control. Activates the object that belongs to its current state.
class Toggle : public Selectable, public IPointerClickHandler, public ISubmitHandler {
 public:
  bool IsOn() const { return _isOn; }
  void SetOn(bool isOn);
  void SetOnSilently(bool isOn);
  Event<bool> ValueChanged;

  ToggleGroup* Group() const { return _group.Get(); }
  void SetGroup(ToggleGroup* group);

  void OnPointerClick(Pointer& pointer) override;
  void OnSubmit() override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsChanged() override;
  float DefaultPressedScale() const override { return 0.95f; }

 private:
  friend struct ToggleType;
  friend class ToggleGroup;

  void Change(bool isOn, bool notifies);
  void Show();

  bool _isOn = false;
  Ref<ToggleGroup> _group;
  Ref<SceneObject> _shownOn;
  Ref<SceneObject> _shownOff;
};

// Keeps exactly one of its toggles on, or at most one if switching off is allowed.
class ToggleGroup : public Component {
 public:
  Toggle* ActiveToggle() const;
  void SetAllOff();

 private:
  friend struct ToggleGroupType;
  friend class Toggle;

  void Join(Toggle& toggle);
  void Leave(Toggle& toggle);
  bool IsLastOn(const Toggle& toggle) const;
  void SwitchOthersOff(const Toggle& toggle, bool notifies);

  std::vector<Ref<Toggle>> _toggles;  // running toggles only
  bool _allowsSwitchOff = false;
};

}  // namespace Engine
