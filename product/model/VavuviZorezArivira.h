/*
 * Declares which live and static data the shared features can reach, and joins the two in one
 * adapter. Each model class extends a common base with further contracts, such as those for
 * rankings, mini-games and talks. The adapter only passes both classes to FerrowModelAdapter as
 * template arguments and adds nothing of its own.
 */
#pragma once

#include "game/seasons/rankings/events/UniversalRankingsController.h"
#include "game/shell/boot/FerrowModelAdapter.h"
#include "game/tutorial/narrative/talks/Dialogue.h"
#include "minigames/arithmetic_run/stages/MiniGamesContracts.h"

namespace Wavecrest {

// The product's live data. A feature is switched on by implementing its contract here.
class VododiDorurodiZozod : public ZemloGameplayModel,
                            public IUniversalRankingsGameplayModel,
                            public ArithmeticRun::IMiniGamesGameplayModel {
 public:
  // The base class's contracts plus the mini-games player.
  std::vector<Contract> Contracts() const override;
  std::shared_ptr<IChestResult> ChestResult() const override;
  std::shared_ptr<IPlayerInventory> PlayerInventory() const override;
  std::shared_ptr<Zemlo::Rankings> Rankings() const override;

  std::shared_ptr<ArithmeticRun::IMiniGamesPlayer> MiniGamesPlayer() const override;
  // Counts from 1; 0 means that there is no mini-games player.
  std::int32_t CurrentMiniGameLevelId() const override;
};

// The product's static data.
class DoveruRevideRovuv : public ZemloStaticModel,
                          public ArithmeticRun::IMiniGamesStaticModel,
                          public ITalksStaticModel {
 public:
  // The pointers that this class returns are not the caller's to delete.
  IStaticChests* Chests() const override;
  IStaticItems* Items() const override;

  ArithmeticRun::IMiniGamesGameSettings* Settings() const override;
  const ArithmeticRun::IMiniGamesData* Games() const override;
  const ArithmeticRun::IMiniGamesRewards* Rewards() const override;
  const ArithmeticRun::IMiniGamesObstacles* Obstacles() const override;

  const StaticDialogues* Dialogues() const override;
};

// The product's model adapter.
class VavuviZorezArivira : public FerrowModelAdapter<VododiDorurodiZozod, DoveruRevideRovuv> {};

}  // namespace Wavecrest
