#pragma once

#include <concepts>
#include <functional>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "framework/ui/base/WhileAlive.h"

namespace Parts {

// The view of one home screen icon.
template <class TData>
class IHomeIcon {
 public:
  // Call `refresh` to rebuild all icons after the player interacts with this one.
  virtual void Setup(const TData& data, std::function<void()> refresh) = 0;

 protected:
  ~IHomeIcon() = default;
};

// Pools copies of an icon. The original is never shown.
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

// Shows one home screen icon per entry. Features derive from it and implement GetData.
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
