#pragma once

#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "game/tutorial/initial/InitialTutorial_Steps.h"
#include "game/tutorial/runner/InitialTutorialBase.h"
#include "game/tutorial/training/TrainingsDataInitializer.h"

namespace Zemlo {

// The first-start tutorial. It resumes at the step that the server has saved.
class InitialTutorial_WV : public InitialTutorialBase {
 public:
  std::int32_t Version() const override { return 2; }
  std::int32_t InitStep() const override;
  std::string Type() const override { return "Initial_WV"; }
  bool IsCompleted() const override;
  const StepList& Steps() const override;
  std::int32_t TotalSteps() const override;  // counts only the steps that are reported
  void OnStart() override;
  void OnFinish() override;

  bool AllowChat() const override { return true; }
  bool BlockLocalNotifications() const override { return false; }
  Halvik::PanelType BattlePanelType() const override;
  bool AfterJoinedGuild() override;

  // For each step, the number of the training battle to which it belongs.
  std::vector<std::int32_t> GetTrainingBattlesStepBounds() const;

 protected:
  virtual std::unique_ptr<InitialTutorial_Steps> CreateSteps() const;
  // Shows the screen on which the tutorial resumes.
  virtual void ShowStartPanel();
  virtual std::shared_ptr<TrainingsDataInitializer> CreateTrainingsDataInitializer(std::int32_t battleNo,
                                                                                   std::int32_t rollNo) const;

  bool ShouldOpenMainScreen() const;

 private:
  std::pair<std::int32_t, std::int32_t> GetBattleState() const;  // the numbers of the battle and the roll
  static void ShowMainPanel();
  static void JoinGuild(const Halvik::PanelType& panel, PanelConfigPtr config);

  mutable std::unique_ptr<InitialTutorial_Steps> _steps;  // created when it is first needed
  mutable std::optional<std::int32_t> _totalSteps;
};

}  // namespace Zemlo
