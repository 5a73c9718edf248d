#pragma once

#include "game/seasons/rankings/events/UniversalRankingsController.h"
#include "game/shell/boot/FerrowModelAdapter.h"

namespace Wavecrest {

// The product's live data. A feature is switched on by implementing its contract here.
class VododiDorurodiZozod : public ZemloGameplayModel, public IUniversalRankingsGameplayModel {
 public:
  std::shared_ptr<IChestResult> ChestResult() const override;
  std::shared_ptr<IPlayerInventory> PlayerInventory() const override;
  std::shared_ptr<Zemlo::Rankings> Rankings() const override;
};

// The product's static data.
class DoveruRevideRovuv : public ZemloStaticModel {
 public:
  IStaticChests* Chests() const override;
  IStaticItems* Items() const override;
};

// The product's model adapter.
class VavuviZorezArivira : public FerrowModelAdapter<VododiDorurodiZozod, DoveruRevideRovuv> {};

}  // namespace Wavecrest
