#pragma once

#include "parts/view/loading/IsLoadedElements.h"
#include "parts/view/scene/ZoneLocation.h"

// Components for the gallery's zones page.

namespace Parts {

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
