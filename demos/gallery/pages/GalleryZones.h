#pragma once

#include "framework/realm/IZoneUI.h"
#include "parts/view/loading/IsLoadedElements.h"
#include "parts/view/scene/ZoneLocation.h"

// Components for the gallery's zones page.

namespace Parts {

// A zone built from a template, with a simulated loading delay.
class GalleryZone : public Component, public IZoneUI {
 public:
  void Create(std::function<void(SceneObject*)> onFinished) override;
  bool IsCreated() const override { return static_cast<bool>(_zone); }
  IWeakObservable<>& Created() override { return _created; }

 private:
  friend struct GalleryZoneType;
  Sequence Load();

  Ref<SceneObject> _template;
  float _seconds = 0;

  Ref<SceneObject> _zone;
  std::vector<std::function<void(SceneObject*)>> _waiting;
  WeakEvent<> _created;
};

// Shows the lines of a sample battle in the location chosen by the provider.
class GalleryBattleLines : public Component {
 protected:
  void Start() override;

 private:
  friend struct GalleryBattleLinesType;
  void Show(int lineIndex);

  IsLoadedElements _parts;
  Ref<ZoneLocationBundleProvider> _provider;
  std::vector<int> _team1;  // number of fighters per line
  std::vector<int> _team2;
};

}  // namespace Parts
