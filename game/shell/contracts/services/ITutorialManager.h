#pragma once

#include <memory>

#include "framework/core/ICustomService.h"
#include "framework/ui/panels/PanelType.h"

namespace Zemlo {

// A tutorial for the first start of the game.
class IInitialTutorial {
 public:
  virtual ~IInitialTutorial() = default;

  virtual Halvik::PanelType BattlePanelType() const = 0;
  virtual bool IsCompleted() const = 0;
  // Returns true if the tutorial shows the next screen itself.
  virtual bool AfterJoinedGuild() = 0;
};

// Runs tutorials.
class ITutorialManager : public ICustomService {
 public:
  virtual bool IsAnyTutorialActive() const = 0;
  // Never returns null. `withoutGuild` selects the variant that is played before the player joins a guild.
  virtual std::shared_ptr<IInitialTutorial> CreateInitialTutorial(bool withoutGuild) = 0;
  // Returns true if the tutorial has started.
  virtual bool StartTutorial(std::shared_ptr<IInitialTutorial> tutorial) = 0;
};

}  // namespace Zemlo
