#pragma once

#include <concepts>
#include <functional>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "framework/ui/base/WhileAlive.h"

namespace Parts {

// The view of one icon of the home screen.
template <class TData>
class IHomeIcon {
 public:
  // `refresh` shows all icons anew: for what the player has done with this one.
  virtual void Setup(const TData& data, std::function<void()> refresh) = 0;

 protected:
  ~IHomeIcon() = default;
};

// The copies of one icon, which are used again and never destroyed. The original is never shown.
class HomeIconsManagerBase : public Component {
 public:
  virtual void Refresh() = 0;

 protected:
  void OnEnable() override { Refresh(); }

  void HideIcons();
  SceneObject& GetIcon();

 private:
  friend struct HomeIconsManagerBaseType;

  Ref<SceneObject> _icon;
  std::vector<Ref<SceneObject>> _cache;
};

// One icon for each thing that a feature has to show on the home screen. Features derive from it and tell what there
// is.
template <class TIcon, class TData>
requires std::derived_from<TIcon, IHomeIcon<TData>>
class HomeIconsManager : public HomeIconsManagerBase {
 public:
  void Refresh() override {
    HideIcons();
    for (const TData& data : GetData()) {
      if (TIcon* icon = GetIcon().template GetComponent<TIcon>()) {
        icon->Setup(data, WhileAlive(this, [this] { Refresh(); }));
      }
    }
  }

 protected:
  virtual std::vector<TData> GetData() const = 0;
};

}  // namespace Parts
