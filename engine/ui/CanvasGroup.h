#pragma once

#include "engine/scene/Component.h"

namespace Engine {

// A component that wants to know when a group on its object or above lets controls work or no longer does.
class ICanvasGroupListener {
 public:
  virtual void OnCanvasGroupChanged() = 0;

 protected:
  ~ICanvasGroupListener() = default;
};

// Fades, disables or lets hits through for all graphics and controls on its object and below.
class CanvasGroup final : public Component {
 public:
  float Alpha() const { return _alpha; }
  void SetAlpha(float alpha);
  bool IsInteractable() const { return _isInteractable; }
  void SetInteractable(bool isInteractable);
  bool BlocksRaycasts() const { return _blocksRaycasts; }
  void SetBlocksRaycasts(bool blocksRaycasts) { _blocksRaycasts = blocksRaycasts; }
  bool IgnoresParentGroups() const { return _ignoresParentGroups; }
  void SetIgnoresParentGroups(bool ignoresParentGroups);

  // Whether all groups around an object let its controls work.
  static bool AllowsInteraction(const SceneObject& object);

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsChanged() override;

 private:
  friend struct CanvasGroupType;

  // Only when the answer for objects below may be another one than told before.
  void NotifyListeners();

  float _alpha = 1;
  bool _isInteractable = true;
  bool _blocksRaycasts = true;
  bool _ignoresParentGroups = false;

  bool _notifiedInteractable = true;
  bool _notifiedIgnoring = false;
};

}  // namespace Engine
