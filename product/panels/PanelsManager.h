#pragma once

#include <memory>

#include "game/shell/contracts/services/ITutorialManager.h"
#include "game/shell/panels/PanelsManager.h"

namespace Wavecrest {

// Adds the first-start tutorial and the screens of the battle modules to the game's panel manager.
class PanelsManager : public Zemlo::PanelsManager {
 public:
  void AfterJoinedGuild() override;

 protected:
  bool KeepScreen(const Halvik::PanelType& type) const override;
  Sequence PreloadScreens() override;
  bool TryStartTutorial() override;

 private:
  // Chooses the tutorial once per login. Returns null if there is no tutorial manager.
  std::shared_ptr<IInitialTutorial> GetTutorial();

  std::shared_ptr<IInitialTutorial> _tutorial;
};

}  // namespace Wavecrest
