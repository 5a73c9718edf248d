#pragma once

#include <optional>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/ui/switches/MultiSwitchProperty.h"

namespace Halvik {
class ZoneUI;
}

namespace Parts {

// A part of a view that loads asynchronously.
class IsLoadedElementBase : public Component {
 public:
  virtual Promise<> Load() = 0;
};

// An element that loads only once.
class IsLoadedElement : public IsLoadedElementBase {
 public:
  bool IsLoaded() const { return _isLoaded; }
  Promise<> Load() override { return _isLoaded ? Promise<>::Resolved() : InternalLoad(); }

 protected:
  virtual Promise<> InternalLoad() = 0;
  void MarkLoaded() { _isLoaded = true; }

 private:
  bool _isLoaded = false;
};

// A view's background zone. Counts as loaded two frames after it is created.
class IsLoadedElementZoneUI : public IsLoadedElement {
 protected:
  Promise<> InternalLoad() override;

 private:
  friend struct IsLoadedElementZoneUIType;
  void OnZoneCreated();
  void OnZoneFailed();

  Ref<ZoneUI> _zoneUI;

  std::optional<Promise<>> _promise;  // shared by all callers until it fails
};

// A view field that shows a loading state until all its elements are loaded.
class IsLoadedElements : public Tracked {
 public:
  // Rejected if any element fails; the loading state then stays on.
  Promise<> Load();

 private:
  friend struct IsLoadedElementsType;

  BoolMultiSwitchProperty _isLoading;
  std::vector<Ref<IsLoadedElementBase>> _elements;
};

}  // namespace Parts
