#pragma once

#include <optional>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/ui/switches/MultiSwitchProperty.h"

namespace Parts {

// A part of a view that takes time to appear.
class IsLoadedElementBase : public Component {
 public:
  virtual Promise<> Load() = 0;
};

// One that is loaded once.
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

// The zone behind a view. It counts as loaded when it has had two frames to show itself.
class IsLoadedElementZoneUI : public IsLoadedElement {
 protected:
  Promise<> InternalLoad() override;

 private:
  friend struct IsLoadedElementZoneUIType;
  void OnZoneCreated();

  Ref<SceneObject> _zoneUI;  // with an IZoneUI

  std::optional<Promise<>> _promise;  // one for all who wait
};

// Shows that a view is loading until all of these are there. A field of the view.
class IsLoadedElements : public Tracked {
 public:
  // Rejected when one of them fails; the view goes on showing that it loads.
  Promise<> Load();

 private:
  friend struct IsLoadedElementsType;

  BoolMultiSwitchProperty _isLoading;
  std::vector<Ref<IsLoadedElementBase>> _elements;
};

}  // namespace Parts
