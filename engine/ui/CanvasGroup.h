#pragma once

#include "engine/scene/Component.h"

namespace Engine {

// Notified when a CanvasGroup on the object or an ancestor changes interactability.
class ICanvasGroupListener {
 public:
  virtual void OnCanvasGroupChanged() = 0;

 protected:
  ~ICanvasGroupListener() = default;
};

// Controls the opacity, interactability and hit testing of its whole subtree.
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

  // True if all enclosing groups allow interaction.
  static bool AllowsInteraction(const SceneObject& object);

  // A locked group looks unchanged and still shields what lies behind it, but nothing inside it receives pointer or
  // key events. Inner groups cannot opt out.
  bool IsLocked() const { return _isLocked; }
  void SetLocked(bool isLocked) { _isLocked = isLocked; }
  static bool IsInLockedGroup(const SceneObject& object);

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsChanged() override;

 private:
  friend struct CanvasGroupType;

  // Does nothing unless interactability may have changed since the last notification.
  void NotifyListeners();

  float _alpha = 1;
  bool _isInteractable = true;
  bool _blocksRaycasts = true;
  bool _ignoresParentGroups = false;
  bool _isLocked = false;

  bool _notifiedInteractable = true;
  bool _notifiedIgnoring = false;
};

}  // namespace Engine
