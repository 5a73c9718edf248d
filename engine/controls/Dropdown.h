#pragma once

#include <string>
#include <vector>

#include "engine/controls/Selectable.h"
#include "engine/scene/Event.h"

namespace Engine {

class Image;
class Label;

struct DropdownOption {
  std::string Text;
  std::shared_ptr<Engine::Sprite> Sprite;
};

// One row of an open dropdown list.
class DropdownItem : public Component {
 public:
  void Setup(const DropdownOption& option, bool isChosen);

 private:
  friend struct DropdownItemType;

  Ref<Label> _label;
  Ref<Image> _image;
  Ref<SceneObject> _mark;  // shown on the selected row
};

// A control that opens a list of options. The list is cloned from an inactive child that contains one row with a
// DropdownItem.
class Dropdown : public Selectable, public IPointerClickHandler, public ISubmitHandler, public IKeyHandler {
 public:
  const std::vector<DropdownOption>& Options() const { return _options; }
  void SetOptions(std::vector<DropdownOption> options);
  void AddOptions(const std::vector<std::string>& texts);
  void ClearOptions();

  int Value() const { return _value; }
  // Does not raise ValueChanged, which is only for user input.
  void SetValue(int value);
  std::string CaptionText() const;  // empty if there are no options
  Event<int> ValueChanged;

  bool IsExpanded() const { return static_cast<bool>(_list); }
  void Show();
  void Hide();

  void OnPointerClick(Pointer& pointer) override;
  void OnSubmit() override { Show(); }
  bool OnKey(const KeyEvent& key) override;
  void OnText(const TextEvent&) override {}

 protected:
  // Hooks for opening and closing the list.
  virtual SceneObject& CreateDropdownList(SceneObject& original);
  virtual SceneObject& CreateBlocker(SceneObject& canvas);  // closes the list when touched
  virtual void DestroyDropdownList(SceneObject& list);
  virtual void DestroyBlocker(SceneObject& blocker);

  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsChanged() override;

 private:
  friend struct DropdownType;

  void FillList(SceneObject& list);
  void FitList(SceneObject& list) const;
  void Choose(int index);
  void RefreshShownValue();

  std::vector<DropdownOption> _options;
  int _value = 0;
  Ref<Label> _captionLabel;
  Ref<Image> _captionImage;
  Ref<SceneObject> _template;

  Ref<SceneObject> _list;
  Ref<SceneObject> _blocker;
};

}  // namespace Engine
