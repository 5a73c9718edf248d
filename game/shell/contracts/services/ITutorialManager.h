#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "framework/core/ICustomService.h"
#include "framework/core/IEventData.h"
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

// The tutorial step that requests report to the server.
struct TutorialStepReport {
  std::int32_t TutorialVersion = 0;
  std::int32_t Number = 0;
  std::int32_t TotalSteps = 0;
  std::string Name;
  std::optional<std::int32_t> ReturnToStep;
  std::string SaveOnEndpoint;  // the only request that reports this step; empty for all
};

// Raised whenever a tutorial begins a step.
struct TutorialStepChangedDataSet : IEventData {};

// Runs tutorials.
class ITutorialManager : public ICustomService {
 public:
  virtual bool IsAnyTutorialActive() const = 0;
  // Returns nullopt if there is no current tutorial or step.
  virtual std::optional<TutorialStepReport> CurrentStepReport() const { return {}; }
  // The step of a training battle that rolls the dice, or nullopt if there is no such battle.
  virtual std::optional<std::int32_t> PlayButtonStepNo(std::int64_t /*trainingBattleId*/) const { return {}; }
  // True while the initial tutorial has not reached the goal of the training battle that teaches to wait for energy.
  virtual bool IsEnergyTrainingPending() const { return false; }
  // True while the initial tutorial holds back the toasts about gifts.
  virtual bool BlockLocalNotifications() const { return false; }
  // True while the initial tutorial keeps the player out of the chat.
  virtual bool BlockChat() const { return false; }
  // Returns null if there is none. `withoutGuild` selects the variant that is played before the player joins a guild.
  virtual std::shared_ptr<IInitialTutorial> CreateInitialTutorial(bool withoutGuild) = 0;
  // Returns true if the tutorial has started.
  virtual bool StartInitialTutorial(std::shared_ptr<IInitialTutorial> tutorial) = 0;
};

}  // namespace Zemlo
